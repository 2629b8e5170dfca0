#pragma once

#include <algorithm>
#include <functional>

// What a cup gives: so many per cent of what the player's level spans. The last level has no end, so the one
// before counts. The server goes by the same.
inline int cupExperience(int percent, int level, int lastLevel, const std::function<int(int)>& startOfLevel) {
    const int counted = std::min(level, lastLevel - 1);
    return static_cast<int>(percent / 100.f * (startOfLevel(counted + 1) - startOfLevel(counted)));
}
