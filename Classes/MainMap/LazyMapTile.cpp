/*
 * Puts off making a tile's sprite until the tile is first shown, and skips the drawing of map
 * sprites that are off the screen. The tile keeps a frame until then; makeSprite turns it into a
 * MapSprite in the parent and hands over the rectangle that drawBranch later tests.
 */
#include "Classes/MainMap/LazyMapTile.h"

#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "engine/sprite/SpriteFrame.h"

MapSprite* MapSprite::createWithSpriteFrame(engine::SpriteFrame* frame) {
    if (!frame) return nullptr;
    auto* const sprite = engine::autoreleased(new MapSprite);
    if (!sprite->initWithTexture(frame->getTexture(), frame->getRect(), false)) return nullptr;
    sprite->setDisplayFrame(frame);
    return sprite;
}

void MapSprite::drawBranch() {
    // Skipping the branch leaves out the sprite's children too, even those that reach beyond its
    // rectangle.
    if (selfRect_.intersects(BaseMapObject::screenRect)) Sprite::drawBranch();
}

void LazyMapTile::setVisible(bool visible) {
    if (visible && frame_ && !sprite_) makeSprite();
    if (sprite_) sprite_->setVisible(visible);
}

void LazyMapTile::makeSprite() {
    engine::Node* const parent = spriteParent();
    MapSprite* const sprite = parent ? MapSprite::createWithSpriteFrame(frame_.get()) : nullptr;
    if (!sprite) return;
    sprite->setAnchorPoint(anchor_);
    sprite->setPosition(position_);
    sprite->setSelfRect(selfRect_);
    parent->addChild(sprite, zOrder_);
    sprite_ = sprite;
    // An empty frame marks the work as done. Without a parent it is kept, so the next showing
    // tries again.
    frame_ = nullptr;
}
