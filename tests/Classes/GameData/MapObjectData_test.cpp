/*
 * Checks the record of an object on the map: how it is read, what it takes from the catalogue, and
 * how its production slots change with time. The fixture sets up four catalogue items, one upgrade
 * row and the recipes; a test then builds an object from a record, or sets its item and fills the
 * slots directly. Slot states depend on the server time, so the tests set that before they ask.
 * Slots are numbered from 1, while the vector behind them starts at 0.
 */
#include "Classes/GameData/MapObjectData.h"

#include "Classes/GameData/RecipeData.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GameTables.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

using Slots = std::vector<productInfo>;

// Lets a failed expectation show a slot as time/recipe/rain effect; without it the test library
// would print the raw bytes.
static std::ostream& operator<<(std::ostream& out, const productInfo& slot) {
    return out << slot.hTime << "/" << slot.recipeId << "/" << slot.rainGrowEffectLeft;
}

static void setTime(int time) { UserController::instance()->setServerTime(time); }

class ObjectRecordTest : public testing::Test {
protected:
    static constexpr int Bakery = 1;
    static constexpr int Tree = 2;
    static constexpr int Bed = 3;
    static constexpr int Fence = 4;

    // The bakery's upgrade points to row 60 with its three speed bonuses. Recipe 99 is listed by
    // the bakery but has no row of its own, the bed has no slotsDefault, and the fence has one
    // although it is a decoration; the tests below rest on these gaps.
    ObjectRecordTest() {
        const auto speed = [](int value) { return Record{{"bonusType", "speed"}, {"value", value}}; };
        setTable(&DataHolder::artikulUpgrades,
                 Record{{"60", Record{{"bonuses", List{speed(5), speed(10), speed(20)}}}}});
        setTable(
            &DataHolder::artikuls,
            Record{
                {"1", Record{{"title", "Bakery"},
                             {"description", "Bakes"},
                             {"flags", 5},
                             {"size", Record{{"width", 3}, {"height", 2}}},
                             {"typeInfo", Record{{"choice", "manufacture"},
                                                 {"slotsMax", 3},
                                                 {"slotsDefault", 2},
                                                 {"slotsPrice", List{Record{{"count", 1}}}},
                                                 {"recipes", List{12, 11, 13, 99}}}},
                             {"upgrade", Record{{"level", 2}, {"upgradeInfo", 60}, {"rootArtikulId", 8}}}}},
                {"2",
                 Record{{"typeInfo",
                         Record{{"choice", "tree"}, {"slotsDefault", 1}, {"stages", List{21, 22, 23, 24}}}}}},
                {"3", Record{{"typeInfo", Record{{"choice", "bed"}, {"recipes", List{11}}}}}},
                {"4", Record{{"typeInfo", Record{{"choice", "decoration"}, {"slotsDefault", 2}}}}}});
        const NQ::NQAmfCpp recipes = Record{{"11", Record{{"id", 11}, {"levelMin", 5}}},
                                            {"12", Record{{"id", 12}, {"levelMin", 9}}},
                                            {"13", Record{{"id", 13}, {"levelMin", 2}}},
                                            {"21", Record{{"id", 21}, {"harvestTime", 60}}}};
        RecipeData::instance()->create(&recipes);
    }

    // Replaces the slots that setArtikul made, so a case may have fewer or more than the two the
    // bakery starts with.
    static MapObjectDataBase bakeryWith(const Slots& slots) {
        MapObjectDataBase bakery;
        bakery.setArtikul(Bakery);
        bakery.getProducts() = slots;
        return bakery;
    }
};

