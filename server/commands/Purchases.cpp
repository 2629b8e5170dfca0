/*
 * Handles two purchases: goods bought by count for money, and land opened by handing over goods.
 */
#include "server/commands/Handlers.h"

namespace server {

void buyResource(Command& command) {
    const int id = command.number("resourceId");
    const int count = command.count("count");
    const Money price = moneyOf(command.tables.resource(id), "price");
    // Without a positive price there would be nothing to pay, and the goods would be given for
    // free.
    require(price.amount > 0, "not for sale");

    command.farm.pay({price.amount * count, price.currency});
    command.farm.give({{id, count}});
}

void buyExpansion(Command& command) {
    Farm& farm = command.farm;
    const int id = command.number("expansionId");
    const Value& area = command.tables.entry("expansions", id);
    require(!farm.record.at("expansions").isSet(keyOf(id)), "owned already");
    farm.requireLevelOf(area);

    farm.take(goodsOf(area.at("resources")));
    // The key alone marks the land as owned, as the check above asks for its presence.
    farm.record["expansions"][keyOf(id)] = 1;
    farm.count("FARM_EXPAND", 0);
}

}
