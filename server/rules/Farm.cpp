/*
 * Changes a farm's record on behalf of the rules: money, goods, experience, objects and counters.
 * Methods that can refuse check first and write afterwards, so a refusal leaves the record as it
 * was. What the client can't work out itself is queued as events, and a single wake time in the
 * notes says when the chores are next needed.
 */
#include "server/rules/Farm.h"

#include "Classes/GameData/Flags.h"
#include "server/rules/DailyStatistics.h"
#include "server/rules/Lessons.h"
#include "server/rules/Refusal.h"
#include "server/rules/Tables.h"

#include <algorithm>

namespace server {

static std::string keyOf(Currency currency) { return keyOf(static_cast<int>(currency)); }

static std::string storageOf(const Value& resource) { return resource.at("storageType").toStr(); }

static Goods firstSeeds(const Tables& tables, int level) {
    Goods seeds;
    for (const auto& [key, resource] : tables["resources"]) {
        // Only crops that open at exactly this level, not those of earlier ones.
        if (resource.at("flags").intValue() & ResourceIsCrop && resource.at("levelMin").intValue() == level)
            seeds[resource.at("id").intValue()] = tables.setting("levelUpSeeds");
    }
    return seeds;
}

Money moneyOf(const Value& entry, const std::string& key) {
    // For the key "price" the amount is read from "price" and the currency from "priceType".
    return {entry.at(key).intValue(), static_cast<Currency>(entry.at(key + "Type").intValue())};
}

void Farm::requireLevelOf(const Value& entry) const {
    require(level() >= entry.at("levelMin").intValue(), "the level is too low");
}

// One gain may lift the farm by several levels, each with its own rewards. Experience is a running
// total that isn't used up, and at the highest level it just goes on growing.
void Farm::gainExp(int amount) {
    increase(record["exp"], amount);
    while (level() < tables_.highestLevel() && exp() >= tables_.expForLevel(level() + 1)) levelUp();
}

void Farm::levelUp() {
    // Comes first, because the seeds and the event below are those of the new level.
    increase(record["level"], 1);
    // 0 would mean that nothing is due, so 1 is the earliest time that can be asked for.
    wakeAt(1); // the chores may have something for the new level
    Value items = Members();
    const auto list = [&items](const char* name, Members data) {
        items[keyOf(items.size() + 1)] = Members{{"name", name}, {"data", std::move(data)}};
    };

    const Money gift = {tables_.setting("levelUpBrilliants"), Currency::Brilliants};
    earn(gift);
    list("changeMoney", {{"money", gift.amount}, {"moneyType", static_cast<int>(gift.currency)}});
    for (const auto& [id, seeds] : firstSeeds(tables_, level())) {
        give({{id, seeds}});
        // The seeds are in the record at once, but the client doesn't count them yet; hasRoomFor
        // allows for the difference.
        increase(notes()["giftsOnTheWay"], seeds);
        list("changeResource", {{"resourceId", id}, {"count", seeds}});
    }
    tellLevelUp(tables_, *this, Members{{"newLevel", level()}, {"bonus", Members{{"items", items}}}});
}

int Farm::money(Currency currency) const { return record.at("money").at(keyOf(currency)).intValue(); }

void Farm::pay(Money price) {
    // A negative price is refused too, since paying it would add money.
    require(price.amount >= 0 && price.amount <= money(price.currency), "not enough money");
    earn({-price.amount, price.currency});
}

void Farm::earn(Money income) { increase(record["money"][keyOf(income.currency)], income.amount); }

void Farm::earnAndTell(Money income) {
    earn(income);
    tell("moneyChange", Members{{"type", static_cast<int>(income.currency)}, {"val", income.amount}});
}

void Farm::take(const Goods& goods) {
    // All goods are checked before the first is taken, so that a shortage of the last one doesn't
    // cost the others.
    for (const auto& [id, amount] : goods) require(amount >= 0 && amount <= stock(id), "not enough goods");
    for (const auto& [id, amount] : goods) increase(record["resources"][keyOf(id)], -amount);
}

void Farm::give(const Goods& goods) {
    for (const auto& [id, amount] : goods) increase(record["resources"][keyOf(id)], amount);
}

// The client puts a level's gifts away only when their window closes, and has that much more room until then.
bool Farm::hasRoomFor(const Goods& goods) const {
    // Summed by storage, since goods that fit one by one may be too many together.
    std::map<std::string, std::int64_t> added;
    for (const auto& [id, amount] : goods) added[storageOf(tables_.resource(id))] += amount;
    return std::ranges::all_of(added, [this](const auto& entry) {
        const auto& [storage, amount] = entry;
        // With room for 50, 45 stored and 10 gifts on the way, 12 more fit, as 57 is within 60.
        // The gifts count in full for either storage.
        return stored(storage) + amount <= capacity(storage) + notes().at("giftsOnTheWay").intValue();
    });
}

int Farm::stored(const std::string& storage) const {
    Value sum = 0;
    for (const auto& [id, amount] : goodsOf(record.at("resources"))) {
        if (storageOf(tables_["resources"].at(keyOf(id))) == storage) increase(sum, amount);
    }
    return sum.intValue();
}

// The first object with the skill decides, and further ones add nothing. Without such an object
// there is no room at all. Any name but "barn" is taken for the silo.
int Farm::capacity(const std::string& storage) const {
    const char* const skill = storage == "barn" ? "storageBarnCapacity" : "storageSiloCapacity";
    for (const Value& object : elementsOf(record.at("objects"))) {
        const Value& room = tables_["artikuls"].at(object.at("artikulId").toStr()).at("skills").at(skill);
        if (!room.isUndef()) return room.intValue();
    }
    return 0;
}

// The result writes through to the farm's record. Don't keep it across removeObject, which
// replaces the list.
FarmObject Farm::object(int id) {
    for (Value& candidate : elementsOf(record["objects"])) {
        if (candidate.at("id").intValue() == id) return {candidate, tables_};
    }
    throw Refusal("no such object");
}

std::vector<FarmObject> Farm::objects() {
    std::vector<FarmObject> all;
    for (Value& object : elementsOf(record["objects"])) all.emplace_back(object, tables_);
    return all;
}

// The list is in the order of the ids.
FarmObject Farm::addObject(int artikulId, int x, int y) {
    const int slots = tables_.artikul(artikulId).at("typeInfo").at("slotsDefault").intValue();
    const auto others = elementsOf(record["objects"]);
    // The last id is the highest because new objects go to the end and removeObject keeps the
    // order. When the last object is removed, its id is given out again.
    const int id = others.empty() ? 1 : others.back().at("id").intValue() + 1;
    FarmObject added(record["objects"].add(Members{{"id", id}, {"artikulId", artikulId}, {"x", x}, {"y", y}}),
                     tables_);
    while (added.slotsCount() < slots) added.addSlot();
    return added;
}

// An id that isn't there is no error; the list keeps its objects.
void Farm::removeObject(int id) {
    Elements others;
    for (Value& object : elementsOf(record["objects"])) {
        if (object.at("id").intValue() != id) others.push_back(std::move(object));
    }
    record["objects"] = others;
}

// Counts by id, while the daily twin is one sum for them all.
void Farm::count(const char* statistic, int id, int amount) {
    increase(record["statistics"][statistic]["value"][keyOf(id)], amount);
    countToday(*this, statistic, amount);
}

void Farm::announce(const std::string& statistic, int value) {
    // Sets the value instead of adding to it, so the caller passes the new total.
    record["statistics"][statistic]["value"]["0"] = value;
    tell("statisticUpdate", Members{{"code", statistic}, {"objectId", 0}, {"value", value}});
}

int Farm::counted(const std::string& statistic, const std::string& subKey) const {
    return record.at("statistics").at(statistic).at("value").at(subKey).intValue();
}

void Farm::tell(const char* code, Value event) {
    event["ec"] = code;
    events.push_back(std::move(event));
}

void Farm::wakeAt(int time) {
    // With 500 noted, 800 changes nothing and 300 replaces it. A chore whose later time was
    // dropped has to ask again when it runs.
    if (dueAt() == 0 || time < dueAt()) notes()["dueAt"] = time;
}

}
