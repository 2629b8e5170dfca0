/*
 * Draws what customers want and neighbours sell, and puts prices on it. Counts come from a budget
 * in coins that grows with the level, divided by the worth of the good. Goods are drawn from a
 * shrinking list of choices, so that none comes twice.
 */
#include "server/rules/Demand.h"

#include "Classes/GameData/Flags.h"
#include "Classes/Wishes/WishRules.h"
#include "server/rules/Chance.h"
#include "server/rules/Tables.h"
#include "server/rules/Workload.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

namespace server {

// In coins, for one good. A large farm has more fruit than orders of the usual size take.
static int budgetAt(int level) {
    constexpr int lastOfUsualSize = 30;
    // Level 10 has 27 + 130 = 157 coins; level 35 has 27 + 455 + 200 = 682.
    return 27 + 13 * level + 40 * std::max(0, level - lastOfUsualSize);
}

static int drawCount(const Tables& tables, Chance& chance, int level, int resourceId) {
    // At level 10 a good worth 20 gives 157 / 20 = 7, so 4 to 7 are asked for. One worth 5 would
    // give 31 but is held at 4 + 10 / 2 = 9, and one worth 200 gives 0, raised to 1. The worth is
    // a divisor and must not be 0.
    const int most = std::clamp(budgetAt(level) / worthOf(tables, {{resourceId, 1}}), 1, 4 + level / 2);
    return chance.between((most + 1) / 2, most);
}

std::vector<int> goodsMadeAt(const Tables& tables, int level) {
    // A set, as several recipes may make the same good; it also sorts the ids.
    std::set<int> goods;
    for (const auto& [key, recipe] : tables["recipes"]) {
        if (recipe.at("levelMin").intValue() > level) continue;
        for (const Value& made : elementsOf(recipe.at("production").at("resources")))
            goods.insert(made.at("id").intValue());
    }
    return {goods.begin(), goods.end()};
}

int worthOf(const Tables& tables, const Goods& goods) {
    int worth = 0;
    for (const auto& [id, count] : goods)
        worth += count * tables.resource(id).at("marketPriceMax").intValue();
    return worth;
}

int leastPriceOf(const Tables& tables, const Goods& goods) {
    int price = 0;
    for (const auto& [id, count] : goods) price += leastWishPrice(tables.resource(id), count);
    return price;
}

int askingPrice(const Tables& tables, Chance& chance, const Goods& goods) {
    return chance.between(leastPriceOf(tables, goods), worthOf(tables, goods));
}

// The choice must not be empty. The drawn id is removed from the caller's list.
static int takeAny(std::vector<int>& choice, Chance& chance) {
    const auto drawn = choice.begin() + chance.between(0, static_cast<int>(choice.size()) - 1);
    const int id = *drawn;
    choice.erase(drawn);
    return id;
}

static std::vector<int> goodsWantedAt(const Tables& tables, int level) {
    std::vector<int> goods = goodsMadeAt(tables, level);
    std::erase_if(goods, [&tables](int id) {
        return (tables.resource(id).at("flags").intValue() & ResourceIsFeed) != 0;
    });
    return goods;
}

Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds) {
    std::vector<int> choice = goodsWantedAt(tables, level);
    Goods goods;
    while (std::ssize(goods) < kinds && !choice.empty()) {
        const int id = takeAny(choice, chance);
        goods[id] = drawCount(tables, chance, level, id);
    }
    return goods;
}

Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds, Workload workload,
                 int leastKinds) {
    std::vector<int> choice = goodsWantedAt(tables, level);
    Goods goods;
    // Sorted by busyness, so that the goods which overload the farm least come first when
    // leastKinds has to be filled up.
    std::multimap<double, std::pair<int, int>> tooMuch;
    while (std::ssize(goods) < kinds && !choice.empty()) {
        const int id = takeAny(choice, chance);
        const int count = drawCount(tables, chance, level, id);
        const double busy = workload.busynessWith(id, count);
        if (busy > 1) {
            tooMuch.emplace(busy, std::pair(id, count));
        } else {
            goods[id] = count;
            // The next good is measured with this one included. The workload is the function's own
            // copy, so the caller's stays as it was.
            workload.add(id, count);
        }
    }
    for (const auto& [busy, good] : tooMuch)
        if (std::ssize(goods) < leastKinds) goods.insert(good);
    return goods;
}

Goods drawSupply(const Tables& tables, Chance& chance, int level) {
    std::vector<int> choice = goodsMadeAt(tables, level);
    // Relies on at least one recipe being open at that level.
    const int id = takeAny(choice, chance);
    return {{id, drawCount(tables, chance, level, id)}};
}

// Who pays more coins gives less experience.
Pay fairPay(const Tables& tables, Chance& chance, const Goods& goods) {
    const int worth = worthOf(tables, goods);
    const int more = chance.between(10, 20); // in thousandths
    // For a worth of 1000, 10 thousandths more give 1010 coins and 160 experience, 20 give 1020
    // and 70. Small orders still bring one coin above their worth and one experience.
    return {.coins = worth + std::max(1, worth * more / 1000),
            .exp = std::max(1, worth * (250 - 9 * more) / 1000)};
}

}
