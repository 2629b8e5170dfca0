/*
 * Checks how UserController books goods into the barn and the silo, and how it keeps objects that
 * are not placed on the map. The resource table assigns a storage to each good, and goods of one
 * storage share its capacity, which the fixture sets to 50 for both. Sets of goods are moved as a
 * whole or not at all, and a forced addition may exceed the capacity. The fill level also depends
 * on whose farm is on screen.
 */
#include "Classes/GameData/RecipeData.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GameTables.h"
#include "tests/support/StateListener.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

class StoragesTest : public testing::Test {
protected:
    static constexpr int Wheat = 1; // a crop
    static constexpr int Milk = 2;
    static constexpr int Plank = 3;
    static constexpr int Riddle = 4; // of no storage

    StoragesTest() {
        setTable(&DataHolder::resources, Record{{"1", Record{{"storageType", "silo"}, {"flags", 2}}},
                                                {"2", Record{{"storageType", "barn"}}},
                                                {"3", Record{{"storageType", "barn"}}},
                                                {"4", Record{{"storageType", "attic"}}}});
        user.setBarnCapacity(50);
        user.setSiloCapacity(50);
    }

    UserController& user = *UserController::instance();
};

TEST_F(StoragesTest, FillsAStorageUpToItsCapacityOrByForce) {
    StateListener listener;
    user.setResources(Record{{"2", 48}});
    // Milk and planks share the barn: 48 + 3 is over 50, while 48 + 2 fills it exactly.
    EXPECT_FALSE(user.addResource(Plank, 3, false));
    EXPECT_TRUE(user.addResource(Plank, 2, false));
    EXPECT_FALSE(user.canAddResoource(Milk, 1));
    EXPECT_TRUE(user.addResource(Milk, 1, true));
    EXPECT_EQ(user.getStorageItemsCount("barn"), 51);
    // 51 of 50 is shown as full, not as 1.02.
    EXPECT_FLOAT_EQ(user.getStorageFilledPercent("barn"), 1);
    // The refused addition and the mere question sent no event; setResources() accounts for the
    // first one.
    EXPECT_THAT(listener.take(), ElementsAre("resource 2", "resource 3", "resource 2"));
}

TEST_F(StoragesTest, TakesAllOfASetOrNothing) {
    user.setResources(Record{{"1", 5}, {"2", 60}});
    // The missing plank stands last, so wheat and milk are there to be taken before the set fails.
    // Returning 60 milk must ignore the capacity of 50, or the player would lose goods.
    EXPECT_FALSE(user.takeResources({{Wheat, 5}, {Milk, 60}, {Plank, 1}}));
    EXPECT_EQ(user.getResourceCount(Wheat), 5);
    EXPECT_EQ(user.getResourceCount(Milk), 60) << "goods above the capacity must come back too";
    EXPECT_TRUE(user.takeResources({{Wheat, 5}, {Milk, 20}}));
    EXPECT_EQ(user.getStorageItemsCount("barn"), 40);
}

TEST_F(StoragesTest, AddsAllOfASetOrNothing) {
    user.setResources(Record{{"2", 48}});
    // Milk fills the barn to 50 and the plank no longer fits, so the wheat must go as well,
    // although the silo has room for it.
    EXPECT_FALSE(user.addResources({{Wheat, 5}, {Milk, 2}, {Plank, 1}}, false));
    EXPECT_EQ(user.getResourceCount(Wheat), 0);
    EXPECT_EQ(user.getResourceCount(Milk), 48);
    EXPECT_TRUE(user.addResources({{Wheat, 5}, {Milk, 2}, {Plank, 1}}, true));
}

TEST_F(StoragesTest, NamesTheStorageThatIsTooFull) {
    user.setResources(Record{{"2", 48}});
    EXPECT_EQ(user.getFullStorageName({{Wheat, 50}, {Milk, 2}}), "");
    // Amounts are summed by storage: 48 + 1 + 2 is 51, though either good alone would fit.
    EXPECT_EQ(user.getFullStorageName({{Wheat, 50}, {Milk, 1}, {Plank, 2}}), "barn");
    EXPECT_EQ(user.getFullStorageName({{Wheat, 51}}), "silo");
    EXPECT_EQ(user.getFullStorageName({{Riddle, 51}}), "Wrong storage type");
}

TEST_F(StoragesTest, PutsWhatBelongsNowhereIntoTheSilo) {
    const ErrorLog errors;
    EXPECT_TRUE(user.addResource(Riddle, 3, false));
    // The goods weigh on the silo's total, yet asking for their own count gives 0.
    EXPECT_EQ(user.getStorageItemsCount("silo"), 3);
    EXPECT_EQ(user.getResourceCount(Riddle), 0);
    EXPECT_EQ(user.getResourceCount(99), 0);
    EXPECT_THAT(errors.messages(),
                ElementsAre("Unknown resource storage type (resource id = 4)", "resource is undef!"));
}

TEST_F(StoragesTest, ShowsTheFillOfTheFarmOnScreen) {
    user.setResources(Record{{"2", 10}});
    EXPECT_FLOAT_EQ(user.getStorageFilledPercent("barn"), 0.2f);
    user.setIsUserFarm(false);
    user.setFriendBarnItemsCount(30);
    // With a capacity of 0 the result is 0, so the 30 items are not divided by it.
    EXPECT_FLOAT_EQ(user.getStorageFilledPercent("barn"), 0) << "its capacity is not known";
    EXPECT_FLOAT_EQ(user.getStorageFilledPercent("attic"), 0);
}

TEST_F(StoragesTest, WarnsOfTheLastSeedThatNoBedIsGrowing) {
    setTable(&DataHolder::artikuls, Record{{"20", Record{{"typeInfo", Record{{"choice", "bed"}}}}}});
    const NQ::NQAmfCpp recipes = Record{
        {"5", Record{{"production", Record{{"resources", List{Record{{"id", Wheat}, {"count", 2}}}}}}}}};
    RecipeData::instance()->create(&recipes);
    user.setResources(Record{{"1", 4}, {"2", 4}});
    // Using up 4 of 4 wheat would leave none to sow; using 3 leaves one.
    EXPECT_TRUE(user.isLastResource(Wheat, 4));
    EXPECT_FALSE(user.isLastResource(Wheat, 3));
    EXPECT_FALSE(user.isLastResource(Milk, 4)) << "it is no crop";
    const NQ::NQAmfCpp slot = Record{{"hTime", 10}, {"recipeId", 5}};
    // The records suffice for this check, so no map is loaded. The slot names recipe 5, which
    // leads to wheat, so a bed is growing it and the warning is dropped.
    user.setMapObjects(
        Record{{"a", Record{{"id", 1}, {"artikulId", 20}, {"production", Record{{"1", slot}}}}}}, false);
    EXPECT_FALSE(user.isLastResource(Wheat, 4));
}

TEST_F(StoragesTest, KeepsObjectsThatAreNotPlaced) {
    user.setObjectsStorage(Record{{"11", 1}, {"12", 0}, {"nonsense", 3}});
    user.addToObjectsStorage(13);
    user.takeFromObjectsStorage(11);
    user.takeFromObjectsStorage(14);
    // An entry that is zero or falls to zero vanishes, a key that is no number is skipped, and
    // taking the absent 14 changes nothing.
    EXPECT_THAT(user.getStoredObjects(), ElementsAre(std::pair(13, 1)));
}
