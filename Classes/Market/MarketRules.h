#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <algorithm>

// The server goes by the same.

inline constexpr int kMostInOneOffer = 10;
// So many times faster an advertised offer sells.
inline constexpr int kAdvertEffect = 3;

// What one more slot costs, in the currency of "slotBuyPriceType". Those that friends have opened don't
// count.
inline int marketSlotPrice(const NQ::NQAmfCpp& marketSettings, int slots, int slotsOfFriends) {
    const int bought = slots - marketSettings.at("slotDefaultCount").intValue() - slotsOfFriends;
    return marketSettings.at("slotBuyPrice").intValue() +
           std::max(bought, 0) * marketSettings.at("slotBuyPriceStep").intValue();
}
