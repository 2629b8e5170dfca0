/*
 * Attaches a tail picture to a GroupSprite9x bubble centred on the node's origin. The bubble comes
 * first, because the tail's place follows from its real size, which can exceed the requested one.
 * The tail's z order of -1 puts it over the bubble's border and still below children added at 0.
 */
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"

#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/NQDefine.h"

GroupSpriteBalloon* GroupSpriteBalloon::create(engine::Size size, BubbleTailDirection direction) {
    auto* const balloon = engine::autoreleased(new GroupSpriteBalloon);
    balloon->init(size, direction);
    return balloon;
}

// How far a tail reaches over the bubble's border.
static float tailOverlap() { return NQDefine::choose(29.0f, 15.0f, 8.0f); }

void GroupSpriteBalloon::init(engine::Size size, BubbleTailDirection direction) {
    setCascadeOpacityEnabled(true);
    bubble_ = GroupSprite9x::createWithGroupName("bubble", size);
    addChild(bubble_.get(), -2);

    const engine::Size half = bubble_->getContentSize() / 2;
    switch (direction) {
    case BubbleTailDown:
        tail_ = skinPicture("bubble_tail1.png");
        tail_->setAnchorPoint({0, 1});
        // For a bubble 100 high and an overlap of 15, the tail's top is at y -35, 15 above the
        // lower border at -50.
        tail_->setPosition({-half.width, tailOverlap() - half.height});
        break;
    case BubbleTailLeft:
        tail_ = skinPicture("bubble_tail2.png");
        tail_->setAnchorPoint({1, 0});
        // The tail's right edge reaches over the left border, and its lower edge is at the
        // bubble's mid-height.
        tail_->setPosition({tailOverlap() - half.width, 0});
        break;
    default:
        return;
    }
    addChild(tail_.get(), -1);
}

void GroupSpriteBalloon::moveTailTo(float x) {
    // Keeps the height that init() chose; without a tail nothing happens.
    if (tail_) tail_->setPosition({x, tail_->getPosition().y});
}
