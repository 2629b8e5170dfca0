/*
 * Keeps the player's order slots in orders_ and works out on demand what state each is in. An
 * incoming record replaces the whole set: setOrders empties the map and hands slot after slot to
 * newOrder, which stores the order and tells the OrdersProtocol listeners. Taking a reward is
 * separate and works on doneOrder_.
 */
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

void UserController::setOrders(const NQAmfCpp& orders) {
    orders_.clear();
    forEachById(orders, [this](int slotId, const NQAmfCpp& record) { newOrder(slotId, record); });
}

void UserController::newOrder(int slotId, const NQAmfCpp& record) {
    const UserOrderSlot order(record);
    addOrder(slotId, order);
    notifyObservers<OrdersProtocol>(&OrdersProtocol::newOrder, slotId, order);
}

_FinishedOrdersValType UserController::checkOrderState(int slotId) const {
    const auto found = orders_.find(slotId);
    return found == orders_.end() ? OrderIsAwaited : checkOrderState(found->second);
}

_FinishedOrdersValType UserController::checkOrderState(const UserOrderSlot& order) const {
    // all_of is true for an empty list, so without this check an order that asks for nothing would
    // pass as ready.
    if (order.cooldown != 0 || order.resources.empty()) return OrderIsAwaited;
    const bool haveGoods = std::all_of(order.resources.begin(), order.resources.end(), [this](Resource good) {
        return getResourceCount(good.id) >= good.count;
    });
    // A price below 1 skips the money check.
    const bool canPay = order.moneyToPass.getCount() < 1 || checkEnoughMoney(order.moneyToPass);
    return haveGoods && canPay ? OrderCanBeCompleted : OrderLacksGoodsOrMoney;
}

FinishedOrders UserController::getFinishedOrders() const {
    FinishedOrders states;
    for (int slot = 1; slot <= FinishedOrders::SlotsCount; ++slot) {
        // Slots count from 1.
        states[slot] = orders_.empty() ? NoOrdersAtAll : checkOrderState(slot);
    }
    return states;
}

bool UserController::dropDoneOrder() {
    const int reward = doneOrder_.rewardResourceId;
    // Not forced: a full storage leaves doneOrder_ as it was, so the reward can be collected
    // later.
    if (reward >= 1 && !addResource(reward, doneOrder_.rewardResourceCount, false)) {
        notifyObservers<OrdersProtocol>(&OrdersProtocol::collectError);
        return false;
    }
    // Listeners run before customer is reset and still find it in doneOrder_.
    notifyObservers<OrdersProtocol>(&OrdersProtocol::collectOrder);
    doneOrder_.customer = 0;
    StatisticsManager::instance()->addStatistics("ORDER_DONE", 1);
    return true;
}
