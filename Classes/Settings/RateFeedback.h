#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Asks a player who would give fewer than five stars to say why.
class RateFeedback : public HeaderWindow, public NQSingleton<RateFeedback> {
public:
    // Not while it is open.
    static void show();
    bool init() override;

    void onFeedback(Node* sender);
    void onOtherRates(Node* sender);
};
