/*
 * Checks how recipes are read from a table, looked up, and weighed against what the player owns.
 * Each test loads its own small table into the RecipeData singleton through load, except the last,
 * which makes recipes directly and changes the player's resources instead. Pointers to recipes
 * stay good when a table is loaded again, and the code that holds them depends on it.
 */
#include "Classes/GameData/RecipeData.h"

#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

#include <limits>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

static constexpr int Wheat = 1; // a crop
static constexpr int Milk = 2;
static constexpr int Flour = 3;

// A production record that yields one kind of resource, in the list form that the recipes read.
static Record products(int resourceId, int count) {
    return {{"choice", "all"}, {"resources", List{Record{{"id", resourceId}, {"count", count}}}}};
}

class RecipesTest : public testing::Test {
protected:
    RecipesTest() {
        // Wheat has flags 2 and milk has none; this makes wheat a crop for getResourceIfLastCrop.
        setTable(&DataHolder::resources, Record{{"1", Record{{"storageType", "silo"}, {"flags", 2}}},
                                                {"2", Record{{"storageType", "barn"}}}});
    }
    // The table is often a temporary that ends with the calling statement, so what the tests read
    // later must have been taken over by create.
    void load(const NQ::NQAmfCpp& table) { recipes.create(&table); }

    RecipeData& recipes = *RecipeData::instance();
};

TEST_F(RecipesTest, AreReadFromTheirRecords) {
    load(Record{{"12", Record{{"harvestExp", 4},
                              {"harvestPrice", 5},
                              {"harvestPriceType", 2},
                              {"harvestTime", 60},
                              {"icon", 70},
                              {"id", 13},
                              {"levelMin", 8},
                              {"model", 9},
                              {"title", "Bread"},
                              {"costs", Record{{"1", 3}, {"2", 1}}},
                              {"production", products(Flour, 2)}}}});
    // Found by its key in the table, 12, and not by the id field, which is 13 to tell the two
    // apart.
    const Recipe& bread = *recipes.getRecipeForId(12);
    EXPECT_EQ(bread.getHarvestExp(), 4);
    EXPECT_EQ(bread.getHarvestPrice(), 5);
    EXPECT_EQ(bread.getHarvestPriceType(), 2);
    EXPECT_EQ(bread.getHarvestTime(), 60);
    EXPECT_EQ(bread.getIcon(), 70);
    EXPECT_EQ(bread.getId(), 13);
    EXPECT_EQ(bread.getLevelMin(), 8);
    EXPECT_EQ(bread.getModel(), 9);
    EXPECT_EQ(bread.getTitle(), "Bread");
    EXPECT_THAT(bread.getCosts(), ElementsAre(Pair(Wheat, 3), Pair(Milk, 1)));
    EXPECT_THAT(bread.getProduction(), ElementsAre(Pair(Flour, 2)));
    // The word has to match in full and in case: "All" and "allergic" give 0 like any unknown
    // choice.
    for (const auto& [choice, type] : {std::pair("all", 2), {"random", 1}, {"All", 0}, {"allergic", 0}}) {
        const NQ::NQAmfCpp record = Record{{"production", Record{{"choice", choice}}}};
        EXPECT_EQ(Recipe(record).getHarvestType(), type) << choice;
    }
}

TEST_F(RecipesTest, AreFoundByWhatTheyGiveAndWhenTheyOpen) {
    load(Record{{"10", Record{{"id", 10}, {"levelMin", 2}, {"production", products(Flour, 1)}}},
                {"9", Record{{"id", 9}, {"levelMin", 2}, {"production", products(Flour, 1)}}},
                {"5", Record{{"id", 5}, {"levelMin", 3}, {"production", products(Milk, 1)}}}});
    // Recipes 9 and 10 both give flour, and the lower number wins. As text "10" would come before
    // "9", so the ids must be ordered as numbers.
    EXPECT_EQ(recipes.getRecipeForResourceId(Flour)->getId(), 9);
    EXPECT_EQ(recipes.getRecipeForResourceId(Wheat), nullptr);
    EXPECT_THAT(recipes.getRecipesForLevelMin(2),
                ElementsAre(recipes.getRecipeForId(9), recipes.getRecipeForId(10)));
    // An unknown id gives an empty recipe and not null, unlike the search by resource above.
    EXPECT_EQ(recipes.getRecipeForId(999)->getHarvestTime(), 0);
}

TEST_F(RecipesTest, KeepTheirPlacesWhenTheyAreReadAnew) {
    load(Record{{"5", Record{{"title", "Bread"}}}, {"6", Record{{"title", "Jam"}}}});
    const Recipe* const bread = recipes.getRecipeForId(5);
    const Recipe* const jam = recipes.getRecipeForId(6);
    // Recipe 5 is overwritten in place. Recipe 6 is missing from the new table and is emptied, not
    // removed, so the pointer to it can still be read.
    load(Record{{"5", Record{{"title", "Rolls"}}}, {"7", Record{{"title", "Cake"}}}});
    EXPECT_EQ(bread->getTitle(), "Rolls");
    EXPECT_EQ(jam->getTitle(), "");
    EXPECT_EQ(recipes.getRecipeForId(7)->getTitle(), "Cake");

    const ErrorLog errors;
    // Null is reported and leaves the loaded recipes as they were.
    recipes.create(nullptr);
    EXPECT_EQ(bread->getTitle(), "Rolls");
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/RecipeData:65 create");
    EXPECT_EQ(errors.entries()[0].message, "RecipeData::create called with NULL argument!");
}

TEST_F(RecipesTest, CostWhatThePlayerHas) {
    const auto costing = [](const Record& costs) { return Recipe(Record{{"costs", costs}}); };
    UserController& user = *UserController::instance();
    user.setResources(Record{{"1", 10}, {"2", 3}});
    // The scarcest resource decides: 10 / 3 = 3 by wheat, but 3 / 2 = 1 by milk.
    EXPECT_EQ(recipes.getAvailableForSowingItemsCount(costing({{"1", 3}, {"2", 2}})), 1);
    EXPECT_EQ(recipes.getAvailableForSowingItemsCount(costing({{"1", 3}})), 3);
    // A cost of 0 sets no limit and must not be divided by.
    EXPECT_EQ(recipes.getAvailableForSowingItemsCount(costing({{"1", 0}})), std::numeric_limits<int>::max());
    // Paying 10 uses up the wheat, so its id is returned. Milk runs out as well, but it is no
    // crop, which is why the next case, leaving one wheat, gives -1.
    EXPECT_EQ(recipes.getResourceIfLastCrop(costing({{"1", 10}, {"2", 3}})), Wheat);
    EXPECT_EQ(recipes.getResourceIfLastCrop(costing({{"1", 9}, {"2", 3}})), -1);
    // Changes the player's stock, so the expectations that need 3 milk have to come before it.
    user.takeResource(Milk, 3);
    EXPECT_EQ(recipes.getAvailableForSowingItemsCount(costing({{"1", 3}, {"2", 2}})), 0);
}
