#pragma once

#include "Classes/Minigames/Interface/AttemptsWindow.h"
#include "NQ/NQSingleton.h"

struct AttemptBundle;

// The packs of attempts that the player has rented.
class MinigameAttemptsBought : public AttemptsWindow, public NQSingleton<MinigameAttemptsBought> {
public:
    static bool show(const std::string& type);
    using AttemptsWindow::init;
    // False for a type without a description.
    bool init(const std::string& type);

private:
    void addPacks(const std::vector<AttemptBundle>& packs);
};
