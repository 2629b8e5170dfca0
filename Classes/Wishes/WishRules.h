#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <cmath>

// The server goes by the same.

// The least that a wish may offer for so many. With a part of a coin, "sellMinPrice" leaves a choice for
// cheap goods too.
inline int leastWishPrice(const NQ::NQAmfCpp& resource, int count) {
    return static_cast<int>(std::ceil(count * resource.at("sellMinPrice").doubleValue()));
}
