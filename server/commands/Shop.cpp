/*
 * Sells the items of the "store" table and looks after the building time that some of them start
 * with. buyArtikul finds the offer, counts what the player owns before anything is added, and uses
 * that one count for the limit, the price and the building time. completeBuilding and
 * speedUpBuilding then work on the "buildingTime" moment in the object's record.
 */
#include "Classes/GameData/ProductionRules.h"
#include "Classes/Shop/WeeklyOffers.h"
#include "server/commands/Handlers.h"
#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

static const Value& offerOf(const Tables& tables, int artikulId) {
    for (const auto& [id, offer] : tables["store"]) {
        // Removed offers are passed over, so an item that stands in the table a second time can
        // still be found.
        if (offer.at("artikulId").intValue() == artikulId && offer.at("isRemoved").intValue() <= 0)
            return offer;
    }
    throw Refusal("not for sale");
}

// Also on the day after its week: the shop may have been open since then.
static bool hasItsWeek(const Value& offer, int time) {
    const int week = offer.at("week").intValue();
    // Asking again for the moment a day earlier lengthens the week at its end, not at its start.
    return isWeekOf(week, time) || isWeekOf(week, time - kDay);
}

static int animalOf(const FarmObject& object) {
    const auto animals = elementsOf(object.typeInfo("animals"));
    // The first animal listed is taken as the one that lives there; 0 stands for none.
    return animals.empty() ? 0 : animals.front().intValue();
}

// On the farm, upgraded or not, and put away. An animal is a slot of its yard.
static int countOwned(Farm& farm, int artikulId) {
    int count = farm.record.at("artikulStorage").at(keyOf(artikulId)).intValue();
    for (const FarmObject& object : farm.objects()) {
        // An upgraded object still counts as the item it was first bought as. Otherwise each
        // upgrade would make room for one more under the limit.
        if (object.record.at("artikulId").intValue() == artikulId ||
            object.artikul.at("upgrade").at("rootArtikulId").intValue() == artikulId)
            ++count;
        if (animalOf(object) == artikulId) count += object.slotsCount();
    }
    return count;
}

static bool isBelowLimit(const Value& offer, int level, int owned) {
    const Goods limits = goodsOf(offer.at("countByLevel"));
    // The limit is that of the highest listed level that the player has reached. With 1 from level
    // 5 and 3 from level 10, he may own one at level 7, three at level 10, and none below level 5.
    // An empty list sets no limit.
    const auto later = limits.upper_bound(level);
    return limits.empty() || (later != limits.begin() && owned < std::prev(later)->second);
}

static Money priceOf(const Value& offer, int owned) {
    const Value& rule = offer.at("price");
    const std::string choice = rule.at("choice").toStr();
    if (choice != "byCount") {
        Money price = moneyOf(rule, "price");
        // At a price of 100 and a multiplier of 50, the third one costs 100 + 50 * 2 = 200. The
        // multiplier is widened first, so that the product can't overflow an int.
        if (choice == "byCountLinear") price.amount += std::int64_t{rule.at("multiplier").intValue()} * owned;
        return price;
    }
    // Each holds below its count, and the last one from there on as well.
    std::map<int, Money> steps;
    // Of two steps with the same count the first is kept, as emplace doesn't overwrite.
    for (const Value& step : elementsOf(rule.at("list")))
        steps.emplace(step.at("count").intValue(), moneyOf(step, "price"));
    require(!steps.empty(), "it has no price");
    // Finds the first step whose count is above what is owned. With steps at 2 and 5, owning 0 or
    // 1 gives the first price, and owning 2 or more the second.
    const auto step = steps.upper_bound(owned);
    return step == steps.end() ? steps.rbegin()->second : step->second;
}

static int buildingTimeOf(const Value& artikul, int owned) {
    const auto extra = elementsOf(artikul.at("buildingTimeExtra"));
    // The list begins with the second purchase: with one owned, its first entry holds. A zero, or
    // a count past the end, falls back to the common time.
    const int own = owned >= 1 && owned <= std::ssize(extra) ? extra[owned - 1].intValue() : 0;
    return own != 0 ? own : artikul.at("buildingTime").intValue();
}

static void addAnimal(Command& command, int artikulId) {
    FarmObject yard = command.farm.object(command.request.at("params").at("container").intValue());
    require(animalOf(yard) == artikulId, "it doesn't live there");
    yard.addSlot();
}

static void addBoughtObject(Command& command, int artikulId, int owned) {
    FarmObject object = placeNewObject(command, artikulId);
    // The client names the id that it gave the new object. If the two differed, its later commands
    // would reach another object.
    require(object.record.at("id").intValue() == command.number("objectId"), "not the next id");
    if (object.is("manufacture") || object.is("fabric"))
        object.record["buildingTime"] = command.time + buildingTimeOf(object.artikul, owned);
}

void buyArtikul(Command& command) {
    Farm& farm = command.farm;
    const int artikulId = command.number("artikulId");
    const Value& offer = offerOf(command.tables, artikulId);
    const int owned = countOwned(farm, artikulId);
    farm.requireLevelOf(offer);
    require(offer.at("isLocked").intValue() <= 0 || farm.record.at("artikulUnlocked").isSet(keyOf(artikulId)),
            "it is locked");
    require(hasItsWeek(offer, command.time), "not its week");
    require(isBelowLimit(offer, farm.level(), owned), "he has as many as he may");

    farm.pay(priceOf(offer, owned));
    const std::string kind = command.tables.artikul(artikulId).at("typeInfo").at("choice").toStr();
    kind == "animal" ? addAnimal(command, artikulId) : addBoughtObject(command, artikulId, owned);
    farm.count("BUY_ARTIKUL", 0);
    increase(farm.record["statistics"]["BUY_ARTIKUL_TYPE"]["value"][kind], 1);
}

void completeBuilding(Command& command) {
    const FarmObject building = command.farm.object(command.number("objectId"));
    require(command.hasCome(building.record.at("buildingTime").intValue()), "not yet built");
    building.record["buildingTime"] = 0;
}

void speedUpBuilding(Command& command) {
    const FarmObject building = command.farm.object(command.number("objectId"));
    const int left = building.record.at("buildingTime").intValue() - command.time;
    require(left > 0, "nothing is being built");

    command.farm.pay({startedHours(left) * command.tables.setting("buildFinishPriceByTime"),
                      static_cast<Currency>(command.tables.setting("buildFinishPriceType"))});
    // The moment becomes now and not zero; zero is written by completeBuilding.
    building.record["buildingTime"] = command.time;
}

}
