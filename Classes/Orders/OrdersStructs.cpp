#include "Classes/Orders/OrdersStructs.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "NQ/ErrorReport.h"

static int dropCooldown() {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->ordersSettings;
    return settings ? settings->at("dropCD").intValue() : 0;
}

UserOrderSlot::UserOrderSlot(const NQ::NQAmfCpp& record) {
    if (!record.at("cooldown").isUndef()) {
        cooldown = record.at("cooldown").intValue() - dropCooldown();
        return;
    }
    customer = record.at("customer").intValue();
    forEachById(record.at("resources"), [this](int id, const NQ::NQAmfCpp& count) {
        resources.push_back({id, count.intValue()});
    });
    const Money price(record.at("moneyToPass").intValue(), record.at("moneyToPassType").intValue());
    if (price.getCount() >= 1 && price.getType() >= 1) moneyToPass = price;
    forEachById(record.at("resourcesReward"), [this](int id, const NQ::NQAmfCpp& count) {
        reward = {id, count.intValue()};
    });
}

_FinishedOrdersValType& FinishedOrders::operator[](int slot) {
    if (slot >= 1 && slot <= SlotsCount) return states_[slot];
    reportErrorAt("Classes/Orders/OrdersStructs", 81, "operator[]", "Out of birder!");
    return states_[0];
}
