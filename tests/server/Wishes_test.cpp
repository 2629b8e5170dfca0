/*
 * Follows wishes, in which one player offers coins for another's goods, from the asking to the
 * end. The coins leave the asker at once. An approval pays the giver, and the asker collects the
 * goods with takeApprovedWish, or gets the coins back after a refusal, a cancellation or a
 * timeout. Asker and giver number the same wish separately: ann uses slot 1, while bob's numbers
 * run on with each wish that reaches him.
 */
#include "server/rules/Wishes.h"

#include "Classes/GameData/ById.h"
#include "server/farms/Neighbours.h"
#include "tests/server/Village.h"

#include <set>

using server::Currency;
using server::keyOf;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Bob follows Ann. Each has 1000 coins, 10 brilliants and 10 wheat, which costs 6 coins apiece.
class Wishes : public Village {
protected:
    static constexpr int kWheat = 101;
    static constexpr int kRope = 178;
    enum Neighbour { Granny = 1, Mabel = 2, Barnaby = 5, Fergus = 7 };
    static constexpr int kHour = 3600;

    Wishes() {
        usePlan(R"({"level": 12, "tutorialStep": -1, "money": {"1": 1000, "2": 10}, "resources": {"101": 10},
            "objects": {"barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
        server::settleNeighbours(world);
        ann = newPlayer("ann");
        bob = newPlayer("bob");
        // Ann can ask bob only because he follows her; a stranger who does not is refused below.
        send(bob, "followUser", {{"userId", ann->uid}});
    }

    // Without changes this is a sound wish: 5 wheat at 6 coins make 30. A test replaces just the
    // keys it is about, so any refusal is due to those.
    void ask(int uid, const Members& changes = {}) {
        Members keys{{"slotId", 1},
                     {"userId", keyOf(uid)},
                     {"resourceId", kWheat},
                     {"resourceCount", 5},
                     {"price", 30}};
        for (const auto& [key, value] : changes) keys[key] = value;
        send(ann, "makeWishForResource", keys);
    }
    void end(const char* command) { send(ann, command, {{"slotId", 1}}); }
    // The id is sent twice in one command, so every answer also checks that a repeated id is not
    // paid twice.
    void answer(const char* command, int id = 1) { send(bob, command, {{"slotIds", Elements{id, id}}}); }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }

    Value wish() { return server::outgoingWishes(farmOf(ann->uid)).at("1"); }
    Value waitingAt(const Player& player) { return server::ingoingWishes(farmOf(player->uid)); }
    // One entry for each wish, not for each partner, so two wishes from the same one would show up
    // as a duplicate.
    std::vector<int> wishersOf(const Player& player) {
        std::vector<int> uids;
        forEachById(waitingAt(player),
                    [&uids](int, const Value& wish) { uids.push_back(server::partnerIn(wish)); });
        return uids;
    }
    int coins(const Player& player) { return farmOf(player->uid).money(Currency::Coins); }
    int wheat(const Player& player) { return farmOf(player->uid).stock(kWheat); }

    Player ann;
    Player bob;
};

TEST_F(Wishes, AGrantedOneTradesGoodsForCoinsOnce) {
    ask(bob->uid);
    EXPECT_EQ(server::partnerIn(eventIn(bob->messages.back(), "updateIngoingWishes").at("data").at("1")),
              ann->uid);
    // Nothing has been answered yet, so neither command may end the wish or move coins or goods.
    end("takeApprovedWish");
    end("takeRefusedWish");
    send(ann, "markWishesChangeSeen");
    answer("approveUserWishes");
    const Value news = eventIn(ann->messages.back(), "updateOutgoingWishes").at("data").at("1");
    EXPECT_TRUE(news.isSet("approved"));
    EXPECT_GT(news.at("updateTime").intValue(), now) << "she has not seen it";

    answer("approveUserWishes");
    // Once approved, the wish can be neither cancelled nor taken as refused, and the second
    // takeApprovedWish finds it gone. The sums below show a single trade of 5 wheat for 30 coins.
    for (const char* command : {"cancelWish", "takeRefusedWish", "takeApprovedWish", "takeApprovedWish"})
        end(command);
    EXPECT_EQ(std::pair(coins(ann), wheat(ann)), std::pair(970, 15));
    EXPECT_EQ(std::pair(coins(bob), wheat(bob)), std::pair(1030, 5));
}

TEST_F(Wishes, OneThatIsRefusedCancelledOrTooOldBringsTheCoinsBack) {
    ask(bob->uid);
    answer("refuseUserWishes");
    end("takeRefusedWish");
    // After a refusal the same player cannot be asked again at once. Skipping that wait costs 3 of
    // her 10 brilliants, as the 7 below show; cancelling starts no such wait.
    ask(bob->uid);
    EXPECT_TRUE(wish().isUndef()) << "the cool-down runs";
    send(ann, "skipWishUserCooldown", {{"userId", keyOf(bob->uid)}});

    ask(bob->uid);
    end("cancelWish");
    EXPECT_EQ(
        eventIn(bob->messages.back(), "updateIngoingWishes").at("data").at("2").at("resourceId").intValue(),
        0);
    // Bob's number 2 was withdrawn, so his late approval must not pay him.
    answer("approveUserWishes", 2);
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Brilliants), 7);

    ask(bob->uid);
    ASSERT_EQ(waitingAt(bob).size(), 1);
    pass(25 * kHour);
    // After 25 hours the wish has run out. The approval comes too late, and takeRefusedWish
    // returns the coins as after a refusal.
    answer("approveUserWishes", 3);
    end("takeRefusedWish");
    EXPECT_TRUE(wish().isUndef());
    EXPECT_EQ(std::pair(coins(ann), coins(bob)), std::pair(1000, 1000));
}

