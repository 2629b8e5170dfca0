/*
 * Works out the purse's money from a note that changes only on payment: the amount left then, plus
 * a daily sum for each day since.
 */
#include "server/rules/Purse.h"

#include "server/rules/Calendar.h"
#include "server/rules/Farm.h"
#include "server/rules/Refusal.h"
#include "server/rules/Tables.h"

#include <algorithm>

namespace server {

// {"money", "day"}: what it held on the day when it was last opened.
static constexpr const char* kPurse = "purse";

int moneyInPurse(const Tables& tables, const Farm& farm) {
    const Value& rules = tables["purse"];
    const Value& purse = farm.notes().at(kPurse);
    const Value& money = purse.isSet("money") ? purse.at("money") : rules.at("start");
    const int day =
        purse.isSet("day") ? purse.at("day").intValue() : dayOf(farm.record.at("registerTime").intValue());
    // With 300 left on day 10 and 50 a day, day 13 gives 300 + 3 * 50 = 450. A clock that went
    // back takes nothing away.
    const int daysSince = std::max(0, dayOf(farm.now()) - day);
    return money.intValue() + daysSince * rules.at("perDay").intValue();
}

void payFromPurse(const Tables& tables, Farm& farm, int price) {
    const int money = moneyInPurse(tables, farm);
    require(price <= money, "there is too little in the purse");
    // Today goes in with the rest, so the days just counted aren't added again.
    farm.notes()[kPurse] = Members{{"money", money - price}, {"day", dayOf(farm.now())}};
}

}
