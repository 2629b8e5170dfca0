/*
 * Checks what a player gets by orders, gifts, videos, the daily bonus and the sale, and how this
 * depends on the day. The tests move the clock by hand, then report an order, log in again or let
 * the server do what is due. The results are read from the stored farm or from the messages to the
 * player. Where a step must change nothing, the bytes of the farm are compared before and after
 * it.
 */
#include "server/rules/Calendar.h"
#include "server/services/Store.h"
#include "tests/server/Village.h"

using server::Currency;
using server::kDay;

class Bank : public Village {
protected:
    Bank() {
        // Both kinds of money begin at 0, so a balance is the sum of what was paid. The full purse
        // keeps orders from being refused for their price in the tests that are about something
        // else.
        usePlan(
            R"({"level": 10, "money": {"1": 0, "2": 0}, "notes": {"purse": {"money": 99999}}, "objects": {}})");
        ann = newPlayer("ann");
    }

    bool report(const std::string& what, const std::string& order = "") {
        // A receipt is the player's cid, the order and the goods, parted by spaces. Without a
        // given order the next number is taken, so each such call is a new order.
        return server::redeemReceipt(game, ann->pass.at("cid").toStr() + " " +
                                               (order.empty() ? std::to_string(++orders) : order) + " " +
                                               what);
    }

    int brilliants() { return farmOf(ann->uid).money(Currency::Brilliants); }

    // The record that she gets.
    Value comeBackAfter(int seconds) {
        // The clock has to move before the login, which is what looks at the day. The old session
        // is replaced by the new one.
        now += seconds;
        ann = logIn(ann->pass);
        return eventIn(ann->messages.back(), "userInfo");
    }

    Player ann;
    int orders = 0;
};

TEST_F(Bank, AnOrderIsCreditedOnceWithItsGifts) {
    EXPECT_TRUE(report("brills_6", "order"));
    EXPECT_EQ(eventIn(ann->messages.back(), "moneyChange").at("val").intValue(), 1250);
    EXPECT_EQ(eventIn(ann->messages.back(), "bankReward").at("rewardId").intValue(), 3);
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 5000);
    const std::string after = bytesOf(ann->uid);
    // An order that comes again is accepted, but pays nothing and leaves the farm as it was.
    EXPECT_TRUE(report("brills_6", "order"));
    EXPECT_EQ(bytesOf(ann->uid), after);

    // Forty orders later the first one still has to be known.
    for (int i = 0; i < 40; ++i) report("brills_1");
    const int before = brilliants();
    EXPECT_TRUE(report("brills_6", "order"));
    EXPECT_EQ(brilliants(), before);
}

TEST_F(Bank, AnOrderThatAnOlderServerHasCreditedIsKnown) {
    // Puts an order straight into the notes of the farm. A new order follows before the old one is
    // repeated, to show that the entry outlasts it.
    game.change([&](server::Transaction& transaction) {
        transaction.farm(ann->uid).notes()["storeOrders"].add("old");
    });
    EXPECT_TRUE(report("brills_1"));
    const int before = brilliants();
    EXPECT_TRUE(report("brills_1", "old"));
    EXPECT_EQ(brilliants(), before);
}

TEST_F(Bank, WhatIsNotOnOfferChangesNothing) {
    // This offer is good once, so it stands among the refused ones below.
    EXPECT_TRUE(report("welcome_brills"));
    const std::string before = bytesOf(ann->uid);
    for (const char* what : {"", "moon", "welcome_brills", "sale1_brills", "gift_brills_1"})
        EXPECT_FALSE(report(what)) << what;
    EXPECT_FALSE(server::redeemReceipt(game, "somebody 1 brills_1"));
    EXPECT_EQ(bytesOf(ann->uid), before);
}

TEST_F(Bank, ThePursePaysAndGrowsByTheDay) {
    // Without a note on the purse, a new player begins with 100 and gets 50 a day.
    usePlan(R"({"level": 10, "money": {"1": 0, "2": 0}, "objects": {}})");
    ann = newPlayer("beth");
    const auto purse = [this] { return server::lookIntoPurse(world, ann->pass.at("cid").toStr()); };
    EXPECT_EQ(purse(), "100 50");
    now += kDay;
    // An order costs 99: 100 + 50 - 99 = 51. The repeated one is not paid again.
    EXPECT_TRUE(report("brills_1", "order"));
    EXPECT_TRUE(report("brills_1", "order"));
    EXPECT_EQ(purse(), "51 50");

    // One second before midnight the purse still holds 51, too little for 99.
    now = server::midnightAfter(now) - 1;
    const std::string before = bytesOf(ann->uid);
    EXPECT_FALSE(report("brills_1", "later"));
    EXPECT_EQ(bytesOf(ann->uid), before);
    // Two midnights have passed now, so 51 + 100 = 151, and 52 are left after the order.
    now += 1 + kDay;
    EXPECT_EQ(purse(), "151 50");
    EXPECT_TRUE(report("brills_1", "later")) << "the refusal has left nothing of the order";
    EXPECT_EQ(purse(), "52 50");
    EXPECT_EQ(brilliants(), 40);
    EXPECT_FALSE(server::lookIntoPurse(world, "somebody"));
}

