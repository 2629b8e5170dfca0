#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/UserController/User.h"
#include "driver/Words.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Ground.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Survey.h"

#include <algorithm>
#include <string>
#include <vector>

namespace driver::farmer {

// In brilliants, for those that he doesn't have.
static int priceOfMissing(const Goods& parts) {
    int price = 0;
    for (const auto& [id, count] : parts)
        price += std::max(0, count - stockOf(id)) *
                 DataHolder::instance()->getResourceById(id)->at("price").intValue();
    return price;
}

// He spends brilliants only on what is urgent.
static bool canGet(const Goods& parts, bool isUrgent) {
    return priceOfMissing(parts) <= (isUrgent ? user().getMoneyBrilliant() : 0);
}

// In the window that asks for them.
static void handIn(Hands& hands, const Goods& parts) {
    for (const auto& [id, count] : parts)
        if (stockOf(id) < count) hands.perform("press btn_plus");
    hands.perform("press btn_ok.png");
}

static bool isCramped() {
    return std::ranges::any_of(shoppingList(), [](const ShopDataItem* item) {
        return item->typeChoice != "animal" && !findPlaceFor(item->artikulId);
    });
}

static int toolFor(const MapObjectDataBase& object) {
    return object.getArtikulData()->at("destructResourceId").intValue();
}

bool buyFromShop(Hands& hands) {
    int mostToSpend = user().getMoneyGold();
    for (const ShopDataItem* const item : shoppingList()) {
        const auto cell = findPlaceFor(item->artikulId);
        if (!cell) continue;
        // While he saves for something, he buys only what is cheap beside it.
        if (const int price = item->getPrice().getCount(); price > mostToSpend) {
            mostToSpend = std::min(mostToSpend, price / 5);
            continue;
        }
        const int owned = user().getObjectsCountByArtikulId(item->artikulId);
        hands.buy(item->artikulId, *cell);
        hands.expect([&] { return user().getObjectsCountByArtikulId(item->artikulId) > owned; },
                     "put down a " + item->title + " at " + wordsFor(*cell));
        return true;
    }
    return false;
}

// Only the first further place is to be had for coins.
bool lengthenQueue(Hands& hands) {
    for (const Record& factory : objectsOfKind("manufacture")) {
        const int slots = factory->getSlotsCount();
        const Money price((*factory->getSlotPricesAmf())[0]);
        const bool isBusy = !factory->isSomeSlotEmpty() && factory->getReadySlotNum() < 1 &&
                            factory->getProducedRecipe() == 0;
        if (!isBusy || slots > factory->getSlotsDefault() || !price.isGold() ||
            user().getMoneyGold() < 2 * price.getCount())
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
        const Upgrade upgrade(*building->getArtikulData());
        const int capacity = capacityOf(storage);
        const bool isSmallest = capacity <= std::min(capacityOf("silo"), capacityOf("barn"));
        if (upgrade.nextArtikulId == 0 ||
            !canGet(upgrade.resources, isSmallest && roomToComeIn(storage) < capacity / 10))
            continue;
        hands.open(*building, "BarnSilo");
        hands.perform("press ambar_btn");
        handIn(hands, upgrade.resources);
        hands.expect([&] { return capacityOf(storage) > capacity; }, "enlarge his " + storage);
        return true;
    }
    return false;
}

// The areas in the order of their ids, which is that of their prices.
bool buyLand(Hands& hands) {
    for (const auto& [key, area] : *DataHolder::instance()->expansions) {
        const int id = std::stoi(key);
        if (user().haveExpansion(id) || area.at("levelMin").intValue() > user().getLevel()) continue;
        Goods parts;
        for (const auto& [part, count] : area.at("resources")) parts[std::stoi(part)] = count.intValue();
        if (!canGet(parts, false) && !(canGet(parts, true) && isCramped())) return false;
        hands.perform("tap-cell " + wordsFor(cellsOfArea(area).origin + engine::Point{3, 3}));
        hands.perform("until window ExpandFarm 1");
        handIn(hands, parts);
        hands.expect([&] { return user().haveExpansion(id); }, "buy land");
        return true;
    }
    return false;
}

// Dead trees of his own first, as each makes way for a new one.
bool clearGround(Hands& hands) {
    if (user().getLevel() < settingIn(&DataHolder::settings, "destroyObjectLevelMin")) return false;
    std::vector<Record> obstacles = objectsOfKind("tree");
    std::erase_if(obstacles, [](const Record& tree) { return !tree->isWithered() || !tree->helpUsed; });
    for (const Record& wild : objectsOfKind("wild"))
        if (isOwnLand(wild->getPosition())) obstacles.push_back(wild);
    for (const Record& obstacle : obstacles) {
        const int tool = toolFor(*obstacle);
        const int tools = stockOf(tool);
        if (tools == 0) continue;
        hands.use(*obstacle, ToolDestroy);
        hands.expect([&] { return stockOf(tool) < tools; }, "clear " + wordsFor(obstacle->getPosition()));
        hands.perform("wait 2");
        return true;
    }
    return false;
}

}
