/*
 * Measures what a sound command does to a farm and holds every damaged form of it to that measure.
 * Each attempt starts from the same record and the same luck inside one transaction, which is
 * never committed, so the world stays untouched. Farms are compared as numbers: how much they own
 * of each thing, and how many nonsensical values they contain.
 */
#include "tests/server/DamagedCommands.h"

#include "Classes/GameData/ById.h"
#include "server/commands/Command.h"
#include "tests/support/Damage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <map>
#include <optional>
#include <vector>

using namespace server;

using Wealth = std::map<std::string, int>;

static Wealth wealthOf(const Farm& farm) {
    Wealth wealth{{"exp", farm.exp()}};
    for (const std::string kind : {"money", "resources", "artikulStorage", "collectionItems"}) {
        for (const auto& [id, count] : goodsOf(farm.record.at(kind))) wealth[kind + " " + keyOf(id)] = count;
    }
    return wealth;
}

static bool isNonsense(int number) { return number < 0 || number == INT_MAX; }

// Numbers and ids that only a damage can have brought, and texts as long as its own.
static int countNonsense(const Value& value) {
    // Text counts only by its length, so a number written as text is not judged here.
    if (value.type() == Value::StringType) return value.strLen() > 1000;
    if (!value.isArray()) return isNonsense(value.intValue());
    int count = 0;
    for (const Value& element : elementsOf(value)) count += countNonsense(element);
    for (const auto& [key, member] : value)
        count += isNonsense(readId(key).value_or(0)) + countNonsense(member);
    return count;
}

void tryDamaged(World& world, int uid, const std::string& command, const Members& keys,
                std::set<std::string>& tried) {
    // Worked on as a copy: if the sound command is refused, `tried` stays as it was and these
    // damages get another chance later.
    std::set<std::string> known = tried;
    const std::vector<Damage> damages = damagesOf(keys, command, known);
    if (damages.empty()) return;

    Transaction transaction(world);
    const Chance dice = transaction.chance;
    Farm before = transaction.farm(uid);
    // Left in, this note could make a farm on which nothing happened differ from the one before.
    const auto forgetTimeOfAction = [](Farm& farm) { farm.notes().unset("lastActionAt"); };
    forgetTimeOfAction(before);
    // Nothing when it is refused.
    const auto outcomeOf = [&](Value request) -> std::optional<Farm> {
        request["rc"] = command;
        transaction.farm(uid).record = before.record;
        const Value status = perform(transaction, uid, request).at("data").at("status");
        std::optional<Farm> after;
        if (status.isUndef() || status.intValue() != 0)
            forgetTimeOfAction(after.emplace(transaction.farm(uid)));
        transaction.forgetFarms();
        // With the dice put back, a damaged command cannot win more than the sound one by luck
        // alone.
        transaction.chance = dice;
        return after;
    };
    const std::optional<Farm> sound = outcomeOf(keys);
    // Of "objects" each is refused by itself, which only shows in that nothing happens.
    if (!sound || (keys.find("objects") && sound->record.serializeAmf() == before.record.serializeAmf()))
        return;
    tried = known;

    Wealth most = wealthOf(before);
    // The higher of before and after: if the sound command spends 60 of 100 coins, a damaged one
    // that spends nothing may still keep 100.
    for (const auto& [what, count] : wealthOf(*sound)) most[what] = std::max(most[what], count);
    const int mostNonsense = std::max(countNonsense(before.record), countNonsense(sound->record));
    for (const Damage& damage : damages) {
        const std::optional<Farm> after = outcomeOf(damage.doneTo(keys));
        if (!after) continue;
        for (const auto& [what, count] : wealthOf(*after))
            EXPECT_LE(count, most[what]) << damage.name << " brings " << what;
        EXPECT_LE(countNonsense(after->record), mostNonsense) << damage.name << " is kept";
    }
}