TEST_F(Bank, TheWeekOfGiftsComesRound) {
    std::string weeks;
    // One try a week. The gift is to be had in the fourth and the eighth week only, which makes
    // one week in four.
    for (int week = 0; week < 8; ++week, now += 7 * kDay) weeks += report("gift_brills_1") ? 'x' : '-';
    EXPECT_EQ(weeks, "---x---x");
}

TEST_F(Bank, VideosPayUpToTheDaysNumber) {
    // The first three pay and the fourth is refused. With the one after midnight, four videos have
    // paid one brilliant each.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(report("video"), i < 3);
    now = server::midnightAfter(now);
    EXPECT_TRUE(report("video"));
    EXPECT_EQ(brilliants(), 4);
}

TEST_F(Bank, TheRowOfDaysBeginsAnewAfterTheFifthAndAfterAGap) {
    // On the day she begins there is no bonus yet.
    EXPECT_FALSE(comeBackAfter(0).at("dailyBonus").isSet("bonusData"));
    // Each pair is the days that pass and the place that is then due. After the fifth place comes
    // the first again, and so it does after a day left out.
    for (const auto& [days, place] :
         {std::pair{1, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}, {1, 1}, {1, 2}, {2, 1}}) {
        const Value offer = comeBackAfter(days * kDay).at("dailyBonus");
        EXPECT_EQ(offer.at("count").intValue(), place);
        EXPECT_EQ(offer.at("bonusData").size(), place == 5 ? 2 : 1);
        // The bonus is drawn once and kept, so another login cannot bring a better one.
        EXPECT_EQ(comeBackAfter(1).at("dailyBonus").serializeAmf(), offer.serializeAmf()) << "no second draw";
        send(ann, "takeDailyBonus");
        const std::string taken = bytesOf(ann->uid);
        // Taking it a second time must leave the farm unchanged.
        send(ann, "takeDailyBonus");
        EXPECT_EQ(bytesOf(ann->uid), taken);
        EXPECT_FALSE(comeBackAfter(1).at("dailyBonus").isSet("bonusData"));
    }
}

TEST_F(Bank, TheNextDaysBonusComesToWhoIsThere) {
    // The place in the row of the offer that comes now; 0 without one.
    const auto nextPlace = [this] {
        // Old messages are dropped first, so that only an offer made by this call is counted.
        ann->messages.clear();
        game.doWhatIsDue();
        int place = 0;
        for (const Value& message : ann->messages)
            place = std::max(place, eventIn(message, "dailyBonus").at("count").intValue());
        return place;
    };
    for (const int place : {1, 2, 3, 4, 5, 1}) {
        // Before midnight nothing comes. The player stays logged in all the time, so the offer has
        // to arrive as a message.
        EXPECT_EQ(nextPlace(), 0);
        now = server::midnightAfter(now);
        EXPECT_EQ(nextPlace(), place);
        send(ann, "takeDailyBonus");
    }
    now = server::midnightAfter(now);
    EXPECT_EQ(nextPlace(), 2);
    // The offer for place 2 is still open, so midnight brings no other. Once it is taken, place 3
    // follows without waiting for another midnight.
    now = server::midnightAfter(now);
    EXPECT_EQ(nextPlace(), 0) << "he may be opening the last one just now";
    send(ann, "takeDailyBonus");
    EXPECT_EQ(nextPlace(), 3);
}

TEST_F(Bank, TheSaleIsForThoseWhoComeBackUntilTheyHaveBought) {
    // The sale is not there at either of these logins, but it is there a second after the second
    // bonus has been taken.
    for (int day = 0; day < 2; ++day) {
        EXPECT_FALSE(comeBackAfter(kDay).at("actions").isSet("firstPayment"));
        send(ann, "takeDailyBonus");
    }
    EXPECT_TRUE(comeBackAfter(1).at("actions").isSet("firstPayment"));
    // Each offer has its day: the second is refused today and accepted tomorrow, when the first is
    // refused. Buying it ends the sale.
    EXPECT_FALSE(report("sale2_brills"));
    EXPECT_TRUE(comeBackAfter(kDay).at("actions").isSet("firstPayment"));
    EXPECT_FALSE(report("sale1_brills"));
    EXPECT_TRUE(report("sale2_brills"));
    EXPECT_FALSE(comeBackAfter(1).at("actions").isSet("firstPayment"));
}
