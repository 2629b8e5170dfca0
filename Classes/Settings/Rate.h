#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// Asks how many stars the player would give the game.
class Rate : public HeaderWindow, public NQSingleton<Rate> {
public:
    // Not while it is open, and never again once he has gone to the store.
    static void show();
    static void goToStore();
    bool init() override;

    void onLowStars(Node* sender);
    void onHighStars(Node* sender);

private:
    void addFarmer();
};
