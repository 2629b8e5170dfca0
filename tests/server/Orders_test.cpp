/*
 * Checks the townspeople's orders: what they ask for, when they come and how a delivery is paid.
 * An order sits in a numbered slot of the farm's record; completeOrder takes the goods,
 * completeOrderGetReward hands out the payment, and dropOrder starts a wait that resetOrderCD ends
 * for brilliants. The tests write orders into the plan or let the game bring them, and then read
 * the stored farm.
 */
#include "server/rules/Demand.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

using server::Currency;
using server::Goods;

class Orders : public Village {
protected:
    static constexpr int kWheat = 101;
    static constexpr int kGrainFeed = 141;
    static constexpr int kHayMix = 142;
    static constexpr int kPlank = 171;

    // Ann has 10 wheat, 100 coins and 3 brilliants.
    void settle(int level, const std::string& more = "") {
        // `more` is pasted in before "objects", so a caller that gives it has to end it with a
        // comma.
        usePlan(
            R"({"level": )" + std::to_string(level) + R"(, "money": {"1": 100, "2": 3}, )" + more +
            R"("objects": {"barn": {"artikulId": 331}, "silo": {"artikulId": 341}}, "resources": {"101": 10}})");
        ann = newPlayer("ann");
    }
    // The first slot asks for that much wheat and 30 coins, runs out in 100 s, and gives planks.
    void settleWithSpecialOrder(int wheat = 4, int planks = 1) {
        // The 30 coins are taken at the delivery, 100 - 30 = 70. The 50 coins, the 7 experience
        // and the planks come at the collection, 70 + 50 = 120.
        settle(
            5,
            R"("orders": {"1": {"customer": 1, "money": 50, "exp": 7, "moneyToPass": 30, "moneyToPassType": 1,
            "expires": )" +
                std::to_string(now + 100) + R"(, "resources": {"101": )" + std::to_string(wheat) +
                R"(}, "resourcesReward": {"171": )" + std::to_string(planks) + "}}}, ");
    }

    Value order(int slot) { return farm().record.at("orders").at(server::keyOf(slot)); }
    server::Farm farm() { return farmOf(ann->uid); }
    bool isRefused(const char* command, int slot = 1) {
        // A refusal leaves the stored farm the same to the last byte, money and goods included. A
        // command that isn't refused has its full effect, also when the test merely asks.
        const std::string before = bytesOf(ann->uid);
        send(ann, command, {{"slotId", slot}});
        return bytesOf(ann->uid) == before;
    }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }

    Player ann;
};

TEST_F(Orders, DemandIsWhatThePlayerCanMakeAndPaysMoreThanItsWorth) {
    const server::Tables tables(PACKAGE);
    server::Chance chance(1);
    for (int level = 4; level <= tables.highestLevel(); ++level) {
        const Goods goods = drawDemand(tables, chance, level, 4);
        EXPECT_EQ(goods.size(), 4u);
        for (const auto& [id, count] : goods) {
            EXPECT_LE(tables.resource(id).at("levelMin").intValue(), level);
            EXPECT_LT(id, kPlank) << "no farm makes it";
            EXPECT_TRUE(id != kGrainFeed && id != kHayMix) << "townspeople don't eat it";
            EXPECT_GE(count, 1);
        }
        EXPECT_GT(fairPay(tables, chance, goods).coins, worthOf(tables, goods));
    }
}

// With all that is made of it.
static double milkIn(const server::Tables& tables, int good, double count) {
    // Goes down from a good to the milk in it: 3 of a good that costs 2 milk give 3 × 2 = 6. A
    // good that no recipe makes counts as 0.
    constexpr int kMilk = 132;
    if (good == kMilk) return count;
    double milk = 0;
    for (const auto& [key, recipe] : tables["recipes"]) {
        // The first recipe whose first product is the good decides, and the break leaves out any
        // others.
        if (recipe.at("production").at("resources")[0].at("id").intValue() != good) continue;
        // A recipe may cost some of its own product; without the check on `id` the recursion would
        // never end.
        for (const auto& [id, each] : server::goodsOf(recipe.at("costs")))
            if (id != good) milk += milkIn(tables, id, each * count);
        break;
    }
    return milk;
}

TEST_F(Orders, TogetherTheyAskForNoMoreThanTheFarmCanMake) {
    const server::Tables tables(PACKAGE);
    usePlan(R"({"like": "estate", "level": 31})");
    for (int board = 0; board < 10; ++board) {
        ann = newPlayer("ann" + std::to_string(board));
        pass(0);
        const Value orders = farm().record.at("orders");
        ASSERT_EQ(orders.size(), 8);
        double milk = 0;
        for (const auto& [slot, order] : orders)
            for (const auto& [id, count] : server::goodsOf(order.at("resources")))
                milk += milkIn(tables, id, count);
        EXPECT_LE(milk, 20) << "he has four cows";
    }
}

TEST_F(Orders, NoneComesBelowTheirLevel) {
    settle(3);
    send(ann, "checkTutorialStep", {{"step", 53}});
    pass(3600);
    EXPECT_TRUE(order(1).isUndef());
}

