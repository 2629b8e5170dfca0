/*
 * Reads the guest and his nested order; the price keeps its default currency, gold.
 */
#include "Classes/UserController/GuestOrderData.h"

GuestOrderData::GuestOrderData(int slot, const NQ::NQAmfCpp& record)
    : slotId(slot), guestId(record.at("guestId").intValue()) {
    const NQ::NQAmfCpp& order = record.at("order");
    resourceId = order.at("resourceId").intValue();
    count = order.at("count").intValue();
    price.setCount(order.at("price").intValue());
}
