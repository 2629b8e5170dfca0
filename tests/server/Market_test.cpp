/*
 * Checks the trade in market slots: a player offers wheat, another player or one of the neighbours
 * buys it, and the seller collects the coins from the slot later. Ann is the seller whose slots
 * the helpers address, while pass moves the clock and gives the neighbours their turn. The
 * newspaper is tested in the same world, since a player's advertised offer appears there.
 */
#include "server/farms/Neighbours.h"
#include "server/services/Content.h"
#include "server/services/Newspaper.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

#include <nlohmann/json.hpp>

#include <set>

using server::Currency;

// Each player has 30 wheat, which may cost 6 coins apiece, 100 coins and 10 brilliants.
class Markets : public Village {
protected:
    static constexpr int kWheat = 101;

    Markets() {
        server::settleNeighbours(world);
        usePlan(R"({"level": 7, "skills": {"marketSlots": 4}, "money": {"1": 100, "2": 10},
            "resources": {"101": 30}, "objects": {"barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
        ann = newPlayer("ann");
        bob = newPlayer("bob");
    }

    static Members wheat(int slot, int count, int price) {
        return {{"slotId", slot}, {"resourceId", kWheat}, {"count", count}, {"price", price}};
    }
    void offer(int slot, int price, bool advertise = false) {
        // The price is for all 5 together, so 5 × 6 = 30 coins is the most that the game takes.
        Members keys = wheat(slot, 5, price);
        keys["advertise"] = advertise;
        send(ann, "addMarketItem", keys);
    }
    bool buy(const Player& buyer, Members keys) {
        // The buyer repeats what he has seen in the slot, and a sale needs it to match the offer:
        // 19 coins for an offer of 20 is refused.
        keys["userId"] = std::to_string(ann->uid);
        return send(buyer, "buyMarketItem", keys).at("data").at("status").intValue() == 1;
    }
    bool isSold(int slot) {
        return farmOf(ann->uid).record.at("market").at("slots").at(server::keyOf(slot)).isSet("sold");
    }
    int brilliants() { return farmOf(ann->uid).money(Currency::Brilliants); }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }

    Player ann;
    Player bob;
};

TEST_F(Markets, OfTwoBuyersOneGetsTheGoodsAndTheSellerIsPaidOnce) {
    const Player cat = newPlayer("cat");
    offer(1, 20);
    EXPECT_FALSE(buy(bob, wheat(1, 5, 19)));
    EXPECT_FALSE(buy(ann, wheat(1, 5, 20)));
    ASSERT_TRUE(buy(bob, wheat(1, 5, 20)));
    EXPECT_EQ(eventIn(ann->messages.back(), "marketItemSold").at("buyer").at("uid").intValue(), bob->uid);
    EXPECT_FALSE(buy(cat, wheat(1, 5, 20)));
    EXPECT_EQ(farmOf(bob->uid).stock(kWheat), 35);
    EXPECT_EQ(farmOf(bob->uid).money(Currency::Coins), 80);
    EXPECT_EQ(farmOf(cat->uid).money(Currency::Coins), 100);

    // The goods are gone, so the first two commands must change nothing, and the coins come out
    // once: 100 + 20 = 120.
    for (const char* command :
         {"dropMarketItem", "buyMarketAdvertise", "getSoldMarketItemMoney", "getSoldMarketItemMoney"})
        send(ann, command, {{"slotId", 1}});
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 120);
    EXPECT_EQ(farmOf(ann->uid).stock(kWheat), 25);
    EXPECT_EQ(brilliants(), 10);
}

TEST_F(Markets, AnOfferMustFitSlotStockAndPrice) {
    offer(1, 20);
    const std::string before = bytesOf(ann->uid);
    // In turn: a taken slot, slot 0, slot 5 of 4, too many at once, a negative count, a price over
    // 30 and a price of 0. The 11 wheat fail though 25 are left and 20 coins is cheap, so the
    // count has a limit of its own.
    for (const Members& keys : {wheat(1, 5, 20), wheat(0, 5, 20), wheat(5, 5, 20), wheat(2, 11, 20),
                                wheat(2, -1, 1), wheat(2, 5, 31), wheat(2, 5, 0)})
        send(ann, "addMarketItem", keys);
    send(ann, "getSoldMarketItemMoney", {{"slotId", 1}});
    EXPECT_EQ(bytesOf(ann->uid), before);
}

TEST_F(Markets, NeighboursComeSoonerForWhatIsCheapOrAdvertised) {
    offer(1, 5);
    offer(2, 30, true);
    offer(3, 30);
    offer(4, 5);
    send(ann, "dropMarketItem", {{"slotId", 4}});
    // The checks come after 3, 20 and 60 minutes. Slot 4 was as cheap as slot 1, so it would be
    // sold by the first one if dropMarketItem had left it there.
    pass(3 * 60);
    EXPECT_TRUE(isSold(1));
    EXPECT_FALSE(isSold(2));
    pass(17 * 60);
    EXPECT_TRUE(isSold(2));
    EXPECT_FALSE(isSold(3));
    pass(40 * 60);
    EXPECT_TRUE(isSold(3));
    EXPECT_FALSE(isSold(4));
}

