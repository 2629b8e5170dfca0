/*
 * Places and removes the nodes of a friends' group. Positions come in with y counting down and are
 * turned over for the nodes, so a caller can stack groups by adding up heights. After the rows
 * have changed, setPosition and updateCount must run again.
 */
#include "Classes/BrillianceFactory/FriendsGroup.h"

#include "Classes/Friends/FriendIcon.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Layout/Placement.h"
#include "NQ/FormatString.h"

#include <initializer_list>

using engine::Node;
using engine::Point;

static float rowHeight() { return byDevice(240); }

void FriendItemNode::setPosition(Point place) {
    position = {place.x, -place.y};
    avatar->setPosition(position);
    name->setPosition(position + Point{byDevice(116), 0});
    if (cooldown) cooldown->setPosition(position + Point{byDevice(116), byDevice(-64)});
    if (button) button->setPosition(position + Point{byDevice(512), 0});
}

void FriendItemNode::removeFromParent() {
    // A row has either the label or the button, so one of them is null.
    for (Node* const node : std::initializer_list<Node*>{avatar, name, cooldown, button}) {
        if (node) node->removeFromParent();
    }
    avatar = nullptr;
    name = cooldown = nullptr;
    button = nullptr;
}

float FriendsGroup::getHeight() const { return byDevice(128 + 8) + rowHeight() * rows.size(); }

void FriendsGroup::setPosition(Point corner) {
    position = corner;
    header->setPosition({corner.x, -corner.y});
    float y = corner.y;
    // y grows before it is used: from a corner at 8 and scale 1 the rows stand at 248 and 488.
    for (FriendItemNode& row : rows) row.setPosition({corner.x + byDevice(140), y += rowHeight()});
}

void FriendsGroup::updateCount() {
    title->setString(formatString(titleFormat.c_str(), static_cast<int>(rows.size())));
}

void FriendsGroup::removeFromParent() {
    header->removeFromParent();
    for (FriendItemNode& row : rows) row.removeFromParent();
}
