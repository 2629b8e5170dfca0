#pragma once

#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/Money.h"

#include <array>
#include <vector>

// An order of the orders board, or a slot that waits for its next order.
struct UserOrderSlot {
    std::vector<Resource> resources;   // the goods it asks for
    Money moneyToPass{0, Money::Gold}; // paid by the player on top of the goods
    int exp = 0;
    Money money{0, Money::Gold};
    int rewardResourceId = 0; // below 1 for none
    int rewardResourceCount = 0;
    int cooldown = 0; // server time at which the wait began; 0 for an order
    int customer = 0;
    int expires = 0;        // server time
    bool completed = false; // delivered; the server sends the next one
    bool isSpedUp = false;  // the end of the wait is paid for; likewise

    UserOrderSlot() = default;
    explicit UserOrderSlot(const NQ::NQAmfCpp& record);

    // It runs out, and can't be dropped.
    bool isSpecialOrder() const { return expires > 0; }
};

// Whoever the customer is, and whatever the expiry and the reward resource.
bool operator==(const UserOrderSlot& a, const UserOrderSlot& b);

enum _FinishedOrdersValType : int {
    OrderCanBeCompleted = 0,
    OrderLacksGoodsOrMoney = 1,
    OrderIsAwaited = 2,
    NoOrdersAtAll = 3,
    NotAnOrderSlot = 4,
};

// The states of the order slots 1 to 8.
class FinishedOrders {
public:
    static constexpr int SlotsCount = 8;

    FinishedOrders();
    // Another slot is reported and gives a spare place.
    _FinishedOrdersValType& operator[](int slot);

private:
    std::array<_FinishedOrdersValType, SlotsCount + 1> states_;
};
