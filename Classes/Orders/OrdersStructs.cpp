/*
 * Reads an order slot from its record as either a wait or a full order, compares two slots by
 * content, and keeps a state for each slot number, with index 0 as the spare place.
 */
#include "Classes/Orders/OrdersStructs.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

static int dropCooldown() { return settingIn(&DataHolder::ordersSettings, "dropCD"); }

UserOrderSlot::UserOrderSlot(const NQ::NQAmfCpp& record) {
    if (!record.at("cooldown").isUndef()) {
        // The record's number less the drop cooldown gives the start of the wait: 1000 with a
        // cooldown of 300 is kept as 700. The other fields keep their defaults.
        cooldown = record.at("cooldown").intValue() - dropCooldown();
        return;
    }
    exp = record.at("exp").intValue();
    money.setCount(record.at("money").intValue());
    expires = record.at("expires").intValue();
    customer = record.at("customer").intValue();
    forEachById(record.at("resources"),
                [this](int id, const NQ::NQAmfCpp& count) { resources.push_back({id, count.intValue()}); });
    const Money price(record, "moneyToPass");
    // Without a count and a type of at least 1, the default of 0 gold stays.
    if (price.getCount() >= 1 && price.getType() >= 1) moneyToPass = price;
    forEachById(record.at("resourcesReward"), [this](int id, const NQ::NQAmfCpp& count) {
        // There is room for one reward only, so the last entry wins.
        rewardResourceId = id;
        rewardResourceCount = count.intValue();
    });
}

bool operator==(const UserOrderSlot& a, const UserOrderSlot& b) {
    const auto isSame = [](Resource one, Resource other) {
        return one.id == other.id && one.count == other.count;
    };
    // The same goods in another order make the slots unequal.
    return a.exp == b.exp && a.money == b.money && a.cooldown == b.cooldown &&
           a.moneyToPass == b.moneyToPass && a.completed == b.completed &&
           std::ranges::equal(a.resources, b.resources, isSame);
}

FinishedOrders::FinishedOrders() {
    states_.fill(OrderLacksGoodsOrMoney);
    states_[0] = NotAnOrderSlot;
}

_FinishedOrdersValType& FinishedOrders::operator[](int slot) {
    if (slot >= 1 && slot <= SlotsCount) return states_[slot];
    reportErrorAt("Classes/Orders/OrdersStructs", 81, "operator[]", "Out of birder!");
    return states_[0];
}