TEST_F(Markets, NewcomersWhoHaveNotMovedInAreNoBuyers) {
    {
        server::Transaction transaction(world);
        server::settledNeighbour(transaction, server::kNeighbourCount + 3);
        transaction.commit();
    }
    // Six rounds sell 24 of the 30 wheat. An offer that finds no buyer within 3 minutes leaves the
    // coins short at the end. Collecting them frees the slots for the next round.
    for (int round = 0; round < 6; ++round) {
        for (int slot = 1; slot <= 4; ++slot) send(ann, "addMarketItem", wheat(slot, 1, 1));
        pass(3 * 60);
        for (int slot = 1; slot <= 4; ++slot) send(ann, "getSoldMarketItemMoney", {{"slotId", slot}});
    }
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 100 + 6 * 4);
}

TEST_F(Markets, AnAdvertIsFreeOnlyAfterItsCoolDown) {
    offer(1, 30, true);
    EXPECT_EQ(brilliants(), 10);
    now += 300;
    offer(2, 30, true);
    EXPECT_EQ(brilliants(), 9);
    // One second after the paid advert the next is free: the wait runs from the free one, through
    // second 300, and a paid one doesn't start it anew.
    now += 1;
    offer(3, 30);
    send(ann, "buyMarketAdvertise", {{"slotId", 3}});
    EXPECT_TRUE(farmOf(ann->uid).record.at("market").at("slots").at("3").isSet("advTime"));
    EXPECT_EQ(brilliants(), 9);
}

// The prices are 3 and then 4. The third purchase finds 3 brilliants left and fails, so the slots
// end at 4 + 1 + 2 = 7.
TEST_F(Markets, SlotsOfFriendsDoNotMakeTheNextOneDearer) {
    for (const char* command :
         {"getMarketSlotUsingFriends", "buyMarketSlot", "buyMarketSlot", "buyMarketSlot"})
        send(ann, command);
    EXPECT_EQ(brilliants(), 10 - 3 - 4);
    EXPECT_EQ(farmOf(ann->uid).record.at("skills").at("marketSlots").intValue(), 7);
}

TEST_F(Markets, TheNewspaperIsFullAndBeginsWithOtherPlayers) {
    const auto firstSeller = [this](const Player& reader) {
        return server::marketAdverts(world, reader->uid, 5, 15)[0].at("user_id").intValue();
    };
    offer(1, 20, true);
    EXPECT_EQ(server::marketAdverts(world, bob->uid, 5, 15).size(), 15);
    EXPECT_EQ(server::marketAdverts(world, bob->uid, 5, 11).size(), 9);
    EXPECT_EQ(server::marketAdverts(world, bob->uid, 5, -1).size(), 0);
    EXPECT_EQ(firstSeller(bob), ann->uid);
    EXPECT_NE(firstSeller(ann), ann->uid);
    buy(bob, wheat(1, 5, 20));
    EXPECT_NE(firstSeller(bob), ann->uid);
    // Ann's offer is sold by now, yet the page stays full.
    pass(24 * 3600);
    EXPECT_EQ(server::marketAdverts(world, bob->uid, 5, 15).size(), 15);
}

TEST_F(Markets, EachArticleOfTheNewsHasItsTurnAndItsPictures) {
    std::set<std::string> pictures;
    for (int day = 0; day < 9; ++day, now += 24 * 3600) {
        // Content is given the test's clock, so that it and the banner go by the same day.
        const auto banner =
            nlohmann::json::parse(server::promoBanners(server::Content(PACKAGE, [this] { return now; }), now))
                .at("current");
        EXPECT_GT(banner.at("end_date").get<int>(), now);
        for (const char* const key : {"icon_medium_name", "icon_small_name"})
            pictures.insert(banner.at(key).get<std::string>());
    }
    EXPECT_EQ(pictures.size(), 6u);
    for (const std::string& picture : pictures)
        EXPECT_TRUE(std::filesystem::exists(std::filesystem::path(PACKAGE) / picture)) << picture;
}

TEST_F(Markets, NeighboursBuyAlsoWhileAnotherFarmsChoresFail) {
    {
        server::Transaction transaction(world);
        server::Farm& bobs = transaction.farm(bob->uid);
        // The object with this artikulId is there to make Bob's chores fail, and wakeAt makes them
        // due at once, before the neighbours buy.
        bobs.record["objects"].add(Members{{"id", 1000}, {"artikulId", 9999}});
        bobs.wakeAt(now);
        transaction.commit();
    }
    offer(1, 20);
    pass(3600);
    EXPECT_TRUE(isSold(1));
}
