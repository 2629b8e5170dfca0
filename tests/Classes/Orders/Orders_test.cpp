/*
 * Follows an order from the board to its reward: delivering takes the goods and sends the car
 * away, the car crosses a shared crossing in both directions, and the reward is collected when it
 * is back. Until then no other order can be delivered. The tests drive this through the game
 * logic, the board's handlers and clicks on the car, and let stage.run() pass the time the car
 * needs. The sent commands show what the server is told, and takeSentCommands() is also called
 * just to discard earlier ones.
 */
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/CrossingController.h"
#include "Classes/Orders/OrdersBoard.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/TestFont.h"

#include <algorithm>

using testing::ElementsAre;
using testing::IsEmpty;

// The first order asks for 4 of the player's 10 wheat. The car needs 4 s to the crossing and 5 s over it.
class Orders : public ProducingFarm {
protected:
    Orders() {
        for (const char* const font : {"font_default.fnt", "font_caption.fnt", "font_description.fnt"})
            writeFont(font);
        // The car stands at x = 26, waits for the crossing at x = 15 and leaves towards x = -1;
        // the tests below compare carX() with these tiles. Ending a wait early costs 2 brilliants.
        setTable(&DataHolder::ordersSettings, Record{{"levelMin", 3},
                                                     {"dropCD", 60},
                                                     {"resetCDPrice", 2},
                                                     {"resetCDPriceType", 2},
                                                     {"carArtikulId", +Bed},
                                                     {"carStayX", 26},
                                                     {"carStayY", 12},
                                                     {"carCrossX", 15},
                                                     {"carCrossY", 6},
                                                     {"carDriveX", -1},
                                                     {"carDriveY", 6}});
        user.newOrder(1, order());
    }

    // Adds the usual customer and the 4 wheat to the given fields. Both are overwritten if they
    // are passed in, so an order for other goods has to be written out in full.
    static Record order(Record more = {}) {
        more["customer"] = 1;
        more["resources"] = Record{{"1", 4}};
        return more;
    }
    static CarMapObject& car() { return *MapController::instance()->getCar(); }
    // The button that sends the car is the only one that ever dims.
    static int opacityOfDimmestButton() {
        // Starting from full opacity makes the result 255 when no button is dimmed.
        int opacity = 255;
        for (const auto& child : OrdersBoard::existing()->buttonsController->getChildren()) {
            if (const auto* const button = dynamic_cast<ScaleButton*>(child.get()))
                opacity = std::min<int>(opacity, button->getOpacity());
        }
        return opacity;
    }
    static int carX() { return car().getObjectData()->x; }

    CrossingController& crossing = *CrossingController::instance();
};

TEST_F(Orders, ARefusedDeliveryTakesNothing) {
    user.updateMoney(40, 0);
    // The clock stands at 1000. Slot 2 also wants an apple, slot 3 costs 50 gold of which the
    // player has 40, slot 4 ran out at 999, slot 5 is waiting until 1030, and slot 6 has no order
    // at all. No slot may take goods or money before its refusal.
    user.newOrder(2, Record{{"customer", 1}, {"resources", Record{{"1", 4}, {"2", 1}}}});
    user.newOrder(3, order({{"moneyToPass", 50}, {"moneyToPassType", 1}}));
    user.newOrder(4, order({{"expires", 999}}));
    user.newOrder(5, Record{{"cooldown", 1030}});
    for (int slot = 2; slot <= 6; ++slot) EXPECT_FALSE(logic.completeOrder(slot)) << slot;
    EXPECT_EQ(user.getResourceCount(kWheat), 10);
    EXPECT_EQ(user.getMoneyGold(), 40);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Orders, OneIsDeliveredOnceAndNotOverTheLastReward) {
    // An order still counts at the very second it expires. It takes 4 of the 10 wheat and 3 of the
    // 10 brilliants.
    user.newOrder(2, order({{"expires", 1000}, {"moneyToPass", 3}, {"moneyToPassType", 2}}));
    EXPECT_TRUE(logic.completeOrder(2)) << "in its last second";
    EXPECT_EQ(user.getResourceCount(kWheat), 6);
    EXPECT_EQ(user.getMoneyBrilliant(), 7);
    // Order 1 could be paid for, but the reward of order 2 has not been collected and would be
    // overwritten.
    EXPECT_FALSE(logic.completeOrder(1));
    EXPECT_TRUE(logic.collectOrderReward());
    // The reward is out of the way now, so this refusal comes from the slot: its order is already
    // delivered.
    EXPECT_FALSE(logic.completeOrder(2));
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeOrder slotId=2", "completeOrderGetReward"));
}

