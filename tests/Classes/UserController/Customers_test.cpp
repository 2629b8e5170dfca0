/*
 * Checks the parts of UserController that deal with visitors and deliveries, along with land and
 * resource drops. The server's records are passed straight to the setters, and the tests then read
 * the controller's state and the events the listener collected. Times are absolute server seconds
 * counted from 1000, and the getters turn some of them into time left. Several tests call
 * setIsUserFarm(false) to visit a friend, which changes whose data the getters answer with.
 */
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/GameTables.h"
#include "tests/support/SharedFeats.h"
#include "tests/support/StateListener.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// Guests, orders, the courier and the train.
class CustomersTest : public testing::Test {
protected:
    static constexpr int Wheat = 1;

    CustomersTest() {
        // Wheat has to be known as a silo resource for the capacity of 10 below to apply to it.
        setTable(&DataHolder::resources, Record{{"1", Record{{"storageType", "silo"}}}});
        user.setSiloCapacity(10);
        user.setServerTime(1000);
    }

    const TestFolders folders;
    UserController& user = *UserController::instance();
    StateListener listener;
};

// A guestId of 0 means nobody, both in the full list and in a single arrival. Slot 1 keeps its
// first guest when a second one is sent there, and an arrival of nobody is ignored, so the first
// event comes from the real guest in slot 2.
TEST_F(CustomersTest, AGuestComesIntoAFreeSlot) {
    const NQ::NQAmfCpp guest =
        Record{{"guestId", 4}, {"order", Record{{"resourceId", Wheat}, {"count", 3}, {"price", 25}}}};
    user.setGuests(Record{{"slots", Record{{"1", guest}, {"2", Record{{"guestId", 0}}}}}});
    user.addGuest(Record{{"slotId", 1}, {"guest", Record{{"guestId", 5}}}});
    user.addGuest(Record{{"slotId", 2}, {"guest", Record{{"guestId", 0}}}});
    EXPECT_THAT(listener.take(), IsEmpty());
    EXPECT_EQ(user.getGuestBySlot(1)->price, Money(25, Money::Gold));
    EXPECT_EQ(user.getGuestBySlot(2), nullptr);
    user.addGuest(Record{{"slotId", 2}, {"guest", guest}});
    EXPECT_THAT(listener.take(), ElementsAre("guest 2"));
}

TEST_F(CustomersTest, AnOrderNeedsGoodsAndMoney) {
    // Builds an order for count Wheat that also costs toPass coins.
    const auto order = [](int count, int toPass) {
        return Record{{"customer", 9},
                      {"resources", Record{{"1", count}}},
                      {"moneyToPass", toPass},
                      {"moneyToPassType", 1}};
    };
    user.addResource(Wheat, 5, false);
    // The 100 brilliants are there to show that they don't help: these orders want coins, and
    // there are 9.
    user.updateMoney(9, 100);
    EXPECT_EQ(user.getFinishedOrders()[1], NoOrdersAtAll);

    setTable(&DataHolder::ordersSettings, Record{{"dropCD", 60}});
    listener.take();
    // With 5 Wheat and 9 coins, slot 1 is met exactly, slot 2 lacks one Wheat, slot 3 is met to
    // the last coin and slot 4 lacks one. Slot 5 is on cooldown until 1030, slots 6 to 8 are
    // absent and count as awaited, and slot 9 lies beyond the eight that are read.
    user.setOrders(Record{{"1", order(5, 0)},
                          {"2", order(6, 0)},
                          {"3", order(5, 9)},
                          {"4", order(5, 10)},
                          {"5", Record{{"cooldown", 1030}, {"resources", Record{{"1", 1}}}}},
                          {"9", order(5, 0)}});
    EXPECT_EQ(listener.take().front(), "order 1 9");
    FinishedOrders states = user.getFinishedOrders();
    std::vector<int> seen;
    for (int slot = 1; slot <= 8; ++slot) seen.push_back(states[slot]);
    EXPECT_THAT(seen, ElementsAre(OrderCanBeCompleted, OrderLacksGoodsOrMoney, OrderCanBeCompleted,
                                  OrderLacksGoodsOrMoney, OrderIsAwaited, OrderIsAwaited, OrderIsAwaited,
                                  OrderIsAwaited));
    // The server sends the end of the cooldown, but its start is what is kept: 1030 less the
    // dropCD of 60.
    EXPECT_EQ(user.getOrderCooldown(5), 970);
    // Slot 1 could be completed a moment ago; the cooldown outweighs that.
    user.setOrderCooldown(1);
    EXPECT_EQ(user.checkOrderState(1), OrderIsAwaited);
}

