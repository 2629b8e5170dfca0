/*
 * Decides by a cycle of four weeks which goods the shop offers at a time.
 */
#include "server/rules/ShopOffers.h"

#include "Classes/League/RatingWeek.h"
#include "server/rules/Calendar.h"

namespace server {

static bool hasItsWeek(const Value& item, int time) {
    constexpr int weeks = 4;
    // A week that starts 10 whole weeks after time 0 has the number 10 % 4 + 1 = 3.
    return !item.isSet("week") || item.at("week").intValue() == ratingWeekStart(time) / kWeek % weeks + 1;
}

Value withPresentOffers(Value store, int now) {
    for (auto& [name, item] : store)
        if (!hasItsWeek(item, now)) item["isRemoved"] = 1;
    return store;
}

bool isOnOffer(const Value& item, int time) {
    return hasItsWeek(item, time) || hasItsWeek(item, time - kDay);
}

}
