#include "server/rules/Demand.h"

#include "Classes/GameData/Flags.h"
#include "server/rules/Chance.h"
#include "server/rules/Tables.h"

#include <algorithm>
#include <set>

namespace server {

static int drawCount(const Tables& tables, Chance& chance, int level, int resourceId) {
    const int budget = 27 + 13 * level;
    const int most = std::clamp(budget / worthOf(tables, {{resourceId, 1}}), 1, 4 + level / 2);
    return chance.between((most + 1) / 2, most);
}

std::vector<int> goodsMadeAt(const Tables& tables, int level) {
    std::set<int> goods;
    for (const auto& [key, recipe] : tables["recipes"]) {
        if (recipe.at("levelMin").intValue() > level) continue;
        for (const Value& made : elementsOf(recipe.at("production").at("resources")))
            goods.insert(made.at("id").intValue());
    }
    return {goods.begin(), goods.end()};
}

static int sumOf(const Tables& tables, const Goods& goods, const char* price) {
    int sum = 0;
    for (const auto& [id, count] : goods) sum += count * tables.resource(id).at(price).intValue();
    return sum;
}

int worthOf(const Tables& tables, const Goods& goods) { return sumOf(tables, goods, "marketPriceMax"); }

int askingPrice(const Tables& tables, Chance& chance, const Goods& goods) {
    return chance.between(sumOf(tables, goods, "sellMinPrice"), worthOf(tables, goods));
}

static Goods drawFrom(std::vector<int> choice, const Tables& tables, Chance& chance, int level, int kinds) {
    Goods goods;
    while (std::ssize(goods) < kinds && !choice.empty()) {
        const auto drawn = choice.begin() + chance.between(0, static_cast<int>(choice.size()) - 1);
        goods[*drawn] = drawCount(tables, chance, level, *drawn);
        choice.erase(drawn);
    }
    return goods;
}

Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds) {
    std::vector<int> choice = goodsMadeAt(tables, level);
    std::erase_if(choice, [&tables](int id) {
        return (tables.resource(id).at("flags").intValue() & ResourceIsFeed) != 0;
    });
    return drawFrom(std::move(choice), tables, chance, level, kinds);
}

Goods drawSupply(const Tables& tables, Chance& chance, int level) {
    return drawFrom(goodsMadeAt(tables, level), tables, chance, level, 1);
}

// Who pays more coins gives less experience.
Pay fairPay(const Tables& tables, Chance& chance, const Goods& goods) {
    const int worth = worthOf(tables, goods);
    const int percentMore = chance.between(3, 6);
    return {.coins = worth + std::max(1, worth * percentMore / 100),
            .exp = std::max(1, worth * (25 - 3 * percentMore) / 100)};
}

}
