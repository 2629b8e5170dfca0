/*
 * Walks a message recursively and clamps each number whose key has a range in a table, which is
 * built once, on first use. The walk carries the key under which a value was found, since the
 * value itself doesn't tell what it counts. Members with ids for names, and the elements of lists,
 * go by the key of their container. Slots with far ids are removed before the walk goes on into
 * the rest.
 */
#include "Classes/Network/MessageLimits.h"

#include "Classes/GameData/ById.h"

#include <climits>
#include <initializer_list>
#include <map>
#include <string>

using NQ::NQAmfCpp;

namespace {

struct Limits {
    int least;
    int most;
};

}

static constexpr int kSecondsAMonth = 30 * 24 * 3600;

// Leaves 90 days, 7,776,000 seconds, below INT_MAX, so a time at the limit can still have that
// much added without overflow.
static constexpr Limits kTime{-1, INT_MAX - 3 * kSecondsAMonth};
static constexpr Limits kTotal{-1'000'000'000, 1'000'000'000};
static constexpr Limits kAmount{-10'000'000, 10'000'000};
static constexpr Limits kCount{0, 1'000'000};
static constexpr Limits kFew{-1'000, 1'000};

// "key.*" stands for the members of that key which are named by ids.
static std::map<std::string, Limits> makeLimitsByKey() {
    std::map<std::string, Limits> table;
    // emplace() keeps an entry that exists: a key listed in two groups would have the limits of
    // the first.
    const auto add = [&table](Limits limits, std::initializer_list<const char*> keys) {
        for (const char* key : keys) table.emplace(key, limits);
    };
    add(kTime, {"tm",
                "serverTime",
                "registerTime",
                "login_time",
                "lastAccessTime",
                "hTime",
                "buildingTime",
                "buildTime",
                "start",
                "started",
                "startTime",
                "till",
                "aliveTill",
                "expires",
                "cooldown",
                "timeout",
                "updateTime",
                "employTimeout",
                "relaxTimeout",
                "arriving",
                "leaving",
                "advTime",
                "advCooldown",
                "freeTryCD",
                "regenTime",
                "dtime",
                "nextNotify",
                "userCooldowns.*",
                "fabricUsersCooldown.*"});
    add(kTotal, {"money.*", "exp", "value", "value.*", "score", "rating", "achievementRating",
                 "productionTime", "id", "objectId", "slotId", "tutorialStep"});
    add(kAmount,
        {"money", "val", "price", "moneyToPass", "produced", "growEffectLeft", "rainGrowEffectLeft"});
    add(kCount,
        {"count", "resourceCount", "resourceAmount", "resources.*", "resourcesReward.*", "artikulStorage.*",
         "collectionItems.*", "barn", "silo", "achievementPoints", "place", "seed", "rseed"});
    add(kFew, {"level", "newLevel", "x", "y", "marketSlots", "achievements.*", "harvestRatingEggs", "league",
               "attempts", "rewardCnt", "paidTry", "superGameStar"});
    return table;
}

// Windows make tags and z-orders of these ids.
static void dropFarSlots(NQAmfCpp& slots) {
    // An id is a name and can't be clamped like a value, as two far slots would then claim the
    // same one. Slot 1000 stays, 1001 goes.
    for (const int id : readIds(slots)) {
        if (id > kFew.most) slots.unset(std::to_string(id));
    }
}

static void limit(NQAmfCpp& value, const std::string& key) {
    if (value.isArray()) {
        if (key == "orders" || key == "boxes") dropFarSlots(value);
        // A member "3" of "money" is looked up as "money.*", but a "price" inside it as plain
        // "price", however deep it lies.
        for (NQAmfCpp& element : value.val().array->elements) limit(element, key + ".*");
        for (auto& [name, member] : value) limit(member, readId(name) ? key + ".*" : name);
        return;
    }
    static const std::map<std::string, Limits> limitsByKey = makeLimitsByKey();
    const auto found = limitsByKey.find(key);
    if (found == limitsByKey.end()) return;
    // Unlike intValue(), it doesn't report a text that is no number.
    const double number = value.doubleValue();
    const auto [least, most] = found->second;
    // Written as a negation so that NaN, which fails both comparisons, is caught as well and
    // becomes the least. A "level" of 5000 becomes 1000. A value within its limits isn't assigned,
    // and so keeps its type.
    if (!(number >= least && number <= most)) value = number > most ? most : least;
}

void limitNumbers(NQAmfCpp& message) { limit(message, ""); }