TEST_F(ObjectRecordTest, IsReadFromTheServer) {
    // The present decides which cooldowns still run: the one of user 5 ends at 100 and is over,
    // the one of user 6 ends at 101 and stays.
    setTime(100);
    const MapObjectDataBase object(
        Record{{"id", 7},
               {"artikulId", Bakery},
               {"x", 4},
               {"y", 5},
               {"flags", 3},
               {"buildingTime", 200},
               {"helpMe", 1},
               {"helpUsed", 1},
               {"helped", Record{{"uid", 9}, {"socialid", Record{{"fb", "abc"}}}}},
               {"produced", Record{{"1", 11}, {"2", 12}}},
               {"production", Record{{"1", Record{{"hTime", 150}, {"recipeId", 11}}},
                                     {"2", Record{{"hTime", 160}, {"rainGrowEffectLeft", 8}}},
                                     {"3", Record{{"recipeId", 13}, {"harvestRatingEggs", 6}}}}},
               {"productionTime", 44},
               {"progress", Record{{"startTime", 90}, {"produced", 2.5}, {"reward", Record{}}}},
               {"fabricUsers", Record{{"31", 1}, {"4", 1}}},
               {"fabricUsersCooldown", Record{{"5", 100}, {"6", 101}}}});
    EXPECT_EQ(object.objectId, 7);
    EXPECT_EQ(object.getPosition(), (engine::Point{4, 5}));
    EXPECT_TRUE(object.isFlipped);
    EXPECT_EQ(object.objectFlags, 3);
    EXPECT_EQ(object.getFinishBuildingTime(), 200);
    EXPECT_TRUE(object.needsHelp);
    EXPECT_TRUE(object.helpUsed);
    EXPECT_EQ(object.helperUid, 9);
    EXPECT_EQ(object.getHelperSocialDescription().at("fb").toStr(), "abc");
    EXPECT_TRUE(object.getIsPaid());
    EXPECT_TRUE(object.getIsPlaced());
    EXPECT_THAT(object.getProduced(), ElementsAre(11, 12));
    // The three slots come from the production record and outweigh the item's slotsDefault of 2.
    // Fields a slot lacks read as time 0, recipe 0 and rain effect -1.
    ASSERT_EQ(object.getSlotsCount(), 3) << "one more than the item has from the start";
    EXPECT_EQ(*object.getProductAtSlot(1), (productInfo{150, 11, -1}));
    EXPECT_EQ(*object.getProductAtSlot(2), (productInfo{160, 0, 8}));
    EXPECT_EQ(*object.getProductAtSlot(3), (productInfo{0, 13, -1}));
    // Eggs are not kept in the slot: reading the record hands them to RatingEggHandler under the
    // object id 7 and the slot 3.
    EXPECT_EQ(RatingEggHandler::instance()->takeEggs(7, 3), 6);
    EXPECT_EQ(object.getProductionTime(), 44);
    EXPECT_EQ(object.getFabricStartTime(), 90);
    // The 2.5 from the progress record comes out as a whole 3.
    EXPECT_EQ(object.getFabricProcessedTime(), 3);
    EXPECT_TRUE(object.getIsProductionFinished());
    // The users come back as 31, 4, so they are not sorted by number.
    EXPECT_THAT(object.getFabricUsers(), ElementsAre(31, 4));
    ASSERT_EQ(object.getFabricUsersCooldown().size(), 1u);
    EXPECT_EQ(object.getFabricUsersCooldown()[0].uid, 6);
}

TEST_F(ObjectRecordTest, TakesItsItemFromTheCatalogue) {
    MapObjectDataBase bakery;
    EXPECT_EQ(bakery.getWidth(), 1);
    bakery.setArtikul(Bakery);
    EXPECT_EQ(bakery.getTitle(), "Bakery");
    EXPECT_EQ(bakery.getDescription(), "Bakes");
    // Flags 5 allow moving and destroying for resources, and refuse storage and trash.
    EXPECT_TRUE(bakery.canMove());
    EXPECT_FALSE(bakery.canMoveToStorage());
    EXPECT_TRUE(bakery.canDestroyWithResources());
    EXPECT_FALSE(bakery.canDestroyToTrash());
    EXPECT_EQ(bakery.getWidth(), 3);
    // A flipped object swaps its sides: 3 by 2 becomes 2 by 3.
    bakery.isFlipped = true;
    EXPECT_EQ(bakery.getWidth(), 2);
    EXPECT_EQ(bakery.getHeight(), 3);
    EXPECT_EQ(bakery.getSlotPricesAmf()->size(), 1);
    EXPECT_EQ(bakery.getRootArtikulId(), 8);
    // Recipe 12 opens at level 9 and is left out, while 11 opens at exactly 5 and is in. The
    // result does not keep the order of the item's list, 12, 11, 13, 99.
    EXPECT_THAT(bakery.getAvailableRecipes(5), ElementsAre(99, 13, 11)) << "an unknown one is open";
    // Level 1 takes the first bonus of the upgrade row and level 3 the last. Level 0 has none, and
    // a level past the end, such as 9, stays at the last value, 20.
    for (const auto& [level, speedup] : {std::pair(0, 0), {1, 5}, {2, 10}, {3, 20}, {9, 20}}) {
        bakery.setProductionLevel(level);
        EXPECT_EQ(bakery.getProductionSpeedup(), speedup) << level;
    }

    // A bed gets one slot though its row names no number, and the fence gets none in spite of its
    // slotsDefault of 2.
    for (const auto& [item, slots] : {std::pair(Bakery, 2), {Tree, 1}, {Bed, 1}, {Fence, 0}}) {
        EXPECT_EQ(MapObjectDataBase(Record{{"artikulId", item}}).getSlotsCount(), slots) << item;
    }
}

