/*
 * Makes a star badge with a per cent sign and, behind it, a plate with the time. Timers should
 * come from create, because initialize makes the label and the plate that the other methods use
 * without a check.
 */
#include "Classes/Sale/SaleTimer.h"

#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/Layout/Widgets.h"

void addPercentSign(engine::Node& badge) {
    const engine::Size half = badge.getContentSize() / 2;
    HtmlLabel* const sign =
        addLabel(&badge, "%", Font::Caption, at(half.width, half.height).anchor(0.575f, 0.525f).z(10));
    sign->setScale(sign->getScale() * 0.75f);
}

SaleTimer* SaleTimer::create(Batch* batch) {
    auto* const badge = engine::autoreleased(new SaleTimer);
    badge->initialize(batch);
    return badge;
}

void SaleTimer::initialize(Batch* batch) {
    if (engine::SpriteFrame* const frame = batch ? batch->batchSpriteFrameByName("red_star.png") : nullptr)
        setDisplayFrame(frame);
    const engine::Size size = getContentSize();
    // The share places a right edge: on a badge 100 wide, the text ends at -10 and the plate at
    // 30, partly behind the badge.
    const auto endingAt = [&](float share) {
        return at(share * size.width, size.height / 2).anchor(1, 0.5f).whole();
    };
    timeLabel_ = addLabel(this, "", Font::Default, endingAt(-0.1f).z(-10));
    plate_ = addPicture(this, batch, "money_shape.png", endingAt(0.3f).z(-15));
    addPercentSign(*this);
}

void SaleTimer::setTime(const std::string& text) {
    timeLabel_->setString(text);
    // Measured after the text is set: a text of 60 and a badge of 100 give 110.
    cropToWidth(plate_, std::trunc(timeLabel_->getContentSize().width + getContentSize().width / 2));
}

void SaleTimer::setTimeVisible(bool visible) {
    timeLabel_->setVisible(visible);
    plate_->setVisible(visible);
}
