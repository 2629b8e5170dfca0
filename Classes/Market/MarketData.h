#pragma once

#include "NQ/AMF/NQAmfCpp.h"

// The market of one farm.
struct MarketData {
    // The friends count of the last slot that friends unlocked.
    int slotCurrentFriendsCnt = 0;

    // Keeps what the record lacks.
    void updateFromData(const NQ::NQAmfCpp& record);
};
