/*
 * Works out whether a finger is on a button and turns that into presses and releases.
 * processTouchMove compares the hit test with pressed_ and calls a hook only when the two differ,
 * while processRelease ends a press wherever the finger is. Colour and opacity are remembered here
 * and passed on to the nodes below.
 */
#include "EngineExtensions/GameButtons/AButton.h"

#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "NQ/NQDefine.h"

using engine::Point;

AButton::AButton() { setAnchorPoint({0.5f, 0.5f}); }

void AButton::pushButton() {
    if (clickSound_) clickSound_(this);
}

bool AButton::isHitBy(const ButtonsController& controller, Point point) {
    // A window that is about to pop up has no size yet.
    if (NQDefine::getWorldScale(&controller) == 0) return false;
    return controller.getTarget()->showsButtonsAt(point) && covers(point) && !isPriceUnread(*this) &&
           !isSlidOnto(*this);
}

AButton::TouchResult AButton::processTouchMove(Point point) {
    const auto* const controller = dynamic_cast<ButtonsController*>(getParent());
    if (!controller || !controller->getTarget()) return Unchanged;
    const bool hit = isHitBy(*controller, point);
    if (hit == pressed_) return Unchanged;
    // Stored before the hooks run, so isPressed already gives the new state inside them.
    pressed_ = hit;
    hit ? pushButton() : releaseButton();
    return hit ? Pressed : Released;
}

AButton::TouchResult AButton::processRelease(Point) {
    if (!std::exchange(pressed_, false)) return Unchanged;
    releaseButton();
    return Released;
}

engine::Size AButton::getContentSize() const {
    // Subclasses have const overloads of these with another meaning.
    auto* const self = const_cast<AButton*>(this);
    return {static_cast<float>(self->getWidth()), static_cast<float>(self->getHeight())};
}

bool AButton::covers(Point point) const {
    const engine::Size size = getContentSize();
    const Point anchor = getAnchorPoint();
    // The position is where the anchor lies: 100 x 40 at (200, 100) with anchor (0.5, 0.5) has its
    // corner at (150, 80). The point is brought into the parent's coordinates to match.
    const Point corner = getPosition() - Point{size.width * anchor.x, size.height * anchor.y};
    return getParent() && engine::Rect(corner, size).contains(getParent()->toLocal(point));
}

void AButton::setColor(engine::Color color) {
    if (color == color_) return;
    setColorBelow(this, color);
    color_ = color;
}

void AButton::setOpacity(std::uint8_t opacity) {
    if (opacity == opacity_) return;
    opacity_ = opacity;
    setChildrenOpacity(this, opacity);
}
