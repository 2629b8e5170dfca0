#pragma once

#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/Money.h"

// A treasure chest and what it holds: a resource, money or both.
struct ChestData {
    int aliveTill = 0; // server time; 0 when there is no chest
    Resource resource;
    Money money{0, Money::Gold};

    ChestData() = default;
    explicit ChestData(const NQ::NQAmfCpp& record);
};
