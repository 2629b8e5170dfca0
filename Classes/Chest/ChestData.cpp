/*
 * Reads a chest from its record. The resource and the money are each taken only when both of their
 * fields are set; otherwise the member keeps its default.
 */
#include "Classes/Chest/ChestData.h"

ChestData::ChestData(const NQ::NQAmfCpp& record) : aliveTill(record.at("aliveTill").intValue()) {
    const NQ::NQAmfCpp& drop = record.at("drop");
    if (drop.isSet("resourceId") && drop.isSet("count")) {
        resource = {drop.at("resourceId").intValue(), drop.at("count").intValue()};
    }
    if (drop.isSet("money") && drop.isSet("moneyType")) {
        money = Money(drop, "money");
    }
}
