#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <algorithm>
#include <cmath>

// The server goes by the same.

// In per cent, what the highest of a factory's stars with that kind of bonus gives. The upgrade is an entry
// of "artikulUpgrades".
inline int starBonus(const NQ::NQAmfCpp& upgrade, int stars, const char* type) {
    const NQ::NQAmfCpp& bonuses = upgrade.at("bonuses");
    int percent = 0;
    for (int star = 0; star < std::min(stars, bonuses.size()); ++star) {
        if (bonuses[star].at("bonusType").toStr() == type) percent = bonuses[star].at("value").intValue();
    }
    return percent;
}

// In seconds, with a bonus of the type "speed".
inline int timeInFactory(int recipeTime, int speedBonus) {
    return ((100 - speedBonus) * recipeTime + 99) / 100;
}

// When a factory begins what is put into its queue behind a product that ends at `endBefore`. It goes on from
// there also if the game was in the background for a moment since, but makes up for no longer pause.
inline int startBehind(int endBefore, int now, int longestPause) {
    return endBefore < now - longestPause ? now : endBefore;
}

// Each is paid in full when a wait is cut short.
inline int startedHours(int seconds) { return (seconds + 3599) / 3600; }

// How rain makes a crop grow. In floats on both sides, to come to the same second.
struct RainGrowth {
    float perSecond = 0; // the seconds that one of rain saves

    int of(int rainSeconds) const { return static_cast<int>(perSecond * static_cast<float>(rainSeconds)); }
    int secondsFor(int growth) const {
        return static_cast<int>(std::ceil(static_cast<float>(growth) / perSecond));
    }
};

// The stage, counted from 1, to which a withered tree returns when a friend has watered it.
inline constexpr int kWateredStage = 3;
