/*
 * Drives GameLogic through buying, placing, clearing and speeding up objects on a ShoppingFarm,
 * and compares money, goods, sent commands and logged errors afterwards. putDown prepares a record
 * as the map would hold it, and the logic is then given its objectId alone. The player starts with
 * 100 gold at time 1000.
 */
#include "Classes/GameData/StatisticsManager.h"
#include "tests/support/ShoppingFarm.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class Objects : public ShoppingFarm {
protected:
    // As the map has it when the player lets go.
    MapObjectDataBase& putDown(int artikulId) {
        // The logic finds the kind through the record, so the artikul must be set before the id is
        // passed on.
        const auto record = user.createMapObjectData(true);
        record->setArtikul(artikulId);
        record->x = 40;
        record->y = 20;
        return *record;
    }
};

TEST_F(Objects, APurchaseIsPaidToldAndCounted) {
    const MapObjectDataBase& bush = putDown(Bush);
    EXPECT_TRUE(logic.buyArtikul(bush.objectId));
    // The bush costs 30, which turns 100 gold into 70. It needs no building time, so its finishing
    // time is 0 and not 1000.
    EXPECT_EQ(user.getMoneyGold(), 70);
    EXPECT_TRUE(bush.getIsPaid() && bush.getIsPlaced());
    EXPECT_EQ(bush.getFinishBuildingTime(), 0);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("buyArtikul artikulId=3 objectId=3")));
    EXPECT_EQ(StatisticsManager::instance()->getStatistics("BUY_ARTIKUL_TYPE", "decoration"), 1);
}

TEST_F(Objects, FurtherCopiesOfAFactoryTakeTheirOwnTimeIfTheyHaveOne) {
    // The clock stays at 1000. The second mill has a time of its own and ends at 1600, while the
    // first, third and fourth take 60 seconds and end at 1060.
    for (const int seconds : {60, 600, 60, 60}) {
        const MapObjectDataBase& mill = putDown(Mill);
        ASSERT_TRUE(logic.buyArtikul(mill.objectId));
        EXPECT_EQ(mill.getFinishBuildingTime(), 1000 + seconds);
    }
}

TEST_F(Objects, WhatWasPutAwayIsPlacedForNothingAndOnlyOnce) {
    user.addToObjectsStorage(Statue);
    EXPECT_TRUE(logic.placeFromObjectsStorage(putDown(Statue).objectId));
    // One statue was stored and the first placing used it up, so a second record of the same kind
    // is refused.
    EXPECT_FALSE(logic.placeFromObjectsStorage(putDown(Statue).objectId));
    EXPECT_THAT(log.messages(), Contains("object not in storage"));
    EXPECT_EQ(user.getMoneyGold(), 100);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("moveObjectToFarm artikulId=4")));
}

TEST_F(Objects, ClearingCostsOneTool) {
    user.setResources(Record{{"9", 2}});
    EXPECT_TRUE(logic.destroyObject(Stump));
    EXPECT_EQ(user.getResources().at(kAxe), 1);
    EXPECT_THAT(takeSentCommands(), ElementsAre("destructObject objectId=2"));
}

TEST_F(Objects, WhatIsRefusedTakesAndTellsNothing) {
    EXPECT_FALSE(logic.buyArtikul(99));
    EXPECT_FALSE(logic.buyAnimal(putDown(Bush).objectId, Bench));
    EXPECT_FALSE(logic.destroyObject(Bench));
    EXPECT_FALSE(logic.speedupBuilding(Bench));
    // Four refusals leave three messages, in the order of the calls: speeding up the bench fails
    // without a word.
    EXPECT_THAT(log.messages(), ElementsAre("objectData not set for map object", "placing animal not in yard",
                                            "destruct resource not set"));

    // Without a tool the stump stays, and the player is shown what is missing.
    EXPECT_FALSE(logic.destroyObject(Stump));
    EXPECT_TRUE(isOpen("NotEnoughRes"));
    const MapObjectDataBase& statue = putDown(Statue);
    EXPECT_FALSE(logic.buyArtikul(statue.objectId));
    EXPECT_TRUE(isOpen("ConfirmGoToBank"));
    EXPECT_FALSE(statue.getIsPaid());
    EXPECT_EQ(user.getMoneyGold(), 100);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}
