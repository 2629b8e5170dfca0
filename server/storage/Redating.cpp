/*
 * Moves stored times back by the lead that the farms' clock had gained. One formula serves for all
 * of them: in C++ for the farms' records, which are walked through member by member, and in SQL
 * for the tables. The farms change only in memory, so the caller has to commit the Transaction.
 */
#include "server/storage/Redating.h"

#include "server/rules/Calendar.h"
#include "server/rules/GlobalEvents.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <string_view>

namespace server {

// Their numbers are amounts or chance, however large.
static constexpr std::string_view kWithoutDates[] = {"achievementRating",
                                                     "achievements",
                                                     "artikulStorage",
                                                     "cheatMoney",
                                                     "collectionItems",
                                                     "exp",
                                                     "money",
                                                     "resources",
                                                     "rseed",
                                                     "seed",
                                                     "statistics",
                                                     "value"};
// These count days, not seconds, and are converted to seconds and back.
static constexpr std::string_view kDays[] = {"day", "dailyBonusOfferedOn"};

// For example, -2'000'000'000 becomes 2'294'967'296. A time that has been unwrapped stays as it
// is.
std::int64_t Redating::unwrapped(std::int64_t time) {
    constexpr std::int64_t latestWrapped = -1'000'000; // larger numbers are no dates
    return time < latestWrapped ? time + (std::int64_t{1} << 32) : time;
}

Redating::Redating(std::int64_t before, std::int64_t now) : lead_(before - now), recent_(now - 30 * kDay) {}

// In days, with before = 1000 and now = 916, the lead is 84 and recent_ 886: 1001 becomes 917, 500
// stays, and 900, which lies between, becomes 886. The order of times is kept, and 0 stays 0.
int Redating::operator()(std::int64_t time) const {
    time = unwrapped(time);
    return static_cast<int>(std::max(std::min(time, recent_), time - lead_));
}

void Redating::apply(Value& value) const {
    if (value.type() == Value::IntegerType || value.type() == Value::DoubleType) {
        const std::int64_t number = value.longValue();
        // Counts and other small numbers lie before recent_ and come out the same, so they aren't
        // assigned and keep their type.
        if (const int date = (*this)(number); date != number) value = date;
    } else if (value.isArray()) {
        for (Value& element : elementsOf(value)) apply(element);
        for (auto& [key, member] : value) {
            if (std::ranges::count(kDays, key) != 0)
                member = dayOf((*this)(std::int64_t{member.intValue()} * kDay));
            else if (std::ranges::count(kWithoutDates, key) == 0)
                apply(member);
        }
    }
}

void Redating::apply(Transaction& transaction) const {
    Database& database = transaction.database;
    for (const Database::Row& row : database.run("SELECT uid FROM farms")) {
        Farm& farm = transaction.farm(row.number(0));
        apply(farm.record);
        // An event's id is the number of its week, too small for the walk above to take for a
        // date. With a lead of 24 weeks, a current event 3000 becomes 2976.
        if (const int event = joinedEventOf(farm); event != kNoEvent)
            farm.record["guestEvent"]["id"] = (*this)(std::int64_t{event} * kWeek) / kWeek;
    }
    for (const char* const update :
         {"UPDATE advertisers SET until = max(min(until, ?), until - ?)",
          "UPDATE portal_users SET locked_until = max(min(locked_until, ?), locked_until - ?)",
          "UPDATE scores SET start = max(min(start, ?), start - ?)"})
        database.run(update, {recent_, lead_});
    // Older events can fall on the same week, where the key of event and uid allows one row;
    // without OR REPLACE the update would fail.
    database.run("UPDATE OR REPLACE event_scores SET event = max(min(event, ?), event - ?)",
                 {recent_ / kWeek, lead_ / kWeek});
}

}
