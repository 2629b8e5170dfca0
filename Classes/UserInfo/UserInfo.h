#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Name and level of the farm on the screen, and four of the player's statistics.
class UserInfo : public HeaderWindow, public NQSingleton<UserInfo> {
public:
    UserInfo();

    // The point is the middle of the block's left edge.
    void showInfoBlock(int x, int y, int value, const char* picture, const char* caption);
};
