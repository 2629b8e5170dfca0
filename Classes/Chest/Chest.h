#pragma once

#include "Classes/Chest/ChestData.h"
#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Occasions/DayNightHold.h"
#include "NQ/NQSingleton.h"

class SkeletAnimation;

// Shows what was in the treasure chest. A touch anywhere collects it.
class Chest : public FarmWindow, public NQSingleton<Chest> {
public:
    // What the chest on the map takes to open.
    static constexpr float kOpeningSeconds = 1.3f;

    // Builds the window now, and opens it when the chest on the map has opened.
    static void showAfterOpening();
    Chest();

    // Lets the drop fly, which pays its money. Only the first call counts.
    void closeChest();
    // It pays nothing any more.
    void forgetReward();

    void safeRemove() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    bool onBackKey() override;

private:
    void show();
    void addRewardIcons();

    ChestData chest_; // a later one may come while the window is open
    SkeletAnimation* animation_ = nullptr;
    bool isPaidOut_ = false;
    DayNightHold dayNightHold_; // also while the chest on the map still opens
};