TEST_F(ObjectRecordTest, LacksWhatTheCatalogueDoesNotKnow) {
    const ErrorLog errors;
    // The id is kept although no row has it, and the one slot comes from the production record,
    // since there is no item to give a number.
    MapObjectDataBase unknown(Record{{"artikulId", 500}, {"production", Record{{"1", Record{}}}}});
    EXPECT_EQ(unknown.getArtikulId(), 500);
    EXPECT_EQ(unknown.getTitle(), "");
    EXPECT_EQ(unknown.getSlotsCount(), 1);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/MapObjectData:371 setArtikul");
    EXPECT_EQ(errors.entries()[0].message, "objArticulsPtr is NULL");
    // With no item there is no upgrade row to look in, so a level yields no speedup.
    unknown.setProductionLevel(3);
    EXPECT_EQ(unknown.getProductionSpeedup(), 0);
}

TEST_F(ObjectRecordTest, HasAsManySlotsAsItsItemAllows) {
    MapObjectDataBase bakery = bakeryWith(Slots(2));
    // Goes from 2 slots to the bakery's slotsMax of 3. The next call is refused: it reports an
    // error and leaves the count as it was.
    bakery.addSlot();
    const ErrorLog errors;
    bakery.addSlot();
    EXPECT_EQ(bakery.getSlotsCount(), 3);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/MapObjectData:348 addSlot");
    EXPECT_EQ(errors.entries()[0].message, "Too many slots: cur 3 max 3");
    // Slot numbers run from 1 to 3 here, so 0 and 4 lie outside and give null; callers have to
    // check for it.
    EXPECT_EQ(bakery.getProductAtSlot(0), nullptr);
    EXPECT_EQ(bakery.changeProductAtSlot(4), nullptr);
}

TEST_F(ObjectRecordTest, KnowsTheStateOfItsSlots) {
    // In the columns ready, growing and empty, -1 means that there is no such slot. Among growing
    // slots the one due first is named: with times 300 and 200 it is slot 2, with equal times slot
    // 1. Of two slots finished in the same second, slot 2 is the ready one.
    const struct {
        Slots slots;
        int now, ready, growing, empty;
    } cases[] = {
        {{{100, 1}, {100, 2}}, 150, 2, -1, -1}, {{{100, 1}, {100, 2}}, 100, 2, -1, -1},
        {{{200, 1}, {200, 2}}, 150, -1, 1, -1}, {{{90, 1}, {80, 1}, {0, 0}}, 100, 2, -1, 3},
        {{{300, 1}, {200, 2}}, 150, -1, 2, -1}, {{}, 150, -1, -1, -1},
    };
    for (const auto& [slots, now, ready, growing, empty] : cases) {
        setTime(now);
        const MapObjectDataBase bakery = bakeryWith(slots);
        EXPECT_EQ(bakery.getReadySlotNum(), ready) << testing::PrintToString(slots) << now;
        EXPECT_EQ(bakery.getGrowingSlotNum(), growing) << testing::PrintToString(slots) << now;
        EXPECT_EQ(bakery.getEmptySlotNum(), empty) << testing::PrintToString(slots) << now;
    }

    setTime(100);
    // Slot 3 has a time in the past but no recipe, so it counts as empty and not as ready. Slot 4
    // does not exist and is neither.
    const MapObjectDataBase bakery = bakeryWith({{100, 1}, {101, 1}, {99, 0}});
    EXPECT_TRUE(bakery.isSlotReady(1)) << "in that very second, as on the server";
    EXPECT_FALSE(bakery.isSlotReady(2));
    EXPECT_FALSE(bakery.isSlotReady(3));
    EXPECT_TRUE(bakery.isSlotEmpty(3));
    EXPECT_FALSE(bakery.isSlotReady(4));
    EXPECT_FALSE(bakery.isSlotEmpty(4));
    EXPECT_TRUE(bakery.isSomeSlotEmpty());
    EXPECT_FALSE(MapObjectDataBase().isSomeSlotEmpty());
}

