/*
 * Takes beds, yards, factories and trees through starting, speeding up and harvesting, with the
 * server time set by hand. A slot holds the time at which its product is ready and the recipe.
 * Beds, yards and trees are harvested from the slot itself, while a factory's products must first
 * leave its queue and are then taken through slot 0. Refused calls have to leave slots, goods,
 * money and sent commands as they were.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "tests/support/ProducingFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

using Production = ProducingFarm;

TEST_F(Production, ABedTakesItsSeedAndGivesTheHarvestFromItsSecondOn) {
    // A leftover from an earlier product; starting a new one must put it back to -1.
    slot(Bed).rainGrowEffectLeft = 7;
    ASSERT_TRUE(logic.startProduction(Bed, Wheat, 1));
    // Wheat takes 600 seconds in a bed, so a start at 1000 is ready at 1600. At 1599 the harvest
    // is refused, and at 1600 it succeeds.
    EXPECT_EQ(slot(Bed), (productInfo{1600, Wheat, -1}));
    EXPECT_EQ(user.getResourceCount(kWheat), 9);

    user.setServerTime(1599);
    EXPECT_FALSE(logic.harvestProduction(Bed, 1));
    user.setServerTime(1600);
    ASSERT_TRUE(logic.harvestProduction(Bed, 1));
    EXPECT_FALSE(logic.harvestProduction(Bed, 1));
    EXPECT_EQ(slot(Bed), productInfo());
    // One of the 10 wheat was sown and two are reaped: 10 - 1 + 2 = 11.
    EXPECT_EQ(user.getResourceCount(kWheat), 11);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre(StartsWith("startProduction"), StartsWith("harvestProduction")));
    EXPECT_EQ(StatisticsManager::instance()->getStatistics("RECIPE_START", "11"), 1);
    EXPECT_EQ(StatisticsManager::instance()->getStatistics("RESOURCE_COLLECTED", "1"), 2);
}

TEST_F(Production, WhatMakesNoSenseChangesNothing) {
    slot(Yard, 1) = {900, Wheat};
    slot(Yard, 2) = {900, Unknown};
    slot(Yard, 3) = {2000, Unknown};
    slot(Factory) = {900, Bread};
    // A copy of the slots as they were set up, to compare with once all the refused calls are
    // over.
    const std::vector<productInfo> animals = record(Yard).getProducts();
    const ErrorLog log;

    EXPECT_FALSE(logic.startProduction(99, Wheat, 1));
    EXPECT_FALSE(logic.startProduction(Yard, Wheat, 1));
    EXPECT_THAT(log.messages(), ElementsAre("object hasn't slots", "slot not emply"));
    EXPECT_FALSE(logic.startProduction(Bed, Unknown, 1));
    // Slots of a yard count from 1 to 3, so these lie just outside at both ends.
    for (const int outside : {-1, 0, 4}) {
        EXPECT_FALSE(logic.startProduction(Yard, Wheat, outside));
        EXPECT_FALSE(logic.harvestProduction(Yard, outside));
        EXPECT_FALSE(logic.speedupProduction(Yard, outside));
    }
    // The time of slot 2 has passed and that of slot 3 has not, so each call fails because of the
    // unknown recipe and not because of the clock.
    EXPECT_FALSE(logic.harvestProduction(Yard, 2));
    EXPECT_FALSE(logic.speedupProduction(Yard, 3));
    // It would stay in the queue, and could be taken for ever.
    EXPECT_FALSE(logic.harvestProduction(Factory, 1));

    EXPECT_EQ(record(Yard).getProducts(), animals);
    EXPECT_EQ(user.getResources(), (std::map<int, int>{{kWheat, 10}}));
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Production, WhatIsShortIsToldAndNothingIsTaken) {
    user.setResources(Record{{"2", 19}});
    user.updateMoney(100, 3);
    slot(Yard, 1) = {900, Wheat};
    slot(Yard, 2) = {2000, Wheat};

    // The product has been ready since 900, so its time is not what holds this harvest back.
    EXPECT_FALSE(logic.harvestProduction(Yard, 1));
    EXPECT_FALSE(logic.startProduction(Yard, Wheat, 3));
    EXPECT_TRUE(NotEnoughRes::existing());
    EXPECT_FALSE(logic.speedupProduction(Yard, 2));
    ASSERT_TRUE(ConfirmGoToBank::existing());
    // The speedup is paid in brilliants, so the 100 gold do not help and the bank must not be
    // opened for gold.
    EXPECT_FALSE(ConfirmGoToBank::existing()->getIsGold());

    EXPECT_THAT(record(Yard).getProducts(),
                ElementsAre(productInfo{900, Wheat}, productInfo{2000, Wheat}, productInfo()));
    EXPECT_EQ(user.getMoneyBrilliant(), 3);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Production, AFactoryWorksThroughItsQueueAtItsOwnSpeed) {
    logic.startProduction(Factory, Wheat, 1);
    logic.startProduction(Factory, Bread, 2);
    user.setServerTime(1500);
    logic.startProduction(Factory, Wheat, 3);
    // Here wheat takes 402 seconds and bread 403, one after the other: 1000 + 402 = 1402, + 403 =
    // 1805, + 402 = 2207. The third start at 1500 lines up behind the bread and does not count
    // from the clock.
    EXPECT_THAT(record(Factory).getProducts(),
                ElementsAre(productInfo{1402, Wheat}, productInfo{1805, Bread}, productInfo{2207, Wheat}));

    ASSERT_TRUE(logic.speedupProduction(Factory, 2));
    // The bread is finished at 1500 and not at 1805, so the wheat behind it moves forward by the
    // same 305 seconds, from 2207 to 1902.
    EXPECT_EQ(slot(Factory, 3).hTime, 1902);
    EXPECT_FALSE(logic.harvestProduction(Factory, 0));
    record(Factory).removeFinishedProductsFromQueue();
    EXPECT_TRUE(logic.harvestProduction(Factory, 0));
    // Products come out in the order in which they were made: first the wheat, which gives no
    // apples, then the bread.
    EXPECT_EQ(user.getResourceCount(kApple), 0);
    EXPECT_TRUE(logic.harvestProduction(Factory, 0));
    EXPECT_EQ(user.getResourceCount(kApple), 2);
    EXPECT_FALSE(logic.harvestProduction(Factory, 0));
    // Both finished products count with their full time, although the bread was sped up.
    EXPECT_EQ(record(Factory).getProductionTime(), 402 + 403);
}

TEST_F(Production, AFactoryMakesUpForAShortPauseOnly) {
    setTable(&DataHolder::settings, Record{{"quickReloadPeriod", 300}});
    // The pause from 700 to 1000 is exactly the 300 seconds allowed, so the next product counts
    // from 700 and ends at 1102. A second more, from 699, and it counts from the clock: 1000 + 402
    // = 1402.
    slot(Factory, 1) = {700, Wheat};
    logic.startProduction(Factory, Wheat, 2);
    EXPECT_EQ(slot(Factory, 2).hTime, 1102);
    slot(Factory, 1) = {699, Wheat};
    slot(Factory, 2) = {};
    logic.startProduction(Factory, Wheat, 2);
    EXPECT_EQ(slot(Factory, 2).hTime, 1402);
}

TEST_F(Production, AProductBehindAnEmptySlotTakesItsTimeAllTheSame) {
    logic.startProduction(Factory, Wheat, 2);
    EXPECT_EQ(slot(Factory, 2).hTime, 1402);
}

TEST_F(Production, ATreeGoesThroughItsStagesAndThenBearsNoMore) {
    slot(Tree) = {900, FirstApples};
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    // The harvest of the first stage puts the second into the same slot; after the second the slot
    // is empty.
    EXPECT_EQ(slot(Tree), (productInfo{1200, SecondApples}));
    user.setServerTime(1201);
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    EXPECT_EQ(slot(Tree), productInfo());
    EXPECT_EQ(user.getResourceCount(kApple), 4);
}

TEST_F(Production, TheLastSecondCostsTheWholePriceAndIsPaidOnce) {
    slot(Bed) = {1001, Wheat};
    EXPECT_TRUE(logic.speedupProduction(Bed, 1));
    EXPECT_FALSE(logic.speedupProduction(Bed, 1));
    EXPECT_EQ(slot(Bed).hTime, 1000);
    // One second is left and the price is still 4 of the 10 brilliants. The second call finds the
    // product ready and takes nothing.
    EXPECT_EQ(user.getMoneyBrilliant(), 6);
    EXPECT_THAT(takeSentCommands(), ElementsAre("speedUpProduction objectId=1 slot=1"));
}
