#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/NQSingleton.h"

// A spinner that keeps the player waiting for a reply. Requests share it, and the first hide ends it.
class LoadingCircle : public FarmWindow, public NQSingleton<LoadingCircle> {
public:
    LoadingCircle();

    static void show();
    static void hide();

    void addWindowBackground() override {}
    // The player waits: what he did meanwhile might be lost.
    bool onBackKey() override { return buttonsController->getIsActive(); }
};
