/*
 * Makes a plank of any length from a base, cut to fit, and an ending that overlaps it. Changes of
 * length, position and anchor all finish in placeSprites(), which places both sprites from the
 * plank's centre.
 */
#include "EngineExtensions/Skins/FarmHeaderBase.h"

#include "EngineExtensions/Skins/SkinPicture.h"

#include <algorithm>

using engine::Point;
using engine::Size;

std::shared_ptr<FarmHeaderBase> FarmHeaderBase::createAtBatch(Batch* batch, int length) {
    std::shared_ptr<FarmHeaderBase> plank(new FarmHeaderBase);
    plank->init(batch, length);
    return plank;
}

void FarmHeaderBase::init(Batch* batch, int length) {
    base_ = orEmptySprite(batch->addSprite("header_base.png"));
    ending_ = orEmptySprite(batch->addSprite("header_ending.png"));
    baseWidth_ = base_->getContentSize().width;
    ending_->setAnchorPoint({1, 0.5f});
    // Must be known before setLength(), which subtracts it from the length, as must baseWidth_.
    endCut_ = static_cast<int>(ending_->getContentSize().width * 0.3f);
    setLength(length);
}

void FarmHeaderBase::setLength(int length) {
    length_ = std::max(length, 0);
    engine::Rect shown = base_->getTextureRect();
    // With an ending 30 wide the cut is 9, so a plank of 200 shows 191 of the base, or the whole
    // picture if that is shorter.
    shown.size.width = std::clamp(static_cast<float>(length_ - endCut_), 0.0f, baseWidth_);
    base_->setTextureRect(shown);
    placeSprites();
}

Size FarmHeaderBase::getContentSize() const {
    return {static_cast<float>(length_), base_->getContentSize().height};
}

void FarmHeaderBase::setPosition(Point position) {
    position_ = position;
    placeSprites();
}

void FarmHeaderBase::setAnchorPoint(Point anchor) {
    const Size size = getContentSize();
    // For a length of 200, anchor (0, 0.5) gives the offset (100, 0): the position is then the
    // plank's left end.
    offset_ = {size.width * (0.5f - anchor.x), size.height * (0.5f - anchor.y)};
    placeSprites();
}

void FarmHeaderBase::placeSprites() {
    const Point centre = position_ + offset_;
    const int cut = length_ - static_cast<int>(base_->getContentSize().width);
    base_->setPosition(centre - Point{static_cast<float>(cut / 2), 0});
    ending_->setPosition(centre + Point{static_cast<float>(length_ / 2), 0});
}
