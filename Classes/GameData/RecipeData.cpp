#include "Classes/GameData/RecipeData.h"

#include "Classes/GameData/ById.h"
#include "NQ/ErrorReport.h"

using NQ::NQAmfCpp;

Recipe::Recipe(const NQAmfCpp& record) {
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
    recipes_.clear();
    forEachById(*recipes, [this](int id, const NQAmfCpp& record) { recipes_.emplace(id, Recipe(record)); });
}