TEST_F(ObjectRecordTest, SpeedsUpAProductAndWhatIsQueuedBehindIt) {
    const Slots queue{{100, 1}, {200, 1}, {300, 1}};
    const struct {
        int now, slot;
        // Times of the three slots afterwards. At 50, slot 2 still needs 150, so it ends now and
        // slot 3 moves from 300 to 150, while slot 1 keeps its 100. Slot 4 does not exist, and
        // nothing changes.
        std::vector<int> times;
    } cases[] = {
        {50, 1, {50, 150, 250}},
        {50, 2, {100, 50, 150}},
        {50, 4, {100, 200, 300}},
        {150, 1, {150, 200, 300}}, // it was finished already
    };
    for (const auto& [now, slot, times] : cases) {
        setTime(now);
        MapObjectDataBase bakery = bakeryWith(queue);
        bakery.speedupProduct(slot);
        for (int i = 1; i <= 3; ++i)
            EXPECT_EQ(bakery.getProductAtSlot(i)->hTime, times[i - 1]) << now << slot;
    }
    // Slot 1 holds no recipe, so there is no remaining time to take off and the product in slot 2
    // keeps its 200.
    MapObjectDataBase idle = bakeryWith({{0, 0}, {200, 1}});
    idle.speedupProduct(1);
    EXPECT_THAT(idle.getProducts(), ElementsAre(productInfo{}, productInfo{200, 1}));
}

TEST_F(ObjectRecordTest, MovesFinishedProductsOutOfTheQueue) {
    setTime(130);
    MapObjectDataBase bakery = bakeryWith({{100, 11, 4}, {120, 12}, {500, 13}});
    // The two finished recipes go to the produced list in slot order, and the growing one moves up
    // to slot 1. Emptied slots are filled in behind it, so there are still three.
    bakery.removeFinishedProductsFromQueue();
    EXPECT_THAT(bakery.getProducts(), ElementsAre(productInfo{500, 13}, productInfo{}, productInfo{}));
    // getProducedRecipe looks without taking, so the first take returns 11 again. Once the list is
    // used up, taking gives 0.
    EXPECT_EQ(bakery.getProducedRecipe(), 11);
    EXPECT_EQ(bakery.takeProducedRecipe(), 11);
    EXPECT_EQ(bakery.takeProducedRecipe(), 12);
    EXPECT_EQ(bakery.takeProducedRecipe(), 0);

    MapObjectDataBase bed = bakeryWith({{100, 7, 5}});
    bed.removeFirstProductFromQueue(1);
    // Time and recipe are cleared, but the rain effect of 5 stays with the slot for what is
    // planted next.
    EXPECT_THAT(bed.getProducts(), ElementsAre(productInfo{0, 0, 5}));
    const ErrorLog errors;
    bed.removeFirstProductFromQueue(2);
    ASSERT_EQ(errors.entries().size(), 1u);
    EXPECT_EQ(errors.entries()[0].location, "Classes/GameData/MapObjectData:274 removeFirstProductFromQueue");
    EXPECT_EQ(errors.entries()[0].message, "Harvest slot error");
}

TEST_F(ObjectRecordTest, GrowsATreeInStages) {
    setTime(100);
    MapObjectDataBase tree;
    // Without an item there are no stages to start, and this early call must not spoil the one
    // that follows setArtikul.
    tree.init();
    tree.setArtikul(Tree);
    tree.init();
    // The first stage is recipe 21 with a harvest time of 60, so it is due at 100 + 60 = 160.
    EXPECT_THAT(tree.getProducts(), ElementsAre(productInfo{160, 21}));
    // The stage is the place of the slot's recipe in the item's list, from 1. An empty slot counts
    // as the last stage, 4, and a recipe that is not in the list gives 0.
    for (const auto& [recipe, stage] : {std::pair(21, 1), {24, 4}, {0, 4}, {11, 0}}) {
        tree.changeProductAtSlot(1)->recipeId = recipe;
        EXPECT_EQ(tree.getCurrentStage(), stage) << recipe;
    }
    MapObjectDataBase bed;
    bed.setArtikul(Bed);
    bed.init();
    // A bed has no stages, so init plants nothing and its slot stays empty.
    EXPECT_EQ(bed.getCurrentStage(), 0);
    EXPECT_THAT(bed.getProducts(), ElementsAre(productInfo{}));
}