// The reward needs room for all of it. With 7 in a silo of 10, the 4 Wheat would make 11, so the
// order stays done and can be tried again. With 6 they make exactly 10 and fit.
TEST_F(CustomersTest, ACompletedOrderWaitsForRoomForItsReward) {
    user.createDoneOrder(Record{{"customer", 9}, {"resourcesReward", Record{{"1", 4}}}});
    user.addResource(Wheat, 7, false);
    listener.take();
    EXPECT_FALSE(user.dropDoneOrder());
    EXPECT_TRUE(user.haveDoneOrder());
    EXPECT_THAT(listener.take(), ElementsAre("not collected"));

    user.takeResource(Wheat, 1);
    listener.take();
    EXPECT_TRUE(user.dropDoneOrder());
    EXPECT_FALSE(user.haveDoneOrder());
    EXPECT_THAT(listener.take(), ElementsAre("resource 1", "collected"));
    // Two attempts to collect leave a count of one.
    EXPECT_EQ(StatisticsManager::instance()->getStatistics("ORDER_DONE", "0"), 1);
}

// Hire time is what remains until employTimeout: 1060 - 1000 = 60. Once that has passed it is 0
// and not negative.
TEST_F(CustomersTest, TheCourierWorksAndRests) {
    const NQ::NQAmfCpp offer = Record{{"userId", 77}, {"resourceId", Wheat}, {"count", 3}, {"price", 40}};
    user.setCourier(
        Record{{"employTimeout", 1060}, {"order", Record{{"resourceId", Wheat}}}, {"bought", offer}});
    ASSERT_TRUE(user.getCourier().order && user.getCourier().bought);
    EXPECT_EQ(user.getCourier().bought->count, 3);
    EXPECT_EQ(user.getCourierHireTime(), 60);
    user.setServerTime(1061);
    EXPECT_EQ(user.getCourierHireTime(), 0);
    user.restCourier(30);
    EXPECT_EQ(user.getCourierRestTime(), 30);

    user.setCourierOrder(Record{{"resourceId", Wheat}, {"results", List{offer, offer}}});
    EXPECT_THAT(listener.take(), ElementsAre("courier order"));
    ASSERT_EQ(user.getCourier().order->results.size(), 2u);
    // The server sent the userId as a number; it is kept as text.
    EXPECT_EQ(user.getCourier().order->results[1].userId, "77");
    // Dropping the order also drops what was bought for it.
    user.dropCourierOrder();
    EXPECT_FALSE(user.getCourier().order || user.getCourier().bought);
}

// A new train is accepted when it arrives no earlier than the current one leaves. With leaving at
// 20, an arrival at 19 changes nothing and one at 20 replaces the train.
TEST_F(CustomersTest, TheNextTrainComesWhenTheLastHasLeft) {
    const SharedFeats feats;
    user.updateTrainData(Record{{"arriving", 10}, {"leaving", 20}});
    EXPECT_THAT(feats.take(), IsEmpty()) << "no train is no feat";
    // With no train there is no box left to fill, which counts as full.
    EXPECT_TRUE(user.checkIsFullTrain());

    user.setTrainData(Record{{"leaving", 20}, {"boxes", Record{{"1", Record{{"done", 1}}}}}});
    listener.take();
    user.updateTrainData(Record{{"arriving", 19}});
    EXPECT_THAT(listener.take(), IsEmpty());
    EXPECT_EQ(feats.take().size(), 1u);
    // The new train brings a box that is not done, so the full state of the old one must not carry
    // over.
    user.updateTrainData(Record{{"arriving", 20}, {"boxes", Record{{"1", Record{{"resourceId", 1}}}}}});
    EXPECT_THAT(listener.take(), ElementsAre("train"));
    EXPECT_FALSE(user.checkIsFullTrain());

    user.setIsUserFarm(false);
    user.setFriendTrain(Record{{"arriving", 500}});
    EXPECT_EQ(user.getTrainData().arriving, 500);
    EXPECT_FALSE(user.checkIsFullTrain());
}

// Without a repairTime in the settings the call does nothing. With 600, building ends at 1000 +
// 600.
TEST_F(CustomersTest, TheStationTakesItsTimeToBuild) {
    user.buildStation();
    EXPECT_THAT(listener.take(), IsEmpty());
    setTable(&DataHolder::trainSettings, Record{{"repairTime", 600}});
    user.buildStation();
    EXPECT_EQ(user.getSelfTrainData().buildingTime, 1600);
    EXPECT_THAT(listener.take(), ElementsAre("station"));
}

// addExpansion and setExpansions write to the player's own farm even during a visit, while
// haveExpansion asks about the farm on screen. So 102 is missing until the view changes back.
TEST_F(CustomersTest, BuyingLandOnAVisitGoesToTheOwnFarm) {
    user.setIsUserFarm(false);
    user.setFriendExpansions(Record{{"101", 1}});
    user.setExpansions(Record{{"101", 1}});
    user.addExpansion(102);
    EXPECT_FALSE(user.haveExpansion(102));
    user.setIsUserFarm(true);
    EXPECT_TRUE(user.haveExpansion(101) && user.haveExpansion(102));
}

// Unlike the reward of an order, a drop may exceed the capacity: 10 + 3 = 13 in a silo of 10. The
// second call finds no drop, otherwise there would be 16.
TEST_F(CustomersTest, ADropFitsIntoAFullStorage) {
    user.addResource(Wheat, 10, false);
    user.setResourceDrop(Record{{"resourceId", Wheat}, {"count", 3}});
    user.takeResourceDrop();
    user.takeResourceDrop();
    EXPECT_EQ(user.getResourceCount(Wheat), 13);
}
