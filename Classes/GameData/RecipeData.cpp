/*
 * Builds recipes from their AMF records and keeps them in one map ordered by id.
 * RecipeData::create fills the map, and the lookups walk it in that order, so a search for the
 * first match yields the lowest id. The two methods about costs ask UserController for the
 * player's present stock, so their answers hold only until it changes.
 */
#include "Classes/GameData/RecipeData.h"

#include "Classes/GameData/ById.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <limits>

using NQ::NQAmfCpp;

// Any other word becomes UnknownHarvest, without a report.
static Recipe::HarvestType readHarvestType(const std::string& choice) {
    if (choice == "all") return Recipe::AllProducts;
    return choice == "random" ? Recipe::RandomProduct : Recipe::UnknownHarvest;
}

Recipe::Recipe(const NQAmfCpp& record)
    : harvestExp_(record.at("harvestExp").intValue()), harvestPrice_(record.at("harvestPrice").intValue()),
      harvestPriceType_(record.at("harvestPriceType").intValue()),
      harvestTime_(record.at("harvestTime").intValue()), icon_(record.at("icon").intValue()),
      id_(record.at("id").intValue()), levelMin_(record.at("levelMin").intValue()),
      model_(record.at("model").intValue()), title_(record.at("title").toStr()),
      harvestType_(readHarvestType(record.at("production").at("choice").toStr())) {
    forEachById(record.at("costs"), [this](int resourceId, const NQAmfCpp& count) {
        costs_.emplace(resourceId, count.intValue());
    });
    const NQAmfCpp& products = record.at("production").at("resources");
    for (int i = 0; i < products.size(); ++i) {
        production_.emplace(products[i].at("id").intValue(), products[i].at("count").intValue());
    }
}

void RecipeData::create(const NQAmfCpp* recipes) {
    if (!recipes) {
        reportErrorAt("Classes/GameData/RecipeData", 65, "create",
                      "RecipeData::create called with NULL argument!");
        return;
    }
    std::map<int, Recipe> created;
    forEachById(*recipes, [&](int id, const NQAmfCpp& record) { created.emplace(id, Recipe(record)); });
    // In place, as others point to the recipes. What is gone becomes empty.
    for (auto& [id, recipe] : recipes_) recipe = created[id];
    // Adds the ids that are new. The merge moves whole map nodes and passes over ids that are
    // already there, so no recipe that was handed out changes its address.
    recipes_.merge(created);
}

const Recipe* RecipeData::getRecipeForResourceId(int resourceId) const {
    const auto found = std::find_if(recipes_.begin(), recipes_.end(), [resourceId](const auto& entry) {
        return entry.second.getProduction().contains(resourceId);
    });
    return found == recipes_.end() ? nullptr : &found->second;
}

std::vector<const Recipe*> RecipeData::getRecipesForLevelMin(int level) const {
    std::vector<const Recipe*> found;
    for (const auto& [id, recipe] : recipes_) {
        if (recipe.getLevelMin() == level) found.push_back(&recipe);
    }
    return found;
}

int RecipeData::getAvailableForSowingItemsCount(const Recipe& recipe) const {
    // The scarcest resource decides. With 7 owned at a cost of 2 and 5 owned at a cost of 3, the
    // smaller of 3 and 1 gives 1. A cost of zero sets no bound and must be skipped, as it would
    // divide by zero.
    int times = std::numeric_limits<int>::max();
    for (const auto& [resourceId, count] : recipe.getCosts()) {
        if (count != 0)
            times = std::min(times, UserController::instance()->getResourceCount(resourceId) / count);
    }
    return times;
}

int RecipeData::getResourceIfLastCrop(const Recipe& recipe) const {
    // Costs run by ascending resource id, so the lowest id is returned when several match.
    for (const auto& [resourceId, count] : recipe.getCosts()) {
        if (UserController::instance()->isLastResource(resourceId, count)) return resourceId;
    }
    return -1;
}
