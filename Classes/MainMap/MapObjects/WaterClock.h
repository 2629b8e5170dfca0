#pragma once

#include "engine/node/ColorNode.h"

namespace engine {
class RadialTimer;
class Sprite;
}

// A small clock that pops out beside its parent, counts a span of seconds down by itself and slides away.
// It has the same size on every class of device.
class WaterClock : public engine::ColorNode {
public:
    static WaterClock* create(bool handsShown = true);

    // With so many of the seconds gone by. It may be running already.
    void show(int current, int total);
    void hide();
    bool isShown() const { return holder_->isVisible(); }
    // Places the hands and the dial, and lets them run on or not.
    void setup(int current, int total, bool run);
    void clearActions();
    int getClockWidth() const;

private:
    explicit WaterClock(bool handsShown);
    void onProgressComplete() { hide(); }
    void onHidingComplete() { holder_->setVisible(false); }

    engine::ColorNode* holder_ = nullptr; // carries all the parts
    engine::RadialTimer* dial_ = nullptr;
    engine::Sprite* hourHand_ = nullptr;
    engine::Sprite* minuteHand_ = nullptr;
    engine::Sprite* front_ = nullptr;
};
