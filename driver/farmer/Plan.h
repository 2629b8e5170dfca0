#pragma once

#include "driver/farmer/Survey.h"

#include <optional>

struct UserOrderSlot;

namespace driver::farmer {

Goods goodsOf(const UserOrderSlot& order);

// Until the farm has made those of them that are missing, with all that goes into them, roughly. Nothing when
// it can't make them.
std::optional<int> secondsToMake(const Goods& goods);

// What the farm has to make as things stand: seed, a meal for each animal, and the goods of the guests, of
// the train and of orders, with all that goes into them.
class Plan {
public:
    // Whether the plan is made for the orders that are soonest filled, or for all.
    enum class Orders { Next, All };

    explicit Plan(Orders orders = Orders::Next);

    // Neither in stock nor under way.
    int lackOf(int resourceId) const;
    // In stock, and left over once all that is under way has come in.
    int surplusOf(int resourceId) const;
    // In stock, and left over already.
    int spareOf(int resourceId) const;

private:
    void provide(int resourceId, int count);
    void reserve(int resourceId, int count) { reserved_[resourceId] += count; }

    Goods underWay_ = goodsUnderWay();
    Goods wanted_;
    Goods reserved_; // for orders that come later
};

}
