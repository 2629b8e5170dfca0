#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GlobalEvent/GlobalEventData.h"

#include <memory>

// What the hand-in window and the reward window share: a countdown beside the title, and plates with rewards.
class GlobalEventFrame : public HeaderWindow {
protected:
    using BoxRewardRect = GlobalEventData::BoxRewardRect;

    static constexpr int kHintPriority = 100;

    // The window closes when the seconds are over. Holding them shows that phrase.
    void addTitleAndCountdown(int seconds, const char* hintPhrase);
    // Shows a reward that has a picture. The plate is placed in the window's coordinates.
    void putOnPlate(engine::Sprite* plate, const BoxRewardRect& reward);

    // In the units of big devices.
    GroupSprite9x* addPanel(engine::Size size, float x, float y);

    GlobalEventDescription event_;

private:
    void remainTimeUpdater();

    std::shared_ptr<FarmHeaderBase> timePlank_;
    HtmlLabel* timeLabel_ = nullptr;
    int endTime_ = 0;
};