TEST_F(Orders, TheCarWaitsAtTheCrossingBothWaysAndComesBackWithTheReward) {
    // Holding the crossing from outside makes it busy, as if something else were on it. The car
    // arrives after 4 s and is still at x = 15 after 10 s.
    crossing.retainCross();
    logic.completeOrder(1);
    stage.run(10);
    EXPECT_EQ(carX(), 15);
    crossing.releaseCross();
    // The car takes the freed crossing within this time and occupies it itself; the 5 s it needs
    // to get over are past after the next run.
    stage.run(1.1f);
    EXPECT_FALSE(crossing.getIsEmpty());
    stage.run(5.5f);
    EXPECT_FALSE(car().isVisible());
    EXPECT_TRUE(crossing.getIsEmpty());

    // The same on the way back: the car stops beyond the crossing, at x = -5, and a click there
    // must not hand out the reward.
    crossing.retainCross();
    stage.run(10);
    EXPECT_EQ(carX(), -5);
    takeSentCommands();
    car().onClick(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    crossing.releaseCross();
    // Crossing and the way home take 5 + 4 = 9 s, so the car is parked again.
    stage.run(12);
    EXPECT_EQ(carX(), 26);
    EXPECT_TRUE(crossing.getIsEmpty());
    car().onClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeOrderGetReward"));
    EXPECT_TRUE(car().isEmpty());
}

TEST_F(Orders, AReloadOnTheCrossingFreesItAndKeepsTheReward) {
    logic.completeOrder(1);
    // The car is on the crossing from 4 s to 9 s after it sets off. Loading in between must
    // release the crossing, or it would stay busy with no car on it.
    stage.run(6);
    ASSERT_FALSE(crossing.getIsEmpty());
    stage.load({});
    EXPECT_TRUE(crossing.getIsEmpty());
    EXPECT_TRUE(car().isWaitCollect());
}

// Repeated taps count once: the second drop finds the order already gone, and the second payment
// finds no wait left, even after the page was refreshed. Each round costs 2 brilliants, leaving 8
// and then 6, and the new order at its end gives the next round something to drop.
TEST_F(Orders, TheEndOfAWaitIsPaidOnce) {
    OrdersBoard::show();
    OrdersBoard& board = *OrdersBoard::existing();
    for (int round = 1; round <= 2; ++round) {
        board.onDropOrder(nullptr);
        board.onDropOrder(nullptr);
        board.onAccelerate(nullptr);
        board.updatePage();
        board.onAccelerate(nullptr);
        EXPECT_THAT(takeSentCommands(), ElementsAre("dropOrder slotId=1", "resetOrderCD slotId=1"));
        EXPECT_EQ(user.getMoneyBrilliant(), 10 - 2 * round);
        user.newOrder(1, order());
    }
}

TEST_F(Orders, AWaitThatIsOverIsNotPaidFor) {
    OrdersBoard::show();
    OrdersBoard::existing()->onDropOrder(nullptr);
    // Moves the clock far past the dropCD of 60 without running the stage, so the tap comes before
    // the board has had a frame to notice. It must go by the clock and charge nothing.
    user.setServerTime(user.getServerTime() + 90000);
    OrdersBoard::existing()->onAccelerate(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("dropOrder slotId=1"));
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
}

TEST_F(Orders, TheBoardStaysShutUntilThereIsAnOrderAndDeliversNoneWithoutTheCar) {
    logic.completeOrder(1);
    takeSentCommands();
    // Slot 1 was the only one filled, and delivering it has emptied the board.
    OrdersBoard::show();
    EXPECT_EQ(OrdersBoard::existing(), nullptr);
    user.newOrder(1, order());
    OrdersBoard::show();
    ASSERT_NE(OrdersBoard::existing(), nullptr);
    stage.run(1);
    // The car is still away, so its button is dimmed and a tap sends nothing.
    EXPECT_EQ(opacityOfDimmestButton(), 77);
    OrdersBoard::existing()->onCompleteOrder(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    // The round trip takes 2 * (4 + 5) = 18 s. The same button now collects the waiting reward
    // first and then delivers, which closes the board.
    stage.run(25);
    ASSERT_NE(OrdersBoard::existing(), nullptr);
    EXPECT_EQ(opacityOfDimmestButton(), 255);
    OrdersBoard::existing()->onCompleteOrder(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeOrderGetReward", "completeOrder slotId=1"));
    EXPECT_EQ(OrdersBoard::existing(), nullptr);
}

TEST_F(Orders, ARewardWithoutRoomStaysOnTheCarAndHoldsUpTheNextOrder) {
    // A finished order is placed in the user's data, and loading puts its reward on the car. With
    // 10 wheat in a silo for 20, the 11 apples are one too many.
    user.createDoneOrder(order({{"resourcesReward", Record{{"2", 11}}}}));
    stage.load({});
    user.setSiloCapacity(20);
    takeSentCommands();
    // The click can't collect, so it opens the board and shows one message instead.
    car().onClick(nullptr);
    ASSERT_NE(OrdersBoard::existing(), nullptr);
    EXPECT_EQ(MapMessageController::instance()->getChildren().count(), 1);
    OrdersBoard::existing()->onCompleteOrder(nullptr);
    ASSERT_NE(OrdersBoard::existing(), nullptr);
    EXPECT_TRUE(car().isWaitCollect());
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    // One wheat less makes it fit exactly, 9 + 11 = 20, and one tap collects the reward and then
    // delivers order 1.
    user.takeResource(kWheat, 1);
    OrdersBoard::existing()->onCompleteOrder(nullptr);
    EXPECT_EQ(user.getResourceCount(kApple), 11);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeOrderGetReward", "completeOrder slotId=1"));
}
