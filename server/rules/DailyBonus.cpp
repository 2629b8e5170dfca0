/*
 * Keeps one bonus a day on offer and remembers how far the farm has come in its row. A login or
 * the midnight chore draws an offer into the record, and granting pays it out, notes its day and
 * place and sets the time for the next. That time is set only when no offer is open, so the chore
 * doesn't replace a bonus that still waits to be taken.
 */
#include "server/rules/DailyBonus.h"

#include "Classes/DailyBonus/DaysInRow.h"
#include "server/rules/Bonuses.h"
#include "server/rules/Calendar.h"
#include "server/rules/Luck.h"
#include "server/rules/Refusal.h"
#include "server/storage/Transaction.h"

#include <algorithm>

namespace server {

// What that day of the calendar is in the farm's row.
static int placeInRow(const Farm& farm, int day) {
    const Value& taken = farm.notes().at("dailyBonusTaken");
    // Only a bonus taken the day before continues the row. With five days in a row, place 3 leads
    // to 4, and 5 leads back to 1, as 5 % 5 + 1.
    return taken.at("day").intValue() == day - 1 ? taken.at("place").intValue() % kDaysInRow + 1 : 1;
}

static Value drawEntry(Transaction& transaction, const Farm& farm) {
    Value bonus = drawPrize(transaction, farm, transaction.tables["luck"].at("dailyBonus").at("prizes"));
    bonus["choice"] = bonus.isSet("resourceId") ? "changeResource" : "changeMoney";
    return Members{{"bonus", bonus}};
}

static void makeOffer(Transaction& transaction, Farm& farm) {
    const int today = dayOf(transaction.now);
    const int place = placeInRow(farm, today);
    Value given = Members{{"1", drawEntry(transaction, farm)}};
    // The last place gives brilliants on top of the drawn prize: grantDailyBonus pays every entry
    // of bonusData. The lost entries are not paid.
    if (place == kDaysInRow) {
        given["0"]["bonus"] = Members{{"choice", "changeMoney"},
                                      {"money", transaction.tables.setting("dailyBonus5dayBrill")},
                                      {"moneyType", static_cast<int>(Currency::Brilliants)}};
    }
    const Value lost = Members{{"1", drawEntry(transaction, farm)}, {"2", drawEntry(transaction, farm)}};
    farm.record["dailyBonus"] = Members{{"count", place}, {"bonusData", given}, {"bonusDataLost", lost}};
    farm.notes()["dailyBonusOfferedOn"] = today;
}

static void awaitNextDay(Farm& farm, int day) {
    farm.notes()["dailyBonusAt"] = (day + 1) * kDay;
    farm.wakeAt((day + 1) * kDay);
}

void prepareDailyBonus(Transaction& transaction, Farm& farm) {
    const int today = dayOf(transaction.now);
    const int lastDone = std::max(dayOf(farm.record.at("registerTime").intValue()),
                                  farm.notes().at("dailyBonusTaken").at("day").intValue());
    farm.notes().unset("dailyBonusAt");
    if (today > lastDone) {
        // Another login on the same day keeps the offer, or the player could draw until he likes
        // it.
        if (farm.notes().at("dailyBonusOfferedOn").intValue() != today) makeOffer(transaction, farm);
        return;
    }
    // Without bonusData a grant is refused. The count is already tomorrow's place.
    farm.record["dailyBonus"] = Members{{"count", placeInRow(farm, today + 1)}};
    awaitNextDay(farm, today);
}

void bringDailyBonus(Transaction& transaction, Farm& farm) {
    const int due = farm.notes().at("dailyBonusAt").intValue();
    if (due == 0) return;
    if (transaction.now < due) return farm.wakeAt(due);
    farm.notes().unset("dailyBonusAt");
    makeOffer(transaction, farm);
    farm.tell("dailyBonus", farm.record.at("dailyBonus"));
}

void grantDailyBonus(Farm& farm) {
    // A copy, since the record's entry is replaced before the count is read for the last time.
    const Value offer = farm.record.at("dailyBonus");
    require(offer.isSet("bonusData"), "no daily bonus is on offer");
    for (const auto& [key, entry] : offer.at("bonusData")) grantBonus(farm, entry.at("bonus"));
    farm.record["dailyBonus"] = Members{{"count", offer.at("count")}};
    // The day of the offer counts, not the day of taking. An offer of day 100 taken on day 101
    // makes the next one due at once, and the row goes on.
    const int day = farm.notes().at("dailyBonusOfferedOn").intValue();
    farm.notes()["dailyBonusTaken"] = Members{{"day", day}, {"place", offer.at("count")}};
    increase(farm.notes()["dailyBonusesTaken"], 1);
    awaitNextDay(farm, day);
}

}
