/*
 * Answers questions about the farm from the user's data and the game's tables: what stands on it,
 * what that can make, what is in stock or coming in, what may be bought and how much room is left.
 * Nothing is kept here between calls, so each answer fits the moment it is asked for. productOf
 * and yieldOf read the first entry of a recipe's production; recipeFor, goodsUnderWay and the crop
 * test build on them, and canSpare on those in turn.
 */
#include "driver/farmer/Survey.h"

#include "Classes/Barn/StorageFill.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/Shop/Shop.h"
#include "Classes/UserController/User.h"

#include <algorithm>
#include <utility>

namespace driver::farmer {

static constexpr int kSeedsKept = 2;

// Decorations go by their use instead, which is how "silo" can be asked for just like "bed".
static std::string kindOf(const MapObjectDataBase& record) {
    if (record.typeChoice != "decoration") return record.typeChoice;
    return record.getArtikulData()->at("typeInfo").at("use").toStr();
}

// A crop is what the first bed can grow at the player's level, so there must be a bed.
static bool isCrop(int resourceId) {
    const Record bed = objectOfKind("bed");
    return std::ranges::count(recipesOf(*bed), resourceId,
                              [](const Recipe* recipe) { return productOf(*recipe); }) > 0;
}

std::vector<Record> objectsOfKind(const std::string& kind) {
    std::vector<Record> found;
    for (const auto& [id, record] : *user().getMapObjects()) {
        if (id > 0 && kindOf(*record) == kind) found.push_back(record);
    }
    return found;
}

Record objectOfKind(const std::string& kind) {
    const std::vector<Record> all = objectsOfKind(kind);
    return all.empty() ? nullptr : all.front();
}

const Recipe& recipeOf(int recipeId) { return *RecipeData::instance()->getRecipeForId(recipeId); }

int productOf(const Recipe& recipe) { return recipe.getProduction().begin()->first; }

int yieldOf(const Recipe& recipe) { return recipe.getProduction().begin()->second; }

std::vector<const Recipe*> recipesOf(const MapObjectDataBase& object) {
    std::vector<const Recipe*> recipes;
    for (const int id : object.getAvailableRecipes(user().getLevel())) recipes.push_back(&recipeOf(id));
    return recipes;
}

const Recipe* recipeFor(int resourceId) {
    for (const auto& [id, record] : *user().getMapObjects()) {
        if (!record->haveSlots()) continue;
        for (const Recipe* const recipe : recipesOf(*record))
            if (productOf(*recipe) == resourceId) return recipe;
    }
    return nullptr;
}

// Recipes are compared by address, so the argument has to be the table's own record, as recipeOf
// gives it, and not a copy. A manufacture counts once whatever its slots; other objects count each
// slot.
int workersFor(const Recipe& recipe) {
    int workers = 0;
    for (const auto& [id, record] : *user().getMapObjects()) {
        if (record->haveSlots() && std::ranges::count(recipesOf(*record), &recipe) > 0)
            workers += record->typeChoice == "manufacture" ? 1 : record->getSlotsCount();
    }
    return workers;
}

int stockOf(int resourceId) { return user().getResourceCount(resourceId); }

Goods goodsUnderWay() {
    Goods goods;
    for (const auto& [id, record] : *user().getMapObjects()) {
        std::vector<int> recipeIds = record->getProduced();
        for (const productInfo& product : record->getProducts())
            if (product.hTime != 0) recipeIds.push_back(product.recipeId);
        for (const int recipeId : recipeIds)
            goods[productOf(recipeOf(recipeId))] += yieldOf(recipeOf(recipeId));
    }
    return goods;
}

// Of a crop with 5 in stock, 4 can go only if at least 1 more is under way, as 1 + 1 makes the two
// seeds kept. Other goods may go down to nothing.
bool canSpare(const Goods& goods) {
    Goods underWay = goodsUnderWay();
    for (const auto& [id, count] : goods) {
        const int left = stockOf(id) - count;
        if (left < 0 || (isCrop(id) && left + underWay[id] < kSeedsKept)) return false;
    }
    return true;
}

bool isTrifle(int price) { return price <= user().getMoneyGold() / 5; }

bool isOfUse(const ShopDataItem& item) {
    return item.typeChoice != "decoration" && item.typeChoice != "fabric";
}

std::vector<const ShopDataItem*> shoppingList() {
    std::vector<const ShopDataItem*> list;
    for (const ShopDataItem& item : ShopData::instance()->getItems()) {
        // What is merely too dear at the moment stays on the list, so being listed doesn't mean
        // that the coins suffice.
        const Shop::Verdict verdict = Shop::canBuyArtikul(&item);
        if (isOfUse(item) && (verdict == Shop::CanBuy || verdict == Shop::NotEnoughMoney))
            list.push_back(&item);
    }
    // False sorts before true, so what he has none of leads; the price decides next, and equals
    // keep the shop's order.
    std::ranges::stable_sort(list, {}, [](const ShopDataItem* item) {
        return std::pair(user().getObjectsCountByArtikulId(item->artikulId) > 0, item->getPrice().getCount());
    });
    return list;
}

int capacityOf(const std::string& storage) { return StorageFill(storage).capacity; }

int roomIn(const std::string& storage) { return capacityOf(storage) - StorageFill(storage).count; }

// With room for 10 and 12 of its goods under way, the result is -2. What the farm will use up
// meanwhile isn't counted.
int roomToComeIn(const std::string& storage) {
    int room = roomIn(storage);
    for (const auto& [id, count] : goodsUnderWay())
        if (user().getResurceStorage(id) == storage) room -= count;
    return room;
}

}
