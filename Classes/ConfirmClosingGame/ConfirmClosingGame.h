#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/NQSingleton.h"

// What the back key asks on the farm.
class ConfirmClosingGame : public FarmWindow, public NQSingleton<ConfirmClosingGame> {
public:
    ConfirmClosingGame();

    // Ends the process.
    void onYes(Node* sender);
    void onNo(Node* sender) { clcClose(sender); }
};
