#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Offers a video, and tells how many are left for today. Closes after the last.
class AdWindow : public HeaderWindow, public NQSingleton<AdWindow> {
public:
    static void show();

    virtual bool initWindow();
    virtual void showVideoAd(Node* sender);

private:
    void refreshViews();
    void enablePlayButton();

    ScaleButton* playButton_ = nullptr;
    HtmlLabel* viewsLabel_ = nullptr;
};
