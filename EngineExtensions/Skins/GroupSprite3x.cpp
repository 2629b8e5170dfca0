/*
 * Joins two end caps and a repeated middle into a strip. Only the middle changes its size with the
 * length; the right cap just moves.
 */
#include "EngineExtensions/Skins/GroupSprite3x.h"

#include "EngineExtensions/Skins/SkinPicture.h"

#include <algorithm>

GroupSprite3x* GroupSprite3x::create(const std::string& name, float length) {
    auto* const strip = engine::autoreleased(new GroupSprite3x);
    strip->initWithGroupName(name, length);
    return strip;
}

void GroupSprite3x::initWithGroupName(const std::string& name, float length) {
    leftCap_ = skinPicture(name + "0.png");
    middle_ = skinPicture(name + "1.png", Tiling::Horizontal);
    rightCap_ = skinPicture(name + "2.png");
    for (engine::Sprite* const part : {leftCap_.get(), middle_.get(), rightCap_.get()}) {
        part->setAnchorPoint({part == rightCap_ ? 1.0f : 0.0f, 0.5f});
        addChild(part);
    }
    // Has to come before setLenght(), which would otherwise limit the length to 0.
    maxLength_ = length;
    setLenght(length);
    setContentSize({length, rightCap_->getContentSize().height});
    setAnchorPoint({0.5f, 0.5f});
}

void GroupSprite3x::setLenght(float length) {
    const float leftWidth = leftCap_->getContentSize().width;
    const float bothCaps = leftWidth + rightCap_->getContentSize().width;
    // With caps of 20 and 30 and a longest length of 200, asking for 120 leaves a middle of 70,
    // from x 20 to 90. Asking for 10 gives 50, the caps alone.
    length_ = std::min(std::max(length, bothCaps), maxLength_);
    middle_->setPosition({leftWidth, 0});
    middle_->setTextureRect({{}, {std::max(length_ - bothCaps, 0.0f), middle_->getContentSize().height}});
    rightCap_->setPosition({length_, 0});
}
