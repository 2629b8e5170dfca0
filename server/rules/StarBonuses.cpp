/*
 * Raises an order's pay by the best star bonus among the factories that make something it asks
 * for.
 */
#include "server/rules/StarBonuses.h"

#include "server/rules/Farm.h"
#include "server/rules/Tables.h"

#include <algorithm>

namespace server {

static bool makesAnyOf(const Tables& tables, const FarmObject& factory, const Goods& goods) {
    for (const Value& recipeId : elementsOf(factory.typeInfo("recipes"))) {
        for (const Value& product :
             elementsOf(tables.recipe(recipeId.intValue()).at("production").at("resources")))
            if (goods.contains(product.at("id").intValue())) return true;
    }
    return false;
}

// Rounds the extra up: 5 percent of 10 is (50 + 99) / 100 = 1, while 0 percent adds nothing.
static int raised(int amount, int percent) { return amount + (amount * percent + 99) / 100; }

Pay withStarBonuses(Pay pay, const Tables& tables, Farm& farm, const Goods& goods) {
    int moreCoins = 0;
    int moreExp = 0;
    for (const FarmObject& object : farm.objects()) {
        if (!object.is("manufacture") || !makesAnyOf(tables, object, goods)) continue;
        // Coins and experience are compared apart, so each may come from a different factory.
        moreCoins = std::max(moreCoins, object.bonus("orderMoney"));
        moreExp = std::max(moreExp, object.bonus("orderExp"));
    }
    return {raised(pay.coins, moreCoins), raised(pay.exp, moreExp)};
}

}
