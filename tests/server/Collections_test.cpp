/*
 * Lets two players ask for items of a collection, give them to each other, give thanks and trade a
 * full collection for its reward. A command goes to the server as a player would send it, and
 * isDone reduces the reply to yes or no. The stored farms then show what has really moved. Each
 * test has to call settle first, since it makes both players.
 */
#include "server/rules/Collections.h"

#include "server/farms/Neighbours.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

namespace {

// Ann and Bob have ten brilliants each, and all of the first collection but for its snail.
class CollectionsOnTheServer : public Village {
protected:
    // Both players begin with one of these and without a snail, so Bob can give a butterfly at no
    // cost but has to pay for a snail.
    static constexpr int kButterfly = 1;
    static constexpr int kSnail = 5;
    static constexpr int kDay = 86400;

    // The barn is JSON text that goes in among the objects. An empty text leaves the farm without
    // a barn, and so without room for a reward.
    void settle(const std::string& barn = R"("barn": {"artikulId": 331})") {
        usePlan(R"({"level": 8, "tutorialStep": -1, "money": {"2": 10},
            "collectionItems": {"1": 1, "2": 1, "3": 1, "4": 1}, "objects": {)" +
                barn + "}}");
        ann = newPlayer("ann");
        bob = newPlayer("bob");
    }
    // A reply without a status counts as done, and so does status 1; any other status is a
    // refusal.
    bool isDone(const Player& player, const std::string& command, const Members& keys = {}) {
        const Value data = send(player, command, keys).at("data");
        return !data.isSet("status") || data.at("status").intValue() == 1;
    }
    bool ask(int slot, int item) {
        return isDone(ann, "requestCollectionItem", {{"slotId", slot}, {"itemId", item}});
    }
    // With toPay 0 the slot is cleared only if that is free, that is, after the request has run
    // out.
    bool clear(int slot, int toPay) {
        return isDone(ann, "cancelCollectionItemWish", {{"slotId", slot}, {"toPay", toPay}});
    }
    bool give(int uid, int slot, int item) {
        return isDone(bob, "sendCollectionItems",
                      {{"userId", std::to_string(uid)}, {"slotId", slot}, {"itemId", item}});
    }
    // What Bob sees when he looks at another farm. Slots that have been filled are no longer among
    // the requests.
    Value requestsSeenAt(int uid) {
        return send(bob, "getUserInfo", {{"uid", uid}}).at("user").at("collectionItemRequests");
    }
    // Moves the clock and also lets the server do its own work, on which drops and the gifts of
    // neighbours depend. Moving only the clock leaves that out.
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }
    int held(const Player& player, int item) { return heldCountOf(farmOf(player->uid), item); }
    int brilliants(const Player& player) { return farmOf(player->uid).money(server::Currency::Brilliants); }

    Player ann;
    Player bob;
};

}

TEST_F(CollectionsOnTheServer, AnItemGoesFromPlayerToPlayerAndThanksComeBack) {
    settle();
    ASSERT_TRUE(ask(0, kButterfly));
    ASSERT_TRUE(ask(1, kSnail));
    // Slot 0 asks for a butterfly, so a snail is refused there. Once the slot is filled, it takes
    // no second gift either.
    EXPECT_FALSE(give(ann->uid, 0, kSnail));
    ASSERT_TRUE(give(ann->uid, 0, kButterfly));
    EXPECT_EQ(eventIn(ann->messages.back(), "newCollectionItemGift").at("sender").at("uid").intValue(),
              bob->uid);
    EXPECT_FALSE(give(ann->uid, 0, kButterfly));
    EXPECT_EQ(held(bob, kButterfly), 0);
    // Bob has no snail and pays two of his ten brilliants for it.
    ASSERT_TRUE(give(ann->uid, 1, kSnail));
    EXPECT_EQ(brilliants(bob), 8) << "he pays for the one that he lacks";
    EXPECT_EQ(requestsSeenAt(ann->uid).size(), 0);
    EXPECT_FALSE(clear(0, 1)) << "a gift is not thrown away";

    // Only the second gift is taken with thanks, so one thank-you waits for Bob. Ann had one
    // butterfly and now has two.
    EXPECT_TRUE(isDone(ann, "takeGiftedCollectionItem", {{"slotId", 0}, {"toThank", 0}}));
    EXPECT_TRUE(isDone(ann, "takeGiftedCollectionItem", {{"slotId", 1}, {"toThank", 1}}));
    EXPECT_FALSE(isDone(ann, "takeGiftedCollectionItem", {{"slotId", 1}, {"toThank", 1}}));
    EXPECT_EQ(held(ann, kButterfly), 2);
    EXPECT_FALSE(ask(0, kSnail)) << "the slot cools down";
    EXPECT_EQ(farmOf(bob->uid).record.at("collectionItemThanks").size(), 1);
    // Taking the thanks empties the whole list.
    send(bob, "takeThanksForCollectionItem");
    EXPECT_EQ(farmOf(bob->uid).record.at("collectionItemThanks").size(), 0);
}

