/*
 * Declares a window whose init() stores the price that onClick() later checks, charges and
 * animates.
 */
#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

// Offers to build the mine.
class MineBuildWindow : public HeaderWindow, public NQSingleton<MineBuildWindow> {
public:
    static void show();
    bool init() override;
    void onClick(Node* button);

private:
    Money buildPrice_{0, Money::Gold};
};
