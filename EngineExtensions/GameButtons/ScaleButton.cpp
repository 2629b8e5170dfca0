/*
 * Shows a picture as a button and scales it while pressed. A picture that a sprite batch draws
 * stays in that batch, while one without a parent becomes a child of the button. In the batched
 * case holder_ stands at the picture's centre and carries the added children, and setPosition,
 * setVisible and the destructor hand on to the sprite what it can't inherit from the button.
 * setButtonSprite has to run before the rest is of use, as it stores the picture, takes its size
 * and places holder_.
 */
#include "EngineExtensions/GameButtons/ScaleButton.h"

#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Point;

// Where the picture lies among the button's children.
static constexpr int kPictureZOrder = 3;

ScaleButton* ScaleButton::create(engine::Sprite* sprite, engine::Object* target, NodeSelector selector) {
    auto* const button = engine::autoreleased(new ScaleButton);
    button->initWithSprite(sprite);
    button->setTarget(target);
    button->setSelector(selector);
    // Comes after setSelector, because a button without a handler is skipped.
    keepPricesUnread(button);
    return button;
}

ScaleButton::ScaleButton() : holder_(engine::ColorNode::create()) {}

ScaleButton::~ScaleButton() {
    // A batched picture is no child of the button, so its batch would go on drawing it.
    if (isBatched()) sprite_->removeFromParent();
}

void ScaleButton::initWithSprite(engine::Sprite* sprite) {
    setButtonSprite(sprite);
    enabled_ = true;
}

void ScaleButton::setButtonSprite(engine::Sprite* sprite) {
    if (!sprite) return reportError("ScaleButton Sprite must exist!");
    if (sprite->getAnchorPoint() != Point{0.5f, 0.5f})
        reportError("ScaleButton Sprite's anchorPoint must equal (0.5, 0.5)");
    if (sprite_ && sprite_ != sprite) sprite_->removeFromParent();
    sprite_ = sprite;
    const engine::Size size = sprite->getContentSize();
    width_ = size.width;
    height_ = size.height;
    const Point center{width_ * 0.5f, height_ * 0.5f};
    if (!sprite->getParent()) AButton::addChild(sprite, kPictureZOrder, sprite->getTag());
    if (!isBatched()) {
        sprite->setPosition(center);
    } else {
        if (!holder_->getParent()) AButton::addChild(holder_.get(), 0, holder_->getTag());
        holder_->setPosition(center);
    }
    setContentSize(size);
    // A batched picture is placed by its content size and the anchor in points, so its place is
    // worked out again.
    setPosition(getPosition());
    // One that replaces another: setting the same opacity again would not reach it.
    if (getOpacity() != 255) sprite->setOpacity(getOpacity());
}

// Uses the button's scale, which scalePicture leaves alone, so the shrinking picture doesn't
// shrink the area to hit. Fractions are cut: 75 at scale 0.5 gives 37.
int ScaleButton::getWidth() { return static_cast<int>(width_ * getScale()); }

int ScaleButton::getHeight() { return static_cast<int>(height_ * getScale()); }

// --- Pressing ---

void ScaleButton::setIsEnabled(bool enabled) {
    // Only its look: whether it clicks is decided when the finger lifts.
    if (!enabled && isPressed()) releaseButton();
    // Follows the release, which does nothing once enabled_ is false.
    enabled_ = enabled;
}

void ScaleButton::pushButton() {
    if (!enabled_ || !sprite_) return;
    AButton::pushButton();
    scalePicture(pressedScale);
}

void ScaleButton::releaseButton() {
    if (enabled_ && sprite_) scalePicture(normalScale);
}

void ScaleButton::scalePicture(float scale) {
    sprite_->setScale(scale);
    holder_->setScale(scale);
}

// --- Children ---

engine::Node* ScaleButton::childParent() const {
    if (isBatched()) return holder_.get();
    return sprite_.get();
}

Point ScaleButton::childPosition(Point onPicture) const {
    // In a batch, with a picture of 100 by 60, holder_ stands at (50, 30), so the corner (0, 0)
    // becomes (-50, -30).
    return isBatched() ? onPicture - holder_->getPosition() : onPicture;
}

void ScaleButton::addChild(Node* child, int zOrder, int tag) {
    Node* const parent = childParent();
    if (!child || !parent || (isBatched() && child->getParent())) return;
    parent->addChild(child, zOrder, tag);
}

void ScaleButton::removeChildByTag(int tag, bool cleanup) {
    if (Node* const parent = childParent())
        parent->removeChildByTag(tag, cleanup);
    else
        AButton::removeChildByTag(tag, cleanup);
}

void ScaleButton::removeAllButtonChilds() {
    holder_->removeAllChildren();
    if (sprite_) sprite_->removeAllChildren();
}

// --- Place and look ---

void ScaleButton::setPosition(Point position) {
    AButton::setPosition(position);
    if (!isBatched()) return;
    const engine::Size half = sprite_->getContentSize() / 2;
    // The picture's centre in the coordinates of the button's parent, which the batch has to
    // share. A size of 100 by 60, an anchor at (0, 0) and the position (200, 100) give (250, 130).
    sprite_->setPosition(position + Point{half.width, half.height} - getAnchorPointInPoints());
}

void ScaleButton::setAnchorPoint(Point anchor) {
    AButton::setAnchorPoint(anchor);
    if (isBatched()) setPosition(getPosition());
}

void ScaleButton::setVisible(bool visible) {
    if (visible && !isVisible()) keepPricesUnread(this);
    AButton::setVisible(visible);
    if (isBatched()) sprite_->setVisible(visible);
}

void ScaleButton::setCascadeOpacityEnabled(bool on) {
    AButton::setCascadeOpacityEnabled(on);
    holder_->setCascadeOpacityEnabled(on);
}

void ScaleButton::setOpacity(std::uint8_t opacity) {
    const std::uint8_t limited = std::min(opacity, getOpacityLimit());
    // Goes on when the limit has lowered the request, even if the opacity was at the limit before.
    if (opacity == limited && opacity == getOpacity()) return;
    AButton::setOpacity(limited);
    // Its children have the opacity themselves.
    holder_->setOpacity(255);
    setChildrenOpacity(holder_.get(), limited);
    setChildrenOpacity(sprite_.get(), limited);
    if (sprite_) sprite_->setOpacity(limited);
}

engine::Color ScaleButton::getColor() const { return sprite_ ? sprite_->getColor() : engine::Color(); }

void ScaleButton::setColor(engine::Color color) {
    setChildrenColor(holder_.get(), color);
    setChildrenColor(sprite_.get(), color);
    if (sprite_) sprite_->setColor(color);
}
