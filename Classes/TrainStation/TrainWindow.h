#pragma once

#include "Classes/FarmWindow/FarmWindow.h"

#include <string>

class Batch;
class HtmlLabel;
struct TrainData;

// Base of the windows that show a train: beside the caption a clock counts down, and closes them.
class TrainWindow : public FarmWindow {
public:
    std::string openingWindowSound() override { return "TrainSignal"; }
    void updateTime();

protected:
    // Its height is given in thirtieths of its width.
    TrainWindow(const std::string& caption, int thirtieths);

    // The train of the farm on screen.
    static TrainData& train();

    // Until that server time.
    void startCountdown(int end);
    void closeSoon();

    Batch* const batch; // "Interface"
    float width = 0;
    float height = 0;
    float headerHeight = 0;

private:
    HtmlLabel* timerLabel_ = nullptr;
    int endTime_ = 0;
};
