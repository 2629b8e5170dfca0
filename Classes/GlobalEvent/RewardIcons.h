#pragma once

#include <string>

// The names of the rewards' pictures.

constexpr const char* kExpRewardIcon = "exp_star_order.png";

// In the group "ShopIcons". Reported and empty when the game data has none.
std::string artikulRewardIcon(int artikulId);
// Likewise, in the group "Icons".
std::string resourceRewardIcon(int resourceId);
