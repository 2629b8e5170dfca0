#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <optional>
#include <string>
#include <vector>

// Another player's offer of a resource.
struct OfferData {
    std::string userId;
    int slotId = 0; // by which it is bought; the count stands in for one that the record lacks
    int resourceId = 0;
    int count = 0;
    int price = 0;

    explicit OfferData(const NQ::NQAmfCpp& record);
};

// The resource that the courier was sent for, and the offers that he found.
struct CourierOrderData {
    int resourceId = 0;
    std::vector<OfferData> results;

    explicit CourierOrderData(const NQ::NQAmfCpp& record);
};

struct CourierData {
    int employTimeout = 0; // server time at which his hire ends
    int relaxTimeout = 0;  // and his rest
    std::optional<CourierOrderData> order;
    std::optional<OfferData> bought;

    const OfferData* findOffer(int slotId) const; // the first; null for none
};
