#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <map>

// One production step.
class Recipe {
public:
    Recipe() = default;
    explicit Recipe(const NQ::NQAmfCpp& record);

    // Counts by resource.
    const std::map<int, int>& getProduction() const { return production_; }

private:
    std::map<int, int> production_;
};

// The recipes by id.
class RecipeData : public NQSingleton<RecipeData> {
public:
    void create(const NQ::NQAmfCpp* recipes);
    // An empty one for an unknown id.
    Recipe* getRecipeForId(int id) { return &recipes_[id]; }

private:
    std::map<int, Recipe> recipes_;
};
