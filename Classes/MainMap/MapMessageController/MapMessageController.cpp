/*
 * Shows short texts that grow in, rise or stand still, and fade out. Both showOneInTime overloads
 * reserve the message type in showing_, create a holder node on the map or on this controller and
 * pass it to initAndRunMessage; the label's last action calls showOneInTimeFinish, which frees the
 * type and removes the holder. While a type is reserved, a further message of that type is dropped
 * silently. showOnParent has no such guard, and its labels remove themselves.
 */
#include "Classes/MainMap/MapMessageController/MapMessageController.h"

#include "Classes/Assistance/AssistanceManager.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/Time.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <algorithm>

using namespace engine;

// The label of a message is tagged with this plus its type.
static constexpr int kFirstTag = 43571;
static constexpr float kLinesToRise = 6;

static void appear(HtmlLabel& label, float fromScale) {
    label.setScale(Window::getWindowScale() * fromScale);
    label.setOpacity(158);
    label.runAction(ScaleTo::create(0.2f, Window::getWindowScale()));
    label.runAction(FadeIn::create(0.2f));
}

// A message that rises by nothing stands for a second.
static void riseAndFade(HtmlLabel& label, float rise, float fadeTime, TimedAction* end) {
    // A rising message lives 1.4 + 0.3 seconds plus its fade, so 2 seconds with a fade of 0.3; a
    // standing one lives 1 second plus its fade. The 0.2 seconds of appear run alongside and are
    // over before the fade begins.
    TimedAction* stay = Delay::create(1);
    if (rise > 0)
        stay = Sequence::create({EaseIn::create(MoveBy::create(1.4f, {0, rise}), 0.8f), Delay::create(0.3f)});
    label.runAction(Sequence::create({stay, EaseIn::create(FadeOut::create(fadeTime), 0.5f), end}));
}

// Near an edge it moves in between the interface's buttons, and on its whole way it keeps clear of the
// player's money. Gives how far of that way it can rise there.
static float keepInSight(HtmlLabel& label, const Node& holder, float rise) {
    const float margin = byDevice(140);
    const Point centre = NQDefine::getScreenCenter();
    const Size half = label.getContentSize() * (Window::getWindowScale() / 2);
    // Not below zero, since std::clamp needs a lower bound that doesn't exceed the upper one. A
    // label too wide for the margins is centred instead.
    const float right = std::max(centre.x - half.width - margin, 0.0f);
    const float top = centre.y - half.height - margin;
    const Point wanted = MapMessageController::convertToWorldCordsRelativeCenter(&holder, {});
    const Point place{std::clamp(wanted.x, -right, right), std::min(wanted.y, top)};
    // place.y is at most top, so the room is never negative for a rise of 0 or more. With top 200,
    // place.y 150 and a wished rise of 120 the label gets 50; at the very top it gets 0, and
    // riseAndFade lets it stand.
    const float room = std::min(rise, top - place.y);
    const Rect way{centre + place - Point{half.width, half.height}, {2 * half.width, 2 * half.height + room}};
    label.setPosition(place + offsetToFreePlace(way) - wanted);
    return room;
}

void MapMessageController::initAndRunMessage(const std::string& text, Node& holder, MessageType type,
                                             bool rise) {
    HtmlLabel* const label = addLabel(&holder, text, Font::Default, at(0, 0));
    label->setTag(kFirstTag + type);
    const float wanted = rise ? kLinesToRise * label->getContentSize().height : 0;
    const float way = keepInSight(*label, holder, wanted);
    appear(*label, 0.7f);
    riseAndFade(*label, way, 0.3f, Call::create(this, &MapMessageController::showOneInTimeFinish));
}

void MapMessageController::showOneInTime(const std::string& text, const CellPlaceholder* cell,
                                         MessageType type, bool rise) {
    // The insert comes last, so an empty text or a null cell doesn't reserve the type.
    if (text.empty() || !cell || !showing_.insert(type).second) return;
    MainMap& map = *MainMap::instance();
    CellPlaceholder* const holder =
        addTo(&map, autoreleased(new CellPlaceholder), at(cell->getPosition()).z(CellPlaceholder::kAboveAll));
    // Cancels the map's zoom: at map scale 2 the holder is scaled by 0.5, and the text keeps its
    // size.
    holder->setScale(1 / map.getMapScale());
    map.getMapMessageCells().insert(holder);
    initAndRunMessage(text, *holder, type, rise);
}

void MapMessageController::showOneInTime(const std::string& text, Point point, MessageType type, bool rise) {
    if (showing_.insert(type).second)
        initAndRunMessage(text, *addTo(this, Node::create(), at(point)), type, rise);
}

void MapMessageController::showOnParent(const std::string& text, Node* parent, Point point, bool rise,
                                        float width, float scale, int z) {
    if (!parent) return;
    HtmlLabel* const label =
        addLabel(parent, width != 0 ? centered(text) : text, Font::Default, at(point).z(z), width);
    appear(*label, scale);
    // Measured on a single line, so a wrapped text rises no farther than a short one.
    const float lineHeight = makeLabel("sample", Font::Default)->getContentSize().height;
    riseAndFade(*label, rise ? kLinesToRise * lineHeight : 0, 1.3f, RemoveSelf::create());
}

void MapMessageController::showOneInTimeFinish(Node* message) {
    if (!dynamic_cast<HtmlLabel*>(message) || !message->getParent()) {
        return reportErrorAt("jni/../../Classes/MainMap/MapMessageController/MapMessageController", 140,
                             "showOneInTimeFinish", "One time message callback args wrong");
    }
    // Undoes the tag from initAndRunMessage: 43592 gives 21, which is MessageTree. If
    // resetOneTimeGuard has emptied the set meanwhile, this erases nothing.
    showing_.erase(message->getTag() - kFirstTag);
    Node* const holder = message->getParent();
    // The cell leaves the map's set before it is removed, so the set keeps no pointer to a holder
    // that is gone.
    if (auto* const cell = dynamic_cast<CellPlaceholder*>(holder))
        MainMap::instance()->getMapMessageCells().erase(cell);
    holder->removeFromParent();
}

MapMessageController::Message MapMessageController::getFullStorageMessage(int resourceId) {
    const bool isSilo = UserController::instance()->getResurceStorage(resourceId) == "silo";
    AssistanceManager::instance()->processAction(isSilo ? AssistanceSilo : AssistanceBarn, NQTime());
    if (isSilo) return {MessageSiloFull, phrase("silo_is_full")};
    return {MessageBarnFull, phrase("barn_is_full")};
}

Point MapMessageController::convertToWorldCordsRelativeCenter(const Node* node, Point point) {
    return node->toWorld(point) - NQDefine::getScreenCenter();
}
