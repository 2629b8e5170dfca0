#pragma once

#include "Classes/FarmWindow/FarmWindow.h"

class HtmlLabel;

// Base of the windows in which an offer can be advertised: for nothing now and then, and else for a price.
class AdvertisingWindow : public FarmWindow {
public:
    // Brings all texts that tell of the advert up to date.
    virtual void updateCounterLabel() = 0;
    // Shows the time until the next free advert. The parameter makes no difference.
    void updateFreeAdCounter(bool immediate);

protected:
    static bool isAdvertFree();
    // Two lines, the first at that point. There are none when an advert is free.
    void showCountdown(engine::Point place);
    void hideCountdown();
    // Uses the free advert or takes the price, which flies off the node. False when the player can't pay.
    static bool startAdvert(int slot, const Node* payer);

private:
    bool freeAdTimerRunning_ = false;
    HtmlLabel* countdownCaption_ = nullptr;
    HtmlLabel* countdown_ = nullptr;
};
