/*
 * Reads the courier's order with its offers, and finds an offer by its slot.
 */
#include "Classes/UserController/CourierData.h"

#include <algorithm>

using NQ::NQAmfCpp;

OfferData::OfferData(const NQAmfCpp& record)
    : userId(record.at("userId").toStr()),
      slotId(record.at(record.isSet("slotId") ? "slotId" : "count").intValue()),
      resourceId(record.at("resourceId").intValue()), count(record.at("count").intValue()),
      price(record.at("price").intValue()) {}

CourierOrderData::CourierOrderData(const NQAmfCpp& record) : resourceId(record.at("resourceId").intValue()) {
    // The offers come as elements or as named members.
    const NQAmfCpp& offers = record.at("results");
    // Named members are walked by key, plain elements by index. An empty list gives no offers
    // either way.
    if (offers.assocSize() > 0) {
        for (const auto& [key, offer] : offers) results.emplace_back(offer);
    } else {
        for (int i = 0; i < offers.size(); ++i) results.emplace_back(offers[i]);
    }
}

const OfferData* CourierData::findOffer(int slotId) const {
    // Null also without an order. The pointer leads into order->results, so it must not outlive a
    // change of the order.
    if (!order) return nullptr;
    const auto found = std::ranges::find(order->results, slotId, &OfferData::slotId);
    return found == order->results.end() ? nullptr : &*found;
}
