/*
 * Works out how much of each good is wanted, down through the ingredients, and sets it against
 * stock and goods under way. The constructor gathers the demand through provide and reserve;
 * lackOf, surplusOf and spareOf then answer from it.
 */
#include "driver/farmer/Plan.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/User.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace driver::farmer {

static constexpr int kSeedsWanted = 3;
static constexpr int kOrdersAtOnce = 3;
// He puts the ingredients by for so many runs of one recipe.
static constexpr int kMostRunsAhead = 4;

static int countIn(const Goods& goods, int resourceId) {
    const auto found = goods.find(resourceId);
    return found == goods.end() ? 0 : found->second;
}

// Rounds up: 7 pieces at a yield of 3 take 3 runs.
static int runsFor(const Recipe& recipe, int count) {
    return (count + yieldOf(recipe) - 1) / yieldOf(recipe);
}

std::optional<int> secondsToMake(const Goods& goods) {
    // Different goods count as made side by side, so the longest decides. One that is short and
    // has no recipe makes the whole impossible.
    int longest = 0;
    for (const auto& [id, count] : goods) {
        if (count <= stockOf(id)) continue;
        const Recipe* const recipe = recipeFor(id);
        if (!recipe) return {};
        const int runs = runsFor(*recipe, count - stockOf(id));
        // Leaves out the good itself, or a crop that is its own seed would recurse without end.
        Goods ingredients;
        for (const auto& [ingredient, each] : recipe->getCosts())
            if (ingredient != id) ingredients[ingredient] = each * runs;
        const std::optional<int> before = secondsToMake(ingredients);
        if (!before) return {};
        // Workers share the runs: 5 runs among 2 workers take 3 turns, which start after the
        // ingredients are done.
        const int turns = (runs + workersFor(*recipe) - 1) / workersFor(*recipe);
        longest = std::max(longest, *before + turns * recipe->getHarvestTime());
    }
    return longest;
}

// The easiest first.
static std::vector<Goods> openOrders() {
    std::multimap<int, Goods> byWork;
    for (const auto& [slot, order] : user().getOrders()) {
        if (order.completed || order.cooldown != 0) continue;
        // An order that can't be made is left out, so nothing is kept for it either.
        if (const auto work = secondsToMake(goodsOf(order))) byWork.emplace(*work, goodsOf(order));
    }
    std::vector<Goods> orders;
    for (const auto& [work, goods] : byWork) orders.push_back(goods);
    return orders;
}

Goods goodsOf(const UserOrderSlot& order) {
    Goods goods;
    for (const auto& [id, count] : order.resources) goods[id] = count;
    return goods;
}

Plan::Plan(Orders orders) {
    for (const Recipe* const crop : recipesOf(*objectOfKind("bed"))) provide(productOf(*crop), kSeedsWanted);
    for (const Record& yard : objectsOfKind("yard")) {
        for (const auto& [feed, count] : recipeOf(yard->getRecipes().front()).getCosts())
            provide(feed, count * yard->getSlotsCount());
    }
    for (const auto& [slot, guest] : user().getGuestsData()) provide(guest.resourceId, guest.count);
    // Later orders only hold goods back and don't call for ingredients, unless all orders are
    // asked for.
    for (int planned = 0; const Goods& order : openOrders()) {
        for (const auto& [id, count] : order)
            orders == Orders::All || planned < kOrdersAtOnce ? provide(id, count) : reserve(id, count);
        ++planned;
    }
    if (!TrainStation::canShowStation()) return;
    for (const TrainBox& box : user().getTrainData().boxes)
        if (!box.done) provide(box.resourceId, box.count);
}

int Plan::lackOf(int resourceId) const {
    return std::max(0, countIn(wanted_, resourceId) - stockOf(resourceId) - countIn(underWay_, resourceId));
}

int Plan::surplusOf(int resourceId) const {
    // Goods under way can cover demand but can't be given away: 5 in stock, 10 under way and 2
    // wanted make 13, cut to 5.
    const int spare = stockOf(resourceId) + countIn(underWay_, resourceId) - countIn(wanted_, resourceId) -
                      countIn(reserved_, resourceId);
    return std::clamp(spare, 0, stockOf(resourceId));
}

int Plan::spareOf(int resourceId) const {
    // Counts only what is in stock already, whatever is under way.
    return std::max(0, stockOf(resourceId) - countIn(wanted_, resourceId) - countIn(reserved_, resourceId));
}

void Plan::provide(int resourceId, int count) {
    const int lackBefore = lackOf(resourceId);
    wanted_[resourceId] += count;
    const Recipe* const recipe = recipeFor(resourceId);
    if (!recipe) return;
    const auto runsAhead = [&](int lack) { return std::min(runsFor(*recipe, lack), kMostRunsAhead); };
    // Only the added runs ask for ingredients. At a yield of 2, a lack that grows from 3 to 5 goes
    // from 2 runs to 3, so one more. From 7 to 20 it stays at the limit of 4 and adds none.
    const int moreRuns = runsAhead(lackOf(resourceId)) - runsAhead(lackBefore);
    for (const auto& [ingredient, each] : recipe->getCosts())
        if (ingredient != resourceId && moreRuns > 0) provide(ingredient, each * moreRuns);
}

}
