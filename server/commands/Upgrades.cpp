/*
 * Raises an object to the next item of its upgrade chain and hands out the rewards of
 * achievements. The two meet in the achievement points: each reward taken is worth one, and an
 * upgrade may need a number of them or else money for those that are missing. Goods, points and
 * production time are settled before the object changes its item.
 */
#include "Classes/GameData/ProductionRules.h"
#include "server/commands/Handlers.h"

#include <algorithm>

namespace server {

static Goods costsOf(const Value& upgrade) {
    Goods goods;
    for (const Value& cost : elementsOf(upgrade.at("resources")))
        goods[cost.at("resourceId").intValue()] = cost.at("count").intValue();
    return goods;
}

static int neededSkill(const Value& upgrade, const char* skillId) {
    int value = 0;
    for (const Value& skill : elementsOf(upgrade.at("skills"))) {
        if (skill.at("skillId").toStr() == skillId) value = skill.at("value").intValue();
    }
    // An upgrade that doesn't list the skill needs 0 of it, which keeps nobody back.
    return value;
}

static bool isHouse(const FarmObject& object) { return object.typeInfo("use").toStr() == "house"; }

static int houseLevel(Farm& farm) {
    const std::vector<FarmObject> objects = farm.objects();
    const auto house = std::ranges::find_if(objects, isHouse);
    // The first house found speaks for the farm. Without one the level is 0, so an upgrade that
    // needs a higher one is refused.
    return house == objects.end() ? 0 : house->artikul.at("upgrade").at("level").intValue();
}

// A point for each reward that was taken.
static int achievementPoints(const Farm& farm) {
    int points = 0;
    // The record holds the number of rewards taken for each achievement; 2 of one and 3 of another
    // make 5 points.
    for (const auto& [id, taken] : goodsOf(farm.record.at("achievements"))) points += taken;
    return points;
}

static void payMissingPoints(Command& command, const Value& upgrade) {
    // With 10 points needed and 7 earned, three times the price is due. The payment adds no
    // points, so a later upgrade starts from the same 7.
    const int missing = neededSkill(upgrade, "achievementPoints") - achievementPoints(command.farm);
    if (missing <= 0) return;
    const Money price = moneyOf(command.tables["skills"].at("achievementPoints"), "ignorePrice");
    command.farm.pay({price.amount * missing, price.currency});
}

static void payMissingHours(Command& command, const FarmObject& factory, const Value& upgrade) {
    const int needed = upgrade.at("productionTime").intValue();
    const int missing = needed - factory.record.at("productionTime").intValue();
    if (missing <= 0) return;
    const Money price = moneyOf(command.tables["settings"], "prodUpgradeSpeedUpPrice");
    command.farm.pay({price.amount * startedHours(missing), price.currency});
    // Unlike points, the bought time stays: the record now shows just what this upgrade needed.
    factory.record["productionTime"] = needed;
}

// A building's level, a storage's capacity and a factory's speed are those of its item.
void upgradeObject(Command& command) {
    const FarmObject object = command.farm.object(command.number("objectId"));
    const Value& upgrade = object.artikul.at("upgrade");
    const int nextId = upgrade.at("artikulId").intValue();
    require(nextId != 0, "at its last level");
    require(command.hasCome(object.record.at("buildingTime").intValue()), "not yet built");
    require(houseLevel(command.farm) >= neededSkill(upgrade, "houseLevel"), "the house is too small");

    command.farm.take(costsOf(upgrade));
    payMissingPoints(command, upgrade);
    payMissingHours(command, object, upgrade);
    // Only the item's id changes. The object keeps its own id, its place and the rest of its
    // record.
    object.record["artikulId"] = nextId;
}

static const Value& achievementWithId(const Tables& tables, int id) {
    for (const auto& [name, achievement] : tables["achievements"])
        if (achievement.at("id").intValue() == id) return achievement;
    throw Refusal("no such achievement");
}

void getAchievementReward(Command& command) {
    Farm& farm = command.farm;
    const int id = command.number("achievementId");
    const Value& achievement = achievementWithId(command.tables, id);
    const Value& condition = achievement.at("condition");
    const Value& subKey = condition.at("paramList")[0];
    // A condition without a parameter is counted under "0", to match the handlers that call count
    // with 0.
    const int counter = farm.counted(condition.at("choice").toStr(), subKey.isUndef() ? "0" : subKey.toStr());
    const auto levels = elementsOf(achievement.at("levels"));
    // Relies on levels in rising order. With values of 10, 50 and 100 and a counter of 60, the
    // third is the first unreached one, so two rewards are within reach; if one was taken, one is
    // waiting.
    const auto unreached = std::ranges::find_if(
        levels, [counter](const Value& level) { return counter < level.at("value").intValue(); });
    const int taken = farm.record.at("achievements").at(keyOf(id)).intValue();
    require(taken < unreached - levels.begin(), "no reward is waiting");

    // Has to be written before the next line, where achievementPoints adds up this same record.
    farm.record["achievements"][keyOf(id)] = taken + 1;
    farm.record["skills"]["achievementPoints"] = achievementPoints(farm);
    // As the client has it: by the level that he works on now.
    if (unreached != levels.end())
        increase(farm.record["achievementRating"], unreached->at("reward").at("exp").intValue());
    // The number taken before this reward is also the index of its level: the first reward is
    // levels[0]. The check above keeps the index within the list.
    const Value& reward = levels[taken].at("reward");
    if (const Money money = moneyOf(reward, "money"); money.amount > 0) farm.earn(money);
    farm.gainExp(reward.at("exp").intValue());
}

}