TEST_F(Orders, TheFirstOneComesWithTheLessonOfTheCar) {
    settle(4);
    pass(10);
    EXPECT_TRUE(order(1).isUndef());
    send(ann, "checkTutorialStep", {{"step", 53}});
    pass(0);
    EXPECT_EQ(eventIn(ann->messages.back(), "newOrder").at("slotId").intValue(), 1);
    EXPECT_FALSE(isRefused("completeOrder")) << "it asks for a little wheat";
}

TEST_F(Orders, TheyDoNotWaitForTheLessonForEver) {
    settle(4);
    // Ann doesn't take the lesson here, and after a minute three orders have come all the same.
    pass(60);
    EXPECT_EQ(farm().record.at("orders").size(), 3);
}

TEST_F(Orders, ADeliveryIsPaidOnceWhenItsRewardIsCollected) {
    settleWithSpecialOrder();
    const int exp = farm().exp();
    EXPECT_TRUE(isRefused("completeOrderGetReward"));
    const Value reply = send(ann, "completeOrder", {{"slotId", 1}});
    // The slot gets its next order with the reply, while the reward of the old one is still to be
    // collected.
    EXPECT_TRUE(eventIn(reply, "newOrder").at("order").isSet("resources"));
    EXPECT_EQ(farm().stock(kWheat), 6);
    EXPECT_EQ(farm().money(Currency::Coins), 70);

    send(ann, "completeOrderGetReward");
    EXPECT_EQ(farm().money(Currency::Coins), 120);
    EXPECT_EQ(farm().exp(), exp + 7);
    EXPECT_EQ(farm().stock(kPlank), 1);
    EXPECT_TRUE(isRefused("completeOrderGetReward"));
}

TEST_F(Orders, TheCarTakesOneOrderAtATime) {
    const std::string small = R"({"customer": 1, "money": 5, "resources": {"101": 1}})";
    settle(5, R"("orders": {"1": )" + small + R"(, "2": )" + small + "}, ");
    EXPECT_FALSE(isRefused("completeOrder", 1));
    // Ann has wheat for both; it is the uncollected reward of the first that holds the car.
    EXPECT_TRUE(isRefused("completeOrder", 2));
}

TEST_F(Orders, ARewardWaitsForRoom) {
    settleWithSpecialOrder(4, 1000);
    send(ann, "completeOrder", {{"slotId", 1}});
    // The planks don't fit into the barn, and the coins and the experience wait with them.
    EXPECT_TRUE(isRefused("completeOrderGetReward"));
}

TEST_F(Orders, WhatCannotBeDoneChangesNothing) {
    // 11 wheat is one more than Ann has. An order that runs out can't be dropped, without a wait
    // there is nothing to speed up, and slot 9 holds no order.
    settleWithSpecialOrder(11);
    for (const char* const command : {"completeOrder", "dropOrder", "resetOrderCD"}) {
        EXPECT_TRUE(isRefused(command, 1)) << command;
        EXPECT_TRUE(isRefused(command, 9)) << command;
    }
}

TEST_F(Orders, ASpecialOneRunsOutAndIsReplaced) {
    settleWithSpecialOrder();
    pass(101);
    EXPECT_TRUE(isRefused("completeOrder"));
    pass(5);
    EXPECT_FALSE(order(1).isSet("expires"));
}

TEST_F(Orders, ADroppedOneIsReplacedAfterTheWaitOrForAPrice) {
    settle(5);
    for (const int slot : {1, 2, 3}) send(ann, "dropOrder", {{"slotId", slot}});
    EXPECT_TRUE(isRefused("completeOrder"));
    // 2 of the 3 brilliants go for slot 1, so the one left is too little for slot 2, which waits
    // its full 1200 seconds.
    send(ann, "resetOrderCD", {{"slotId", 1}});
    EXPECT_TRUE(order(1).isSet("resources"));
    EXPECT_EQ(farm().money(Currency::Brilliants), 1);
    EXPECT_TRUE(isRefused("resetOrderCD", 2));
    pass(1199);
    EXPECT_EQ(order(2).at("cooldown").intValue(), now + 1);
    pass(1);
    EXPECT_TRUE(order(2).isSet("resources"));
}

TEST_F(Orders, ASpeedUpThatCrossesTheNextOrderIsPaidOnceAndLeavesIt) {
    settle(5);
    for (const int slot : {1, 2}) send(ann, "dropOrder", {{"slotId", slot}});
    // The wait is over and the next order is there when the speed-up comes. It is still accepted
    // and paid, 3 - 2 = 1, but the order stays.
    pass(1200);
    const Value next = order(1);
    const Value reply = send(ann, "resetOrderCD", {{"slotId", 1}});
    EXPECT_FALSE(reply.at("data").isSet("status"));
    EXPECT_EQ(farm().money(Currency::Brilliants), 1);
    EXPECT_EQ(server::goodsOf(order(1).at("resources")), server::goodsOf(next.at("resources")));

    {
        server::Transaction transaction(world);
        // With 11 brilliants a refusal can't be for want of money.
        transaction.farm(ann->uid).earn({10, Currency::Brilliants});
        transaction.commit();
    }
    EXPECT_TRUE(isRefused("resetOrderCD", 1));
    // Slot 2 hasn't been sped up yet, but 10 seconds after its wait the command comes too late.
    pass(10);
    EXPECT_TRUE(isRefused("resetOrderCD", 2));
}
