#pragma once

#include "NQ/NQSingleton.h"

#include <map>

// One production step.
class Recipe {
public:
    // Counts by resource.
    const std::map<int, int>& getProduction() const { return production_; }
    std::map<int, int> production_;
};

// The recipes by id.
class RecipeData : public NQSingleton<RecipeData> {
public:
    Recipe* getRecipeForId(int id) { return &recipes_[id]; }

private:
    std::map<int, Recipe> recipes_;
};
