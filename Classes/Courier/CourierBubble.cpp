/*
 * Lays out the courier's portrait and, if he has something to say, a balloon with the text and a
 * content node below it. The node spans the whole screen in the window's own coordinates, and its
 * parts are placed as shares of that size or of the balloon's.
 */
#include "Classes/Courier/CourierBubble.h"

#include "Classes/Dialog/Portrait.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/NQDefine.h"

#include <cmath>

void CourierBubble::init(const std::string& text, bool withoutBalloon) {
    setCascadeOpacityEnabled(true);
    // Dividing by the window's scale undoes that scale, so the node covers the real screen.
    const float width = std::trunc(NQDefine::width() / Window::getWindowScale());
    const float height = std::trunc(NQDefine::height() / Window::getWindowScale());
    setContentSize({width, height});
    const Placement place =
        withoutBalloon ? at(-0.45f * width, -0.2f * height) : at(-0.2f * width, 0.1f * height);
    addPortrait(this, "anim_courier", place.z(-10));
    contentNode_ = addTo(this, Node::create(), at(0, 0).anchor(0, 1));
    if (!withoutBalloon) addBalloon(text);
}

void CourierBubble::addBalloon(const std::string& text) {
    const float width = byDevice(1336);
    const float height = byDevice(260);
    const engine::Point middle{width / 5, 1.7f * height};
    GroupSpriteBalloon* const balloon =
        addTo(this, GroupSpriteBalloon::create({width, height}, BubbleTailDown), at(middle));
    balloon->moveTailTo(-0.4f * width);
    bubbleSize_ = balloon->getGroupSprite9x()->getContentSize();
    addLabel(this, centered(text), Font::Description, at(middle.x, height + height / 1.5f), 0.9f * width);

    // For a balloon of 1336 by 260 the middle is (267.2, 442) and this corner (-801.6, 208), 104
    // below the balloon's lower edge at 312.
    const engine::Point corner = middle - engine::Point{0.8f * width, 0.9f * height};
    contentNode_->setPosition(corner);
    contentNode_->setContentSize({0.8f * width, getContentSize().height - corner.y});
}
