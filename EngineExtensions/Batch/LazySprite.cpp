/*
 * Showing makes the sprite from the frame and adds it to its parent; hiding normally saves its
 * placement and drops it. Position, anchor, z order and subpixel setting live on in the
 * placeholder and are given to the next sprite, while scale, rotation and opacity are lost with
 * the old one. When the group's batch node is left without children, it is given up too.
 */
#include "EngineExtensions/Batch/LazySprite.h"

#include "EngineExtensions/Batch/LazySpriteBatchNode.h"
#include "EngineExtensions/Batch/SpriteSeparateAlpha.h"

using engine::Node;
using engine::Sprite;

std::unique_ptr<LazySprite> LazySprite::create() { return std::make_unique<LazySprite>(); }

// Asking the holder makes the batch node if there is none, so this is for showing only;
// destroySprite asks for the made node instead.
Node* LazySprite::spriteParent() const {
    if (Node* const node = nodeParent_.get()) return node;
    return holder_ ? holder_->getBatchNode() : nullptr;
}

// Showing can fail for want of a frame or a parent, so the sprite is checked after it. Hiding a
// placeholder without a sprite does nothing.
void LazySprite::setVisible(bool visible) {
    if (visible) show();
    if (!sprite_) return;
    sprite_->setVisible(visible);
    if (!visible && destroyWhenHidden_) destroySprite();
}

static Sprite* makeSprite(engine::SpriteFrame* frame, engine::Texture* alphaTexture) {
    if (!alphaTexture) return Sprite::createWithFrame(frame);
    auto* const sprite = SpriteSeparateAlpha::createWithSpriteFrame(frame);
    if (sprite) sprite->setAlphaTexture(alphaTexture);
    return sprite;
}

void LazySprite::show() {
    // A sprite that is there may have lost its parent.
    if (!frame_ || (sprite_ && sprite_->getParent())) return;
    Node* const parent = spriteParent();
    if (!parent) return;
    if (!sprite_) {
        sprite_ = makeSprite(frame_.get(), alphaTexture_.get());
        if (!sprite_) return;
        sprite_->setAnchorPoint(anchor_);
        sprite_->setPosition(position_);
        sprite_->setSubpixelRender(subpixel_);
    }
    // A kept sprite that had lost its parent comes here directly and is added again with its own
    // state untouched.
    parent->addChild(sprite_.get(), zOrder_);
}

// Needs a sprite. The values are read back from it because users may have moved it through
// getSprite, past the setters here.
void LazySprite::destroySprite() {
    position_ = sprite_->getPosition();
    anchor_ = sprite_->getAnchorPoint();
    zOrder_ = sprite_->getZOrder();
    subpixel_ = sprite_->isSubpixelRender();
    sprite_->removeFromParent();
    sprite_ = nullptr;
    engine::SpriteBatch* const node = holder_ ? holder_->getMadeNode() : nullptr;
    // Checked after the removal, so that this sprite no longer counts. Any other child keeps the
    // node.
    if (node && node->getChildren().empty()) holder_->destroyBatchNode();
}

void LazySprite::setPosition(engine::Point position) {
    position_ = position;
    if (sprite_) sprite_->setPosition(position);
}

void LazySprite::setAnchorPoint(engine::Point anchor) {
    anchor_ = anchor;
    if (sprite_) sprite_->setAnchorPoint(anchor);
}

void LazySprite::setZOrder(int zOrder) {
    zOrder_ = zOrder;
    if (sprite_) sprite_->setZOrder(zOrder);
}

void LazySprite::setEnableSubpixelRender(bool on) {
    subpixel_ = on;
    if (sprite_) sprite_->setSubpixelRender(on);
}

void LazySprite::setScaleX(float scale) {
    if (sprite_) sprite_->setScaleX(scale);
}

void LazySprite::setScaleY(float scale) {
    if (sprite_) sprite_->setScaleY(scale);
}

void LazySprite::setRotationX(float degrees) {
    if (sprite_) sprite_->setRotationX(degrees);
}

void LazySprite::setRotationY(float degrees) {
    if (sprite_) sprite_->setRotationY(degrees);
}

void LazySprite::setOpacity(std::uint8_t opacity) {
    if (sprite_) sprite_->setOpacity(opacity);
}

// Only a sprite that stands in a parent moves at once; others go to the node at the next showing.
// Null leaves the sprite where it is and sends later ones to the group's batch node. So does a
// node that has since gone, as it is held weakly.
void LazySprite::setSpriteParent(Node* node) {
    nodeParent_ = node;
    if (node && sprite_ && sprite_->getParent()) node->addChild(sprite_.get(), zOrder_);
}
