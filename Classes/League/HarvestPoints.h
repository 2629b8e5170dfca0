#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <algorithm>
#include <cmath>

// What a harvest scores in the weekly league: less, and at last nothing, as the player outgrows the recipe.
// The server rounds the same way because it calls this too.
inline int harvestPoints(const NQ::NQAmfCpp& ratingSettings, int level, int recipeLevel) {
    const int penaltyStart = ratingSettings.at("levelDiffPenaltyStart").intValue();
    const int outgrown = level - recipeLevel - penaltyStart;
    float factor = 1;
    if (outgrown > 0)
        factor = penaltyStart == 0 ? 0 : std::max(0.f, 1 - static_cast<float>(outgrown) / penaltyStart);
    const auto coefficient = static_cast<float>(ratingSettings.at("updateCoeffHarvest").intValue());
    return static_cast<int>(std::floor(coefficient * (recipeLevel * factor)));
}
