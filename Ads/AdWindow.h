#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/Occasions/DayNightHold.h"
#include "NQ/NQSingleton.h"

#include <optional>

// Offers a video, and tells how many are left for today. Closes after the last.
class AdWindow : public HeaderWindow, public NQSingleton<AdWindow> {
public:
    static void show();

    virtual bool initWindow();
    virtual void showVideoAd(Node* sender);

private:
    void refreshViews();
    void enablePlayButton();
    void holdDay();
    void letDayEnd() { dayNightHold_.reset(); }

    ScaleButton* playButton_ = nullptr;
    HtmlLabel* viewsLabel_ = nullptr;
    std::optional<DayNightHold> dayNightHold_; // from a video until he has seen what it brought
};
