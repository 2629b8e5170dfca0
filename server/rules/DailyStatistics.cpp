/*
 * Keeps a second counter beside some statistics, which goes back to zero at midnight. The end of
 * the day is noted with the first count, and whichever comes first after it, another count or the
 * chore, resets them all.
 */
#include "server/rules/DailyStatistics.h"

#include "server/rules/Calendar.h"
#include "server/rules/Farm.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace server {

static constexpr std::string_view kCountedDaily[] = {"ORDER_DONE", "MARKET_SELL_INCOME", "PLAYER_VISITS"};

static std::string dailyTwinOf(std::string_view statistic) { return std::string(statistic) + "_DAILY"; }

static void forgetPastDay(Farm& farm) {
    const int end = farm.notes().at("dayEndsAt").intValue();
    if (end == 0) return;
    if (farm.now() < end) return farm.wakeAt(end);
    farm.notes().unset("dayEndsAt");
    for (const std::string_view statistic : kCountedDaily) farm.announce(dailyTwinOf(statistic), 0);
}

void countToday(Farm& farm, const char* statistic, int amount) {
    if (std::ranges::count(kCountedDaily, statistic) == 0) return;
    // Must come before the new end is noted, or yesterday's sum would be carried on.
    forgetPastDay(farm);
    const int midnight = midnightAfter(farm.now());
    farm.notes()["dayEndsAt"] = midnight;
    farm.wakeAt(midnight);

    // announce keeps its value under "0".
    Value sum = farm.counted(dailyTwinOf(statistic), "0");
    increase(sum, amount);
    farm.announce(dailyTwinOf(statistic), sum.intValue());
}

void endDay(Transaction&, Farm& farm) { forgetPastDay(farm); }

}
