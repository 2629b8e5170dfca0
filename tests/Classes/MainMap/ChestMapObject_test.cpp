/*
 * Follows a treasure chest from its arrival through its opening with a key to the payment of its
 * drop, and checks that neither key nor drop is counted twice. Each test puts chest data into the
 * user and asks the map to create the chest, then lets frames run or server time pass. Money is
 * paid by the window that opens later, so those tests run the stage between the steps.
 */
#include "Classes/MainMap/MapObjects/ChestMapObject.h"

#include "Classes/Chest/Chest.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Wheat serves as the key.
class TreasureChest : public ProducingFarm {
protected:
    TreasureChest() {
        stage.addSkeleton(ChestMapObject::kSkeleton);
        setTable(&DataHolder::chestSettings, Record{{"keyResourceId", kWheat}});
    }

    void send(const Record& drop) {
        // The chest lives until server time 1010, which pass(10) reaches in the tests below.
        user.setChestData(ChestData(Record{{"aliveTill", 1010}, {"drop", drop}}));
        map.createChest();
    }
    static Record coins(int count) { return {{"money", count}, {"moneyType", 1}}; }

    MapController& map = *MapController::instance();
    ErrorLog log;
};

TEST_F(TreasureChest, OneKeyPutsItsGoodsEvenIntoAFullStorage) {
    send({{"resourceId", kApple}, {"count", 50}});
    EXPECT_TRUE(map.openChest());
    // The second call finds the chest already opened. It takes no key, so the wheat goes from 10
    // to 9 and not to 8.
    EXPECT_FALSE(map.openChest());
    EXPECT_EQ(user.getResourceCount(kWheat), 9);
    EXPECT_EQ(user.getResourceCount(kApple), 50);
    EXPECT_EQ(user.getChestData().aliveTill, 0);
    EXPECT_THAT(takeSentCommands(), ElementsAre("openChest"));
}

TEST_F(TreasureChest, TheWindowPaysItsOwnDropOnce) {
    send(coins(70));
    map.openChest();
    stage.run(2);
    // New chest data arrives while the first window is open. The window must keep to the 70 it was
    // opened for, and the second tap must not pay again.
    send(coins(5));
    Finger::tap({10, 10});
    Finger::tap({10, 10});
    stage.run(3);
    EXPECT_EQ(user.getMoneyGold(), 70);
    EXPECT_FALSE(ChestMapObject::instance());
    EXPECT_TRUE(user.getIsAllowSwitchDayNight());
}

TEST_F(TreasureChest, AnOpenOneIsPaidWhenItsTimeRunsOut) {
    send(coins(70));
    map.openChest();
    EXPECT_FALSE(user.getIsAllowSwitchDayNight()) << "its window is still to come";
    stage.run(2);
    pass(10);
    stage.run(3);
    EXPECT_EQ(user.getMoneyGold(), 70);
    EXPECT_FALSE(Chest::existing());
    EXPECT_FALSE(ChestMapObject::instance());
}

TEST_F(TreasureChest, NoKeyIsSpentOnOneThatIsLeavingOrGone) {
    send(coins(70));
    pass(10);
    // When its time is up the chest stays on the map for a moment while it leaves. Opening is
    // refused both then and after it is gone.
    ASSERT_TRUE(ChestMapObject::instance());
    EXPECT_FALSE(map.openChest());
    stage.run(1);
    EXPECT_FALSE(ChestMapObject::instance());
    EXPECT_FALSE(map.openChest());
    EXPECT_EQ(user.getResourceCount(kWheat), 10);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(TreasureChest, ItComesOnlyToThePlayersOwnFarm) {
    user.setIsUserFarm(false);
    send(coins(70));
    EXPECT_FALSE(ChestMapObject::instance());
    user.setIsUserFarm(true);
    // The chest data stayed with the user during the visit, so loading the own farm is enough to
    // bring the chest up.
    stage.load({});
    EXPECT_TRUE(ChestMapObject::instance());
}
