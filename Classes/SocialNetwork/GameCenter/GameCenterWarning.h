#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Warns that a farm can be lost without a login to the games service, on platforms that have one.
class GameCenterWarning : public HeaderWindow, public NQSingleton<GameCenterWarning> {
public:
    // Whether the last one was built long enough ago.
    static bool needToShowWarning();

    GameCenterWarning();
    void onOpenGameCenterClick(Node* sender);
};
