/*
 * Handles three gifts of chance: the chest, the daily bonus and rain on a bed. The chest and the
 * rain are read from the farm's record, which is changed so that what was used up can't be used
 * again. Rain brings a crop's ready time forward, within limits kept both for the crop and for the
 * rain.
 */
#include "Classes/GameData/ProductionRules.h"
#include "server/commands/Handlers.h"
#include "server/rules/DailyBonus.h"

#include <algorithm>

namespace server {

// Whether the player can have acted before that moment: after a broken connection he sends again what he did.
static bool wasInTime(const Command& command, int moment) {
    return command.time <= moment + command.tables.setting("unconfirmedMessageRestartTime");
}

void openChest(Command& command) {
    Farm& farm = command.farm;
    const Value& settings = command.tables["chestSettings"];
    require(wasInTime(command, farm.record.at("chest").at("aliveTill").intValue()), "there is no chest");
    const int key = settings.at("keyResourceId").intValue();
    // A key in stock is used first; the open price is paid just when there is none.
    farm.stock(key) > 0 ? farm.take({{key, 1}}) : farm.pay(moneyOf(settings, "openPrice"));

    farm.notes()["hasOpenedChest"] = 1;
    farm.record["chest"]["aliveTill"] = 0;
    const Value drop = farm.record.at("chest").at("drop");
    if (drop.isSet("resourceId"))
        farm.give({{drop.at("resourceId").intValue(), drop.at("count").intValue()}});
    if (drop.isSet("money")) farm.earn(moneyOf(drop, "money"));
}

void takeDailyBonus(Command& command) { grantDailyBonus(command.farm); }

void rainWaterBed(Command& command) {
    const FarmObject bed = command.farm.object(command.number("objectId"));
    require(bed.is("bed") && bed.product(1).recipeId != 0, "nothing grows there");
    Value& rain = command.farm.record["environment"]["rain"];
    const int rainLeft = rain.at("growEffectLeft").intValue();
    // This may come long after the rain: beds tell of it when it ends, and the machine may sleep before.
    require(rainLeft > 0, "there is no rain");
    const int seconds =
        std::min(command.count("time"), rain.at("till").intValue() - rain.at("start").intValue());

    const Value& weather = command.tables["environmentSettings"];
    const auto percentASecond = static_cast<float>(weather.at("rainEffectPerSecond").doubleValue());
    const auto mostPercent = static_cast<float>(weather.at("rainMaxEffect").doubleValue());
    const int harvestTime = command.tables.recipe(bed.product(1).recipeId).at("harvestTime").intValue();
    // With a harvest time of 3600 and 0.5 percent a second, one second of rain is worth 18 seconds
    // of growth.
    const RainGrowth growth{static_cast<float>(harvestTime) * percentASecond / 100};
    require(growth.perSecond > 0, "rain does nothing for it");

    Value& crop = bed.record["production"]["1"];
    // The first rain on a crop sets its allowance: 50 percent at most and 0.5 a second make the
    // growth of 100 seconds. Later calls go on with what is left.
    const int allowance = crop.isSet("rainGrowEffectLeft")
                              ? crop.at("rainGrowEffectLeft").intValue()
                              : growth.of(static_cast<int>(mostPercent / percentASecond));
    // Seconds beyond the crop's allowance don't count, neither for the crop nor against the rain.
    const int counted = std::min(seconds, growth.secondsFor(allowance));
    increase(crop["hTime"], -growth.of(counted));
    crop["rainGrowEffectLeft"] = std::max(0, allowance - growth.of(counted));
    rain["growEffectLeft"] = std::max(0, rainLeft - counted);
}

}
