#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <string>
#include <vector>

// One production step: what it costs, how long it takes and what it yields.
class Recipe {
public:
    enum HarvestType : int {
        UnknownHarvest = 0,
        RandomProduct = 1, // one of them
        AllProducts = 2,
    };

    Recipe() = default;
    explicit Recipe(const NQ::NQAmfCpp& record);

    // Their order is fixed.
    virtual int getHarvestExp() const { return harvestExp_; }
    virtual int getHarvestPrice() const { return harvestPrice_; }
    virtual int getHarvestPriceType() const { return harvestPriceType_; }
    virtual int getHarvestTime() const { return harvestTime_; } // seconds
    virtual int getIcon() const { return icon_; }
    virtual int getId() const { return id_; }
    virtual int getLevelMin() const { return levelMin_; }
    virtual int getModel() const { return model_; }
    virtual std::string getTitle() const { return title_; }
    virtual int getHarvestType() const { return harvestType_; }
    virtual ~Recipe() = default;

    // Counts by resource.
    const std::map<int, int>& getCosts() const { return costs_; }
    const std::map<int, int>& getProduction() const { return production_; }

private:
    int harvestExp_ = 0;
    int harvestPrice_ = 0;
    int harvestPriceType_ = 0;
    int harvestTime_ = 0;
    int icon_ = 0;
    int id_ = 0;
    int levelMin_ = 0;
    int model_ = 0;
    std::string title_;
    HarvestType harvestType_ = UnknownHarvest;
    std::map<int, int> costs_;
    std::map<int, int> production_;
};

// The recipes by id. A recipe keeps its place when they are read anew.
class RecipeData : public NQSingleton<RecipeData> {
public:
    void create(const NQ::NQAmfCpp* recipes);

    // Never null: an unknown id gets an empty recipe.
    const Recipe* getRecipeForId(int id) { return &recipes_[id]; }
    // The first one that produces it, or null.
    const Recipe* getRecipeForResourceId(int resourceId) const;
    // The recipes that open at exactly that level.
    std::vector<const Recipe*> getRecipesForLevelMin(int level) const;

    // How often the player can pay the costs. The largest number when there are none.
    int getAvailableForSowingItemsCount(const Recipe& recipe) const;
    // The crop of which the recipe would take the player's last, or -1.
    int getResourceIfLastCrop(const Recipe& recipe) const;

private:
    std::map<int, Recipe> recipes_;
};
