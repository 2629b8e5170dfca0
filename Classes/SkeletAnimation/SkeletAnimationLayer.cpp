/*
 * Steps one sprite through the recorded frames of its layer. Playing or setting a frame points
 * drawnFrame_ at the current record, and placeSprite carries that record over to the sprite, with
 * the flip and the owner's opacity worked in. A change of flip or opacity applies the same record
 * again, so neither touches the sprite before a first frame has been drawn.
 */
#include "Classes/SkeletAnimation/SkeletAnimationLayer.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "NQ/ErrorReport.h"

SkeletAnimationLayer::SkeletAnimationLayer(SkeletAnimation& owner, Record record, LazySprite* sprite,
                                           std::string name)
    : owner_(owner), record_(std::move(record)), sprite_(sprite), name_(std::move(name)) {}

bool SkeletAnimationLayer::drawsFrame() const {
    // With the owner's sprite updates off only frame 0 is drawn, though the counter still moves
    // on.
    return owner_.getIsUpdateAnimationSprites() || currentFrame_ == 0;
}

void SkeletAnimationLayer::playFrame(int step) {
    if (stopped_ || isAnimationDone() || !sprite_) return;
    if (drawsFrame()) updateForCurrentFrame();
    currentFrame_ += step;
}

void SkeletAnimationLayer::setCurrentFrame(int frame) {
    // The length itself passes and means the end: with 10 frames, 10 leaves the layer done, while
    // 11 is reported and changes nothing.
    if (frame > layerLength()) {
        reportError("Try set frame num > than animation cotains");
        return;
    }
    if (frame < 0) return;
    currentFrame_ = frame;
    if (isAnimationDone() || !sprite_) return;
    if (drawsFrame()) updateForCurrentFrame();
    ++currentFrame_;
}

void SkeletAnimationLayer::updateForCurrentFrame() {
    if (!sprite_ || isAnimationDone()) return;
    drawnFrame_ = &record_->frames[static_cast<std::size_t>(currentFrame_)];
    drawSprite(drawnFrame_->visible);
}

void SkeletAnimationLayer::drawSprite(bool visible) {
    const bool isNew = !sprite_->getSprite();
    sprite_->setVisible(visible);
    if (isNew && sprite_->getSprite()) sprite_->getSprite()->setColor(owner_.getDisplayedColor());
    placeSprite();
}

void SkeletAnimationLayer::placeSprite() {
    if (!sprite_ || !drawnFrame_) return;
    // Mirroring negates x and both rotations and turns the sprite half round: a rotationY of 30
    // becomes 180 - 30 = 150.
    const float side = flipped_ ? -1 : 1;
    sprite_->setPosition({side * drawnFrame_->position.x, drawnFrame_->position.y});
    sprite_->setScaleX(drawnFrame_->scaleX);
    sprite_->setScaleY(drawnFrame_->scaleY);
    sprite_->setRotationX(side * drawnFrame_->rotationX);
    sprite_->setRotationY((flipped_ ? 180 : 0) + side * drawnFrame_->rotationY);
    updateOpacity();
}

void SkeletAnimationLayer::setFlipped(bool flipped) {
    flipped_ = flipped;
    placeSprite();
}

void SkeletAnimationLayer::updateOpacity() {
    if (!sprite_ || !drawnFrame_) return;
    // Frame opacity 128 under an owner at 128 gives 64.
    sprite_->setOpacity(static_cast<std::uint8_t>(drawnFrame_->opacity * owner_.getDisplayedOpacity() / 255));
}

void SkeletAnimationLayer::reloadAnimation() {
    currentFrame_ = 0;
    stopped_ = false;
}

void SkeletAnimationLayer::hideLayer() {
    if (sprite_) sprite_->setVisible(false);
}

void SkeletAnimationLayer::showLayer() {
    if (sprite_) drawSprite(true);
}
