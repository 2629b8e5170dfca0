#pragma once

#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/Money.h"

#include <array>
#include <vector>

// An order of the orders board, or a slot that waits for its next order.
struct UserOrderSlot {
    std::vector<Resource> resources;   // the goods it asks for
    Money moneyToPass{0, Money::Gold}; // paid by the player on top of the goods
    Resource reward;
    int cooldown = 0; // server time at which the wait began; 0 for an order
    int customer = 0;

    UserOrderSlot() = default;
    explicit UserOrderSlot(const NQ::NQAmfCpp& record);
};

enum _FinishedOrdersValType : int {
    OrderCanBeCompleted = 0,
    OrderLacksGoodsOrMoney = 1,
    OrderIsAwaited = 2,
    NoOrdersAtAll = 3,
};

// The states of the order slots 1 to 8.
class FinishedOrders {
public:
    static constexpr int SlotsCount = 8;

    FinishedOrders() { states_.fill(OrderLacksGoodsOrMoney); }
    // Another slot is reported and gives a spare place.
    _FinishedOrdersValType& operator[](int slot);

private:
    std::array<_FinishedOrdersValType, SlotsCount + 1> states_;
};
