/*
 * Does the work on beds, yards, factories and trees, a gesture or a few per call. Each chore looks
 * for something ready, acts on it through Hands, waits in expect until the game's data shows the
 * effect, and returns true; it returns false without a gesture when nothing fits. What to sow or
 * make is settled by chooseAmong, which builds its plans afresh, so no choice outlives a call.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/UserController/User.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Plan.h"
#include "driver/farmer/Routine.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace driver::farmer {

// What he can sell at once of a good that nobody has asked for.
static constexpr int kOneOffer = 10;
// Places in a storage that such goods leave free.
static constexpr int kRoomKept = 4;

static bool hasRoomFor(const Recipe& recipe) {
    return user().getFullStorageName(recipe.getProduction()).empty();
}

static bool canCollectFrom(const MapObjectDataBase& object) {
    // Slots count from 1, so anything below means that none is ready. This test comes first, as
    // the slot's product is dereferenced right after it.
    const int slot = object.getReadySlotNum();
    return slot > 0 && hasRoomFor(recipeOf(object.getProductAtSlot(slot)->recipeId));
}

// sowBeds drops crops that fail here before it chooses, so countToSow can rely on at least one
// sowing.
static bool canPay(const Recipe& recipe) {
    return RecipeData::instance()->getAvailableForSowingItemsCount(recipe) > 0;
}

// Until he will be there to collect it.
static double expPerSecond(const Recipe& recipe) {
    // The time runs to his first look after the work is done. If 600 seconds of work wait for a
    // look at 900, 18 points count as 0.02 a second instead of 0.03.
    const int now = routine::now();
    return recipe.getHarvestExp() /
           static_cast<double>(routine::firstLookFrom(now + recipe.getHarvestTime()) - now);
}

// Ingredients must come out of the surplus, and the storage needs room. At a surplus of 20 or
// more, a third of the storage must be free: 30 places of 90, instead of 4.
static bool isWorthMakingUnasked(const Recipe& recipe, const Plan& plan) {
    const int product = productOf(recipe);
    // A crop may cost its own product as seed. That cost passes, or a crop without surplus could
    // not be chosen.
    const auto isSpare = [&](const auto& cost) {
        return cost.first == product || plan.surplusOf(cost.first) >= cost.second;
    };
    const std::string storage = user().getResurceStorage(product);
    const bool hasPlenty = plan.surplusOf(product) >= 2 * kOneOffer;
    return std::ranges::all_of(recipe.getCosts(), isSpare) &&
           roomToComeIn(storage) >= (hasPlenty ? capacityOf(storage) / 3 : kRoomKept);
}

// The recipe for what the plan lacks most. Null for nothing.
static const Recipe* chooseScarcest(std::vector<const Recipe*> recipes, const Plan& plan) {
    // The list is a copy, so chooseAmong keeps all recipes for its next try. What remains lacks
    // more than 0, as the division below needs.
    std::erase_if(recipes, [&](const Recipe* recipe) { return plan.lackOf(productOf(*recipe)) == 0; });
    Goods underWay = goodsUnderWay();
    // Compares what he has or will have with what is still lacking. 2 in stock, 1 under way and 6
    // lacking make 0.5, which goes before 3 in stock and 3 lacking at 1.0.
    const auto scarcest = std::ranges::min_element(recipes, {}, [&](const Recipe* recipe) {
        const int product = productOf(*recipe);
        return 1.0 * (stockOf(product) + underWay[product]) / plan.lackOf(product);
    });
    return scarcest == recipes.end() ? nullptr : *scarcest;
}

// What the next orders lack comes first, then what the others do, and then what brings the most experience.
// Null for nothing.
static const Recipe* chooseAmong(std::vector<const Recipe*> recipes) {
    const Plan plan;
    if (const Recipe* const scarcest = chooseScarcest(recipes, plan)) return scarcest;
    if (const Recipe* const scarcest = chooseScarcest(recipes, Plan(Plan::Orders::All))) return scarcest;
    // Reached only when neither plan lacks a product of these recipes. The surplus comes from the
    // first plan.
    std::erase_if(recipes, [&](const Recipe* recipe) { return !isWorthMakingUnasked(*recipe, plan); });
    const auto best =
        std::ranges::max_element(recipes, {}, [](const Recipe* recipe) { return expPerSecond(*recipe); });
    return best == recipes.end() ? nullptr : *best;
}

static void collect(Hands& hands, const MapObjectDataBase& object) {
    // Taken before the gesture, since afterwards the object may name another ready slot or none.
    const int slot = object.getReadySlotNum();
    hands.use(object, ToolHarvest);
    hands.expect([&] { return !object.isSlotReady(slot); }, "collect from his " + object.getTitle());
}

static void start(Hands& hands, const MapObjectDataBase& object, const Recipe& recipe) {
    const int slot = object.getEmptySlotNum();
    hands.use(object, ToolSow, recipe.getId());
    hands.expect([&] { return !object.isSlotEmpty(slot); }, "start " + recipe.getTitle());
}

bool harvestBeds(Hands& hands) {
    Record first;
    std::vector<engine::Point> cells;
    const int roomBefore = roomIn("silo");
    int room = roomBefore;
    for (const Record& bed : objectsOfKind("bed")) {
        if (!bed->isSlotReady(1)) continue;
        // Each bed counts with its full yield. With 5 places free and a yield of 2, the third bed
        // would bring the room to -1, so the stroke covers two. The first that doesn't fit ends
        // the search.
        room -= yieldOf(recipeOf(bed->getProductAtSlot(1)->recipeId));
        if (room < 0) break;
        if (!first) first = bed;
        cells.push_back(bed->getPosition());
    }
    if (!first) return false;
    hands.stroke(*first, ToolHarvest, cells);
    hands.expect([&] { return roomIn("silo") < roomBefore; }, "harvest");
    return true;
}

// Before he looks again at what is needed.
static int countToSow(const Recipe& crop) {
    constexpr int mostAtOnce = 5;
    const int lacking = Plan().lackOf(productOf(crop));
    const int wanted = lacking > 0 ? lacking : roomToComeIn("silo") - kRoomKept;
    const int seeds = RecipeData::instance()->getAvailableForSowingItemsCount(crop);
    // Rounds down, but to no less than one bed: a lack of 7 at a yield of 2 gives 3. The upper
    // bound must be at least 1, which canPay has ensured.
    return std::clamp(wanted / yieldOf(crop), 1, std::min(seeds, mostAtOnce));
}

bool sowBeds(Hands& hands) {
    std::vector<Record> beds = objectsOfKind("bed");
    std::erase_if(beds, [](const Record& bed) { return !bed->isSlotEmpty(1); });
    if (beds.empty()) return false;
    std::vector<const Recipe*> crops = recipesOf(*beds.front());
    std::erase_if(crops, [](const Recipe* crop) { return !canPay(*crop); });
    const Recipe* const crop = chooseAmong(crops);
    if (!crop) return false;
    std::vector<engine::Point> cells;
    const int count = countToSow(*crop);
    for (const Record& bed : beds)
        if (std::ssize(cells) < count) cells.push_back(bed->getPosition());
    hands.stroke(*beds.front(), ToolSow, cells, crop->getId());
    // On its way the seed may fall on others.
    const auto isSown = [](const Record& bed) { return !bed->isSlotEmpty(1); };
    hands.expect([&] { return std::ranges::any_of(beds, isSown); }, "sow " + crop->getTitle());
    return true;
}

bool collectFromYard(Hands& hands) {
    for (const Record& yard : objectsOfKind("yard")) {
        if (!canCollectFrom(*yard)) continue;
        collect(hands, *yard);
        return true;
    }
    return false;
}

// One gesture feeds all that are hungry, as far as it goes.
static Goods mealFor(const MapObjectDataBase& yard, const Recipe& meal) {
    int hungry = 0;
    for (int slot = 1; slot <= yard.getSlotsCount(); ++slot) hungry += yard.isSlotEmpty(slot);
    // The stock sets the amount, between one portion and one for each empty slot. At 2 a portion
    // and 3 empty slots, a stock of 5 gives 5, 9 gives 6, and 1 still gives 2.
    Goods food;
    for (const auto& [id, each] : meal.getCosts())
        food[id] = std::clamp(stockOf(id), each, std::max(each, each * hungry));
    return food;
}

// Animals whose goods are asked for come first. The hens would eat all grain, so of the others it is those
// who eat least often.
bool feedAnimals(Hands& hands) {
    const Plan plan;
    std::vector<Record> yards = objectsOfKind("yard");
    const auto mealOf = [](const Record& yard) -> const Recipe& {
        return recipeOf(yard->getRecipes().front());
    };
    // Greatest first: a lacking product, then the longer harvest time. Equal yards keep their
    // order.
    std::ranges::stable_sort(yards, std::greater(), [&](const Record& yard) {
        return std::pair(plan.lackOf(productOf(mealOf(yard))) > 0, mealOf(yard).getHarvestTime());
    });
    for (const Record& yard : yards) {
        const Recipe& meal = mealOf(yard);
        // Tests the whole meal and not one portion, since the gesture feeds on while it can.
        if (!yard->isSomeSlotEmpty() || !canSpare(mealFor(*yard, meal))) continue;
        if (plan.surplusOf(productOf(meal)) >= kOneOffer) continue;
        start(hands, *yard, meal);
        return true;
    }
    return false;
}

bool collectFromFactory(Hands& hands) {
    for (const Record& factory : objectsOfKind("manufacture")) {
        // Above 0, this is when the building is done. If that is still ahead, there is nothing to
        // do yet; once it has passed, a tap sets it to 0.
        if (const int built = factory->getFinishBuildingTime(); built > 0) {
            if (built > user().getServerTime()) continue;
            hands.tap(*factory);
            hands.expect([&] { return factory->getFinishBuildingTime() == 0; },
                         "unwrap his " + factory->getTitle());
            return true;
        }
        // A produced recipe that waits goes before the ready slots, and the room is checked for
        // whichever applies.
        const int waiting = factory->getProducedRecipe();
        if (waiting > 0 ? !hasRoomFor(recipeOf(waiting)) : !canCollectFrom(*factory)) continue;
        const int room = roomIn("barn");
        hands.tap(*factory);
        hands.expect([&] { return roomIn("barn") < room; }, "collect from his " + factory->getTitle());
        return true;
    }
    return false;
}

// What is made of many things takes them before they go elsewhere.
bool produce(Hands& hands) {
    std::vector<Record> factories = objectsOfKind("manufacture");
    std::ranges::stable_sort(factories, std::greater(), [](const Record& factory) {
        return recipeOf(factory->getRecipes().front()).getLevelMin();
    });
    for (const Record& factory : factories) {
        // Finished goods must be out first, as a tap on such a factory collects them.
        const bool isCleared = factory->getProducedRecipe() == 0 && factory->getReadySlotNum() < 1;
        if (factory->getFinishBuildingTime() > 0 || !isCleared || !factory->isSomeSlotEmpty()) continue;
        std::vector<const Recipe*> recipes = recipesOf(*factory);
        std::erase_if(recipes, [](const Recipe* recipe) { return !canSpare(recipe->getCosts()); });
        const Recipe* const recipe = chooseAmong(recipes);
        if (!recipe) continue;
        // Copied before the gesture, as any difference from it counts as the start of the work.
        const Goods before = goodsUnderWay();
        hands.enqueue(*factory, recipe->getId());
        hands.expect([&] { return goodsUnderWay() != before; }, "make " + recipe->getTitle());
        return true;
    }
    return false;
}

bool tendTree(Hands& hands) {
    for (const Record& tree : objectsOfKind("tree")) {
        if (canCollectFrom(*tree)) {
            collect(hands, *tree);
            hands.perform("wait 2"); // while it shakes
        } else if (!tree->isWithered()) {
            continue;
        } else if (tree->helperUid != 0 && !tree->helpUsed) {
            hands.tap(*tree);
            hands.expect([&] { return !tree->isWithered(); }, "thank for the water");
        } else if (!tree->needsHelp && !tree->helpUsed) {
            hands.use(*tree, ToolAskWater);
            hands.expect([&] { return tree->needsHelp; }, "ask for water");
        } else {
            // Its request is still open, or its help is used up. In the second case clearGround
            // takes it.
            continue;
        }
        return true;
    }
    return false;
}

}