TEST_F(Wishes, TheReplyNamesThoseThatWereTakenBackBeforeTheAnswer) {
    Player eve = newPlayer("eve");
    send(bob, "followUser", {{"userId", eve->uid}});
    ask(bob->uid);
    // The helpers act for whoever is in ann, so from here on they act for eve. Bob then holds
    // ann's wish as 1 and eve's as 2.
    std::swap(ann, eve);
    ask(bob->uid);
    end("cancelWish");
    const Value reply = send(bob, "approveUserWishes", {{"slotIds", Elements{1, 2}}});
    EXPECT_EQ(reply.at("withdrawnWishes").dump(), Value(Elements{2}).dump());
    EXPECT_EQ(std::pair(coins(bob), wheat(bob)), std::pair(1030, 5));
}

TEST_F(Wishes, WhatTheWindowWouldNotAllowIsRefused) {
    const Player stranger = newPlayer("stranger");
    const std::string before = bytesOf(ann->uid);
    // Each case breaks one rule and keeps the rest sound where it can: 11 wheat for 66 coins has
    // the right price but is too many, and 10 rope for 1200 costs more than the 1000 coins she
    // has.
    const Members cases[] = {{{"slotId", 0}},
                             {{"slotId", 4}},
                             {{"resourceCount", 11}, {"price", 66}},
                             {{"resourceCount", -5}, {"price", -30}},
                             {{"price", 28}},
                             {{"price", 31}},
                             {{"resourceId", 7}},
                             {{"resourceId", kRope}, {"resourceCount", 10}, {"price", 1200}}};
    for (const Members& changes : cases) ask(bob->uid, changes);
    for (const int uid : {ann->uid, stranger->uid, int{Mabel}, 999}) ask(uid);
    // Even a refused wish must leave no trace in her record, neither coins held back nor a slot in
    // use.
    EXPECT_EQ(bytesOf(ann->uid), before);
    EXPECT_EQ(waitingAt(bob).size(), 0);
}

TEST_F(Wishes, NeighboursGrantNotTooMuchOfWhatIsRare) {
    // Asks a neighbour, waits 25 hours and clears the slot for the next question. A wish without
    // an answer is ended like a refused one, which brings its coins back too.
    const auto answerTo = [this](int uid, const Members& changes) {
        ask(uid, changes);
        EXPECT_FALSE(server::isAnswered(wish()));
        pass(25 * kHour);
        const Value answered = wish();
        end(answered.isSet("approved") ? "takeApprovedWish" : "takeRefusedWish");
        return std::string(answered.isSet("approved") ? "yes" : answered.isSet("refused") ? "no" : "none");
    };
    EXPECT_EQ(answerTo(Barnaby, {}), "yes");
    EXPECT_EQ(answerTo(Barnaby, {{"resourceId", kRope}, {"resourceCount", 2}, {"price", 240}}), "yes");
    EXPECT_EQ(answerTo(Barnaby, {{"resourceId", kRope}, {"resourceCount", 3}, {"price", 360}}), "no");
    EXPECT_EQ(answerTo(Fergus, {}), "none");
    // Only the two granted wishes cost anything: 1000 - 30 - 240 = 730. The 360 and the last 30
    // came back.
    EXPECT_EQ(std::pair(coins(ann), wheat(ann)), std::pair(730, 15));
}

TEST_F(Wishes, ANeighbourWhoFollowsHasOneWishAtATime) {
    send(ann, "followUser", {{"userId", int{Barnaby}}});
    // Hourly steps give the neighbours many chances to ask, yet each has one wish waiting with
    // each player.
    for (int hour = 0; hour < 20; ++hour) pass(kHour);
    EXPECT_THAT(wishersOf(bob), ElementsAre(Granny));
    EXPECT_THAT(wishersOf(ann), UnorderedElementsAre(Granny, Barnaby));
    for (int hour = 0; hour < 14; ++hour) pass(kHour);
    EXPECT_THAT(wishersOf(ann), UnorderedElementsAre(Granny, Barnaby));
    // Granny and Barnaby are still the only wishers, but the first wish has expired and a later
    // one has taken its place.
    EXPECT_FALSE(waitingAt(ann).isSet("1")) << "it has run out";
}
