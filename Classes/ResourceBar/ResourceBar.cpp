/*
 * Builds a gauge from a base, a cropped fill, ticks and arrows, and moves the arrows with the
 * fill's end.
 */
#include "Classes/ResourceBar/ResourceBar.h"

#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/Layout/Widgets.h"

ResourceBar* ResourceBar::createWithBatch(Batch* group) {
    engine::SpriteFrame* const frame = group->batchSpriteFrameByName("resource_bar_base.png");
    if (!frame) return nullptr;
    auto* const bar = engine::autoreleased(new ResourceBar);
    bar->setDisplayFrame(frame);
    bar->initWithBatch(group);
    group->addChild(bar);
    return bar;
}

void ResourceBar::initWithBatch(Batch* group) {
    setCascadeOpacityEnabled(true);
    const engine::Size size = getContentSize();
    fill_ = addPicture(this, group, "resource_bar_green_fill.png",
                       at(0.01f * size.width, size.height / 2).anchor(0, 0.5f));
    // Read before the first crop, since each later width is a share of this one.
    fullWidth_ = fill_->getTextureRect().size.width;
    const Placement middle = at(middleOf(size));
    addPicture(this, group, "resource_bar_ticks.png", middle);
    arrows_ = addPicture(this, group, "resource_bar_arrows.png", middle);
    setPercent(1);
}

void ResourceBar::setPercent(float ratio) {
    cropToWidth(fill_, fullWidth_ * ratio);
    // The fill is anchored at its left edge, so its end is its x plus the shown width: 2 + 100 *
    // 0.5 = 52.
    arrows_->setPosition({fill_->getPosition().x + fullWidth_ * ratio, arrows_->getPosition().y});
}
