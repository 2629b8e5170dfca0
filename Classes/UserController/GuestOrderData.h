#pragma once

#include "Classes/GameLogic/Money.h"

// A guest and the resource that he wants to buy.
struct GuestOrderData {
    int slotId = 0;
    int guestId = 0; // 0 for no guest
    int resourceId = 0;
    int count = 0;
    Money price{0, Money::Gold};

    GuestOrderData() = default;
    GuestOrderData(int slotId, const NQ::NQAmfCpp& record);
};
