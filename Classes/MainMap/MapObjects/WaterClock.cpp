/*
 * Builds a clock from stacked pictures under a hidden holder and lets node actions carry the
 * countdown, so nothing here ticks. Showing it stops what was running, sets the parts to the time
 * gone by and starts them. The end of the hour hand's turn starts the hiding, which slides the
 * holder off and then makes it invisible. Position and visibility change on the holder, so the
 * clock itself stays where its parent put it.
 */
#include "Classes/MainMap/MapObjects/WaterClock.h"

#include "EngineExtensions/Layout/Widgets.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"
#include "engine/sprite/RadialTimer.h"

#include <algorithm>
#include <cmath>

using namespace engine;

WaterClock* WaterClock::create(bool handsShown) { return autoreleased(new WaterClock(handsShown)); }

WaterClock::WaterClock(bool handsShown) : holder_(ColorNode::create()) {
    ColorNode::setCascadeOpacityEnabled(true);
    ColorNode::setScale(byDevice(0.5f, 1, 2));
    addChild(holder_);
    holder_->setCascadeOpacityEnabled(true);
    holder_->setVisible(false);

    Batch* const batch = addBatch(holder_, "Interface", 10);
    addPicture(holder_, batch, "clock_back.png", at(0, 0).z(1));
    dial_ = addTo(holder_, RadialTimer::create(makePicture(batch, "clock_full.png")), at(0, 0).z(5));
    hourHand_ = addPicture(holder_, batch, "clock_hour.png", at(0, 0).anchor(0.5f, 0.3f).z(30));
    minuteHand_ = addPicture(holder_, batch, "clock_minute.png", at(0, 0).anchor(0.5f, 0.3f).z(40));
    front_ = addPicture(holder_, batch, "clock_front.png", at(0, 0).z(100));
    hourHand_->setVisible(handsShown);
    minuteHand_->setVisible(handsShown);
}

void WaterClock::show(int current, int total) {
    // Without this, a slide out still under way would make the clock invisible again at its end.
    clearActions();
    setup(current, total, true);
    holder_->setVisible(true);
    holder_->setPosition({});
    holder_->runAction(Sequence::create({MoveBy::create(0.2f, {50, 48}), MoveBy::create(0.1f, {-10, -8})}));
}

void WaterClock::setup(int current, int total, bool run) {
    // Time past the end counts as the end, and a span of zero or less as full.
    const int gone = std::min(current, total);
    const float fraction = total > 0 ? static_cast<float>(gone) / static_cast<float>(total) : 1;
    const float angle = fraction * 360;
    hourHand_->setRotation(angle);
    // The minute hand turns twelve times in the span. With 90 of 240 seconds gone the angle is
    // 135, 135 / 30 is 4.5, and the half left over sets the hand at 180 degrees.
    minuteHand_->setRotation(std::fmod(angle / 30, 1.0f) * 360);
    dial_->setPercentage(fraction * 100);
    if (!run) return;

    const auto remaining = static_cast<float>(total - gone);
    dial_->runAction(ProgressFromTo::create(remaining, fraction * 100, 100));
    // This sequence also ends the countdown: hiding stops the minute hand, whose turning has no
    // end of its own.
    hourHand_->runAction(Sequence::create(
        {RotateBy::create(remaining, 360 - angle), Call::create([this](Node*) { onProgressComplete(); })}));
    const int secondsOfATurn = total / 12;
    minuteHand_->runAction(RepeatForever::create(RotateBy::create(static_cast<float>(secondsOfATurn), 360)));
}

void WaterClock::hide() {
    clearActions();
    holder_->runAction(Sequence::create(
        {MoveBy::create(0.3f, {-40, -40}), Call::create([this](Node*) { onHidingComplete(); })}));
}

void WaterClock::clearActions() {
    for (Node* const part : std::initializer_list<Node*>{hourHand_, minuteHand_, dial_, holder_})
        part->stopAllActions();
}

int WaterClock::getClockWidth() const { return static_cast<int>(front_->getContentSize().width); }
