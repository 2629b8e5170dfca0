#pragma once

#include "NQ/NQSingleton.h"

// The rules of what the player does.
class GameLogic : public NQSingleton<GameLogic> {
public:
    // Brings him home from a visit.
    void reloadUserFarm();
};