TEST_F(CollectionsOnTheServer, ARecordNamesTheGiverAsHeIsToday) {
    settle();
    send(ann, "followUser", {{"userId", bob->uid}});
    ASSERT_TRUE(ask(0, kButterfly));
    ASSERT_TRUE(give(ann->uid, 0, kButterfly));
    EXPECT_FALSE(eventIn(ann->messages.back(), "newCollectionItemGift").at("sender").isSet("type"))
        << "whom she follows may have changed on the way";
    // Both changes come after the gift. The record has to show them, so type and name are looked
    // up when it is asked for, not kept from the time of giving.
    send(ann, "unfollowUser", {{"userId", bob->uid}});
    send(bob, "setUserName", {{"name", "Oakfield"}});
    const Value record = send(ann, "getMyInfo").at("user");
    const Value& sender = record.at("collectionItemRequests").at("0").at("sender");
    EXPECT_EQ(sender.at("type").intValue(), 0);
    EXPECT_EQ(sender.at("name").toStr(), "Oakfield");
}

TEST_F(CollectionsOnTheServer, ASlotIsClearedForAPriceOrWhenItsTimeIsUp) {
    settle();
    // Refused in turn: a slot that she does not have, an item that does not exist, and clearing a
    // slot without a request.
    EXPECT_FALSE(ask(3, kSnail));
    EXPECT_FALSE(ask(0, 99));
    EXPECT_FALSE(clear(0, 1));
    ASSERT_TRUE(ask(0, kSnail));
    // The same item cannot be asked for in two slots at once.
    EXPECT_FALSE(ask(1, kSnail));
    EXPECT_FALSE(clear(0, 0));
    EXPECT_TRUE(clear(0, 1));
    // A slot that was cleared for a price can be used again at once, unlike one from which a gift
    // was taken.
    ASSERT_TRUE(ask(0, kSnail));
    // Only the clock moves here, so the commands themselves have to notice that the request has
    // run out. Clearing is free now: of ten brilliants, just the one paid before is gone.
    now += kDay;
    EXPECT_FALSE(give(ann->uid, 0, kSnail));
    EXPECT_TRUE(clear(0, 0));
    EXPECT_EQ(brilliants(ann), 9);
}

TEST_F(CollectionsOnTheServer, ACompleteCollectionIsTradedOnce) {
    settle();
    const int exp = farmOf(ann->uid).exp();
    // Four of the five items are not enough. Counts of -1 and 6 are refused as well, before one
    // snail makes the collection complete.
    EXPECT_FALSE(isDone(ann, "realizeCollection", {{"collectionId", 1}}));
    EXPECT_FALSE(isDone(ann, "buyCollectionItems", {{"id", kSnail}, {"count", -1}}));
    EXPECT_FALSE(isDone(ann, "buyCollectionItems", {{"id", kSnail}, {"count", 6}}));
    ASSERT_TRUE(isDone(ann, "buyCollectionItems", {{"id", kSnail}, {"count", 1}}));
    EXPECT_TRUE(isDone(ann, "realizeCollection", {{"collectionId", 1}}));
    EXPECT_FALSE(isDone(ann, "realizeCollection", {{"collectionId", 1}}));
    EXPECT_EQ(farmOf(ann->uid).exp(), exp + 35);
    // The trade takes the items: the one butterfly is gone, and so a second trade is refused.
    EXPECT_EQ(held(ann, kButterfly), 0);
}

TEST_F(CollectionsOnTheServer, WithoutRoomForTheRewardTheItemsStay) {
    settle("");
    send(ann, "buyCollectionItems", {{"id", kSnail}, {"count", 1}});
    EXPECT_FALSE(isDone(ann, "realizeCollection", {{"collectionId", 1}}));
    // The refused trade must not have used up the snail that she bought.
    EXPECT_EQ(held(ann, kSnail), 1);
}

TEST_F(CollectionsOnTheServer, ItemsOfThePlayersLevelDropAndAreTakenOnce) {
    settle();
    // Thirty steps of ten seconds, each with the server's work done, so that a drop has time to
    // appear.
    for (int second = 0; second < 300; second += 10) pass(10);
    const int item = farmOf(ann->uid).record.at("collectionItemDrop").at("itemId").intValue();
    ASSERT_TRUE(item >= kButterfly && item <= kSnail) << item;
    // Any of the five items may have dropped, and she holds some already, so the count is compared
    // with the one before.
    const int before = held(ann, item);
    EXPECT_TRUE(isDone(ann, "takeCollectionItemDrop"));
    EXPECT_FALSE(isDone(ann, "takeCollectionItemDrop"));
    EXPECT_EQ(held(ann, item), before + 1);
}

TEST_F(CollectionsOnTheServer, NeighboursGiveAskAndThank) {
    settle();
    server::settleNeighbours(world);
    constexpr int days = 20, neighbour = 3;
    int gifts = 0;
    for (int day = 0; day < days; ++day) {
        ASSERT_TRUE(ask(0, kSnail));
        // What the neighbour asks for has to be read each day. Bob is then given that item, so he
        // need not pay from his ten brilliants. The inner braces end the transaction before the
        // next command is sent.
        const int wanted = requestsSeenAt(neighbour).at("0").at("itemId").intValue();
        {
            server::Transaction transaction(world);
            changeItemCount(transaction.farm(bob->uid), wanted, 1);
            transaction.commit();
        }
        ASSERT_TRUE(give(neighbour, 0, wanted));
        pass(kDay);
        // Adds 1 on a day when a gift had come and 0 otherwise.
        gifts += isDone(ann, "takeGiftedCollectionItem", {{"slotId", 0}, {"toThank", 1}});
        // On a day without a gift, the request is a day old and cleared for free, so that the slot
        // can be used the next day. Its result does not matter.
        clear(0, 0);
    }
    // Gifts do not come every day, so the test asks for at least one in twenty days.
    EXPECT_GT(gifts, 0);
    EXPECT_GT(farmOf(bob->uid).record.at("collectionItemThanks").size(), 0);
}
