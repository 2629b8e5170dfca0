/*
 * Draws a progress bar as two nested pictures and fills it by cropping the inner one. init hangs
 * the bar in the background and remembers its full size, against which setValue measures each
 * value, so init has to run first.
 */
#include "EngineExtensions/ProgressBar/ProgressBar.h"

#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/Skins/SkinPicture.h"

#include <algorithm>
#include <cmath>

using engine::Sprite;

ProgressBar* ProgressBar::create(Batch* batch, const std::string& background, const std::string& bar, float x,
                                 int y) {
    auto* const created = engine::autoreleased(new ProgressBar);
    created->init(batch, background, bar, x, y);
    return created;
}

void ProgressBar::init(Batch* batch, const std::string& background, const std::string& bar, float x, int y) {
    background_ = orEmptySprite(batch->getSprite(background));
    addChild(background_.get());
    const engine::Size size = background_->getContentSize();
    setContentSize(size);

    bar_ = orEmptySprite(batch->getSprite(bar));
    bar_->setAnchorPoint({0, 0.5f});
    background_->addChild(bar_.get());
    fullSize_ = bar_->getContentSize();
    // x counts in bar widths: 0.1 with a bar 200 wide puts its left end at 20.
    bar_->setPosition({std::trunc(fullSize_.width * x), std::trunc(static_cast<float>(y) + size.height / 2)});
}

void ProgressBar::setValue(float value) {
    // A value that is not a number fails the comparison and counts as 0.
    const float share = value > 0 ? std::min(value, 1.0f) : 0;
    engine::Rect shown = bar_->getTextureRect();
    // Taken from the full width, as the shown one may be cropped already: 0.333 of 200 gives 66.
    shown.size.width = std::trunc(share * fullSize_.width);
    bar_->setTextureRect(shown);
}

void ProgressBar::setGlass(Sprite* sprite) {
    if (!sprite) return;
    glass_ = sprite;
    bar_->addChild(sprite);
    sprite->setPosition(middleOf(bar_.get()));
}

void ProgressBar::setVisible(bool visible) {
    background_->setVisible(visible);
    bar_->setVisible(visible);
}
