/*
 * Spends coins, brilliants and materials on a bigger farm, with at most one improvement per call.
 * Each public function checks level, price and parts first and returns false without a gesture if
 * they don't suffice. Otherwise it notes the present state, makes its gestures and, except in
 * makeRoom, waits until that state has changed. Shop purchases go through choosePurchase, which
 * saves for dear items; canInvest makes mine and station wait for new kinds of items, and
 * hasLeftOver keeps upgrades away from materials wanted elsewhere.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/TrainStation/TrainSettings.h"
#include "Classes/UserController/User.h"
#include "driver/Words.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Ground.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Materials.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace driver::farmer {

// For what is urgent.
static constexpr int kBrilliantsKept = 20;

namespace {
struct Purchase {
    const ShopDataItem* item;
    engine::Point cell;
};
}

// In brilliants, for those that he doesn't have.
static int priceOfMissing(const Goods& parts) {
    // A surplus of one part doesn't pay for another, as each shortfall is at least 0. With 3 of 5
    // planks and a price of 4, it is 8.
    int price = 0;
    for (const auto& [id, count] : parts)
        price += std::max(0, count - stockOf(id)) *
                 DataHolder::instance()->getResourceById(id)->at("price").intValue();
    return price;
}

// He spends brilliants only on what is urgent.
static bool canGet(const Goods& parts, bool isUrgent) {
    // Without urgency the limit is 0, so he must already have all parts that cost anything.
    return priceOfMissing(parts) <= (isUrgent ? user().getMoneyBrilliant() : 0);
}

// In the window that asks for them.
static void handIn(Hands& hands, const Goods& parts) {
    // One press for each kind that is short, not for each piece. Callers ask canGet first, as this
    // may spend brilliants.
    for (const auto& [id, count] : parts)
        if (stockOf(id) < count) hands.perform("press btn_plus");
    hands.perform("press btn_ok.png");
}

// Lets buyLand spend brilliants once something other than an animal has no place left.
static bool isCramped() {
    return std::ranges::any_of(shoppingList(), [](const ShopDataItem* item) {
        return item->typeChoice != "animal" && !findPlaceFor(item->artikulId);
    });
}

// The next item that he can pay for, and its place.
static std::optional<Purchase> choosePurchase() {
    // Each item that is too dear lowers the limit for those after it. With 1000 coins, an item at
    // 3000 brings it to 600, and the next at 700 to 140, so one at 100 is bought. Items without a
    // place leave the limit as it is.
    int mostToSpend = user().getMoneyGold();
    for (const ShopDataItem* const item : shoppingList()) {
        const auto cell = findPlaceFor(item->artikulId);
        if (!cell) continue;
        // While he saves for something, he buys only what is cheap beside it.
        if (const int price = item->getPrice().getCount(); price > mostToSpend)
            mostToSpend = std::min(mostToSpend, price / 5);
        else
            return Purchase{item, *cell};
    }
    return {};
}

// The choice is made over the whole list and only then compared with the kinds. If the next
// purchase is of another kind, this returns false instead of looking further, so the callers can't
// buy out of turn.
static bool buyOneOf(Hands& hands, std::initializer_list<std::string_view> kinds) {
    const auto purchase = choosePurchase();
    if (!purchase || std::ranges::find(kinds, purchase->item->typeChoice) == kinds.end()) return false;
    const auto& [item, cell] = *purchase;
    const int owned = user().getObjectsCountByArtikulId(item->artikulId);
    hands.buy(item->artikulId, cell);
    hands.expect([&] { return user().getObjectsCountByArtikulId(item->artikulId) > owned; },
                 "put down a " + item->title + " at " + wordsFor(cell));
    return true;
}

bool buyBuilding(Hands& hands) { return buyOneOf(hands, {"manufacture", "yard"}); }

bool buyAnimal(Hands& hands) { return buyOneOf(hands, {"animal"}); }

bool buyPlant(Hands& hands) { return buyOneOf(hands, {"bed", "tree"}); }

bool makeRoom(Hands& hands) {
    for (const ShopDataItem* const item : shoppingList()) {
        // Measured by all his coins, without the lower limit of choosePurchase. The purchase
        // itself is left to a later call, which then finds the place.
        const bool isNext =
            item->typeChoice != "animal" && item->getPrice().getCount() <= user().getMoneyGold();
        if (!isNext || findPlaceFor(item->artikulId)) continue;
        const auto move = findMoveFor(item->artikulId);
        if (!move) continue;
        hands.carry(*move->object, move->to);
        return true;
    }
    return false;
}

// Mine and station can wait while he saves for the first of a kind.
static bool canInvest(const Money& price) {
    // A new item without a place holds nothing back, as coins can't get it yet.
    const auto isNew = [](const ShopDataItem* item) {
        return user().getObjectsCountByArtikulId(item->artikulId) == 0 && findPlaceFor(item->artikulId);
    };
    return price.isGold() && price.getCount() <= user().getMoneyGold() &&
           std::ranges::none_of(shoppingList(), isNew);
}

bool openMine(Hands& hands) {
    const MinigameMineDescription& mine = *MinigameMineDescription::current();
    const auto status = [] {
        return MinigameManager::instance()->getMinigameStatus(MinigameMineDescription::getMinigameType());
    };
    if (status() != MinigameStatus::Unbuilt || user().getLevel() < mine.getMinLevel() ||
        !canInvest(mine.getBuildPrice()))
        return false;
    hands.open(*MineMapObject::existing()->getObjectData(), "MineBuildWindow");
    hands.perform("press settings_btn");
    // A finish time shows that the building has begun, not that the mine is open.
    hands.expect([&] { return mine.getBuildFinishTime() != 0; }, "open the mine");
    return true;
}

bool repairStation(Hands& hands) {
    // A reference, as the expectation below reads the building time through it while it waits.
    const TrainData& train = user().getTrainData();
    if (train.buildingTime != 0 || train.arriving != 0 || user().getLevel() < trainSetting("levelMin") ||
        !canInvest(trainPrice("repairPrice")))
        return false;
    hands.open(*TrainStationMapObject::existing()->getObjectData(), "StationBuildWindow");
    hands.perform("press settings_btn #1");
    hands.expect([&] { return train.buildingTime != 0; }, "repair the station");
    return true;
}

// All others wait for what these make.
static bool isOftenShort(const MapObjectDataBase& factory) {
    static constexpr std::array products{142, 144, 147}; // hay mix, bread and butter
    return std::ranges::any_of(recipesOf(factory), [](const Recipe* recipe) {
        return std::ranges::count(products, productOf(*recipe)) > 0;
    });
}

// Only the first further place is to be had for coins.
bool lengthenQueue(Hands& hands) {
    for (const Record& factory : objectsOfKind("manufacture")) {
        const int slots = factory->getSlotsCount();
        const NQ::NQAmfCpp& prices = *factory->getSlotPricesAmf();
        // Also the index of the next price: with 4 places, 2 of them from the start, prices[2] is
        // next. Past the end, no more are for sale.
        const int bought = slots - factory->getSlotsDefault();
        // An empty place, or finished goods that hold the factory up, mean that a longer queue
        // wouldn't help now.
        const bool isBusy = !factory->isSomeSlotEmpty() && factory->getReadySlotNum() < 1 &&
                            factory->getProducedRecipe() == 0;
        if (!isBusy || bought >= prices.size()) continue;
        const Money price(prices[bought]);
        // Coins must cover the price twice, and brilliants must leave this reserve. At 6
        // brilliants he needs 26 for a factory that is often short and 46 for another.
        const int kept = isOftenShort(*factory) ? kBrilliantsKept : 2 * kBrilliantsKept;
        if (price.isGold() ? user().getMoneyGold() < 2 * price.getCount()
                           : user().getMoneyBrilliant() < price.getCount() + kept)
            continue;
        hands.tap(*factory);
        hands.perform("press buy_slot");
        hands.expect([&] { return factory->getSlotsCount() > slots; },
                     "buy a place in his " + factory->getTitle());
        return true;
    }
    return false;
}

bool enlargeStorage(Hands& hands) {
    for (const std::string storage : {"silo", "barn"}) {
        const Record building = objectOfKind(storage);
        const Goods parts = partsToEnlarge(storage);
        const int capacity = capacityOf(storage);
        // Brilliants go only to the smaller storage, or to either when they are equal, and only
        // when less than a tenth is free: under 15 places of 150.
        const bool isSmallest = capacity <= std::min(capacityOf("silo"), capacityOf("barn"));
        if (parts.empty() || !canGet(parts, isSmallest && roomToComeIn(storage) < capacity / 10)) continue;
        hands.open(*building, "BarnSilo");
        hands.perform("press ambar_btn");
        handIn(hands, parts);
        hands.expect([&] { return capacityOf(storage) > capacity; }, "enlarge his " + storage);
        return true;
    }
    return false;
}

bool buyLand(Hands& hands) {
    const auto area = nextArea();
    // With all parts at hand he buys at once. Brilliants may fill the gaps only when he is
    // cramped, which is tested last as it searches the ground for each item.
    if (!area || (!canGet(area->parts, false) && !(canGet(area->parts, true) && isCramped()))) return false;
    // At the back, as the buildings before it hide the front.
    const engine::Point back(area->cells.minX() + 1, area->cells.maxY() - 1);
    hands.perform("tap-cell " + wordsFor(back));
    // The tap is on bare ground and not on an object, so the window has to be awaited before the
    // parts are handed in.
    hands.perform("until window ExpandFarm 1");
    handIn(hands, area->parts);
    hands.expect([&] { return user().haveExpansion(area->id); }, "buy land");
    return true;
}

// An id of 0 means that there is no further stage.
static bool isReadyFor(const Upgrade& upgrade) {
    return upgrade.nextArtikulId != 0 && hasLeftOver(upgrade.resources);
}

bool upgradeHouse(Hands& hands) {
    const Record house = objectOfKind("house");
    const Upgrade upgrade(*house->getArtikulData());
    if (!isReadyFor(upgrade) ||
        AchievementController::instance()->getCountTaken() < upgrade.achievementPoints)
        return false;
    hands.open(*house, "HouseUpgradeWindow");
    hands.perform("press Upgrade the house");
    hands.perform("press ambar_btn");
    hands.expect([&] { return house->getArtikulId() == upgrade.nextArtikulId; }, "upgrade his house");
    return true;
}

bool addStar(Hands& hands) {
    for (const Record& factory : objectsOfKind("manufacture")) {
        const Upgrade upgrade(*factory->getArtikulData());
        // Besides the materials, the factory must have worked long enough and the house must have
        // reached its level.
        if (!isReadyFor(upgrade) || factory->getProductionTime() < upgrade.productionTime ||
            objectOfKind("house")->getProductionLevel() < upgrade.houseLevel)
            continue;
        hands.tap(*factory);
        hands.perform("press btn_info");
        hands.perform("press Add a star");
        hands.perform("press ambar_btn");
        hands.expect([&] { return factory->getArtikulId() == upgrade.nextArtikulId; },
                     "add a star to his " + factory->getTitle());
        return true;
    }
    return false;
}

// Dead trees of his own first, as each makes way for a new one.
bool clearGround(Hands& hands) {
    if (user().getLevel() < settingIn(&DataHolder::settings, "destroyObjectLevelMin")) return false;
    std::vector<Record> obstacles = objectsOfKind("tree");
    // A withered tree whose help isn't used yet stays, as tendTree can still save it.
    std::erase_if(obstacles, [](const Record& tree) { return !tree->isWithered() || !tree->helpUsed; });
    for (const Record& wild : objectsOfKind("wild"))
        if (isOwnLand(wild->getPosition())) obstacles.push_back(wild);
    for (const Record& obstacle : obstacles) {
        const int tool = toolFor(*obstacle);
        const int tools = stockOf(tool);
        // Another obstacle may need a different tool, so the search goes on.
        if (tools == 0) continue;
        hands.use(*obstacle, ToolDestroy);
        hands.expect([&] { return stockOf(tool) < tools; }, "clear " + wordsFor(obstacle->getPosition()));
        hands.perform("wait 2");
        return true;
    }
    return false;
}

}
