/*
 * Follows a weekly event in which players give wheat towards a common goal, from its start through
 * the count to the next week's event. The fixture sets the clock shortly after the start and
 * settles the neighbours; join then takes a player through registration, entry and a first gift.
 * Tests move now across the borders of the phases and look at the public state, which is keyed by
 * event id, and at the saved farms. A command counts as refused when it is answered but leaves the
 * farm's bytes unchanged.
 */
#include "server/rules/GlobalEvents.h"

#include "server/farms/Neighbours.h"
#include "tests/server/Village.h"

using server::Currency;

// The week of the harvest fair: 3000 wheat are wanted.
class Festival : public Village {
protected:
    static constexpr int kEvent = 2979;
    static constexpr int kDay = 24 * 3600;
    // The id is the number of whole weeks since the epoch, so the start follows from it: 2979 *
    // 604800 = 1801699200, which still fits an int.
    static constexpr int kStart = kEvent * 7 * kDay;
    // The first second with the status 2; one second earlier it is still 1.
    static constexpr int kCounted = kStart + 4 * kDay + 60;
    static constexpr int kWheat = 101;

    Festival() {
        now = kStart + 10;
        server::settleNeighbours(world);
    }

    // Level 12 may take part and 9 may not. Money "1" is coins and "2" brilliants; with no
    // brilliants at the start, any found later were won.
    Player settle(const std::string& name, int level = 12) {
        usePlan(R"({"like": "first", "money": {"1": 1000, "2": 0}, "resources": {"101": 4000}, "level": )" +
                std::to_string(level) + "}");
        return newPlayer(name);
    }
    // Entry costs 100 of the 1000 coins. An amount of 0 stands for no gift, since the command
    // itself refuses 0.
    Player join(const std::string& name, int amount) {
        const Player player = settle(name);
        send(player, "guestEventStart", {{"id", kEvent}});
        if (amount > 0) send(player, "guestEventCommit", {{"amount", amount}});
        return player;
    }
    void expectRefused(const Player& player, const char* command, const Members& keys = {}) {
        // What is due is done before the bytes are taken, so that a change brought by time is not
        // blamed on the command.
        game.doWhatIsDue();
        const std::string before = bytesOf(player->uid);
        EXPECT_TRUE(send(player, command, keys).isSet("data")) << command;
        // Compared inside EXPECT_TRUE to keep the raw bytes out of the failure message.
        EXPECT_TRUE(bytesOf(player->uid) == before) << command;
    }
    Value stateFile() {
        server::Transaction transaction(world);
        return server::eventStateFile(transaction);
    }
    Value state() { return stateFile().at(server::keyOf(kEvent)); }
};

TEST_F(Festival, RunsIsCountedEndsAndIsFollowedByAnother) {
    EXPECT_EQ(state().at("startTime").intValue(), kStart);
    EXPECT_EQ(state().at("score").intValue(), 0);
    now = kCounted - 1;
    EXPECT_EQ(state().at("status").intValue(), 1);
    // No player has given anything, so the score rises without them, but stays 300 short of the
    // goal.
    EXPECT_EQ(state().at("score").intValue(), 2700);
    now = kCounted;
    EXPECT_EQ(state().at("status").intValue(), 2);
    EXPECT_EQ(state().at("winners").size(), 10);
    const int first = state().at("eventId").intValue();
    // Between the sixth day and the end of the week no event is listed at all.
    now = kStart + 6 * kDay + 1;
    EXPECT_EQ(stateFile().assocSize(), 0);
    now = kStart + 7 * kDay;
    const Value next = stateFile().at(server::keyOf(kEvent + 1));
    EXPECT_EQ(next.at("status").intValue(), 1);
    EXPECT_NE(next.at("eventId").intValue(), first);
}

TEST_F(Festival, IsJoinedOnceByThoseWhoAreInvited) {
    expectRefused(settle("young", 9), "guestEventStart", {{"id", kEvent}});
    const Player ann = settle("ann");
    expectRefused(ann, "guestEventCommit", {{"amount", 1}});
    // The id must be that of the current week; last week's is refused.
    expectRefused(ann, "guestEventStart", {{"id", kEvent - 1}});
    send(ann, "guestEventStart", {{"id", kEvent}});
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 900);
    expectRefused(ann, "guestEventStart", {{"id", kEvent}});
    expectRefused(ann, "guestEventDecline", {{"id", kEvent}});

    const Player bob = settle("bob");
    send(bob, "guestEventDecline", {{"id", kEvent}});
    // Declining is final for this event, just as joining is.
    expectRefused(bob, "guestEventStart", {{"id", kEvent}});
    now = kCounted;
    expectRefused(settle("late"), "guestEventStart", {{"id", kEvent}});
}

TEST_F(Festival, EachBoxPaysOnceWhenItIsFilled) {
    const Player ann = join("ann", 19);
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 900);
    // 19 + 1 = 20 fills the first box, which pays 200 coins: 900 becomes 1100.
    send(ann, "guestEventCommit", {{"amount", 1}});
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Coins), 1100);
    send(ann, "guestEventCommit", {{"amount", 280}});
    // 20 + 280 + 5 = 305. By now a second box has paid 5 brilliants, and the coins of the first
    // have not come again.
    send(ann, "guestEventCommit", {{"amount", 5}});
    const server::Farm farm = farmOf(ann->uid);
    EXPECT_EQ(farm.money(Currency::Coins), 1100);
    EXPECT_EQ(farm.money(Currency::Brilliants), 5);
    EXPECT_EQ(farm.stock(kWheat), 4000 - 305);
    EXPECT_EQ(state().at("score").intValue(), 305);
    // 305 + 2696 = 3001 is one more than is wanted. The farm still has 3695 wheat, so it is the
    // goal that refuses it and not the stock.
    for (const int amount : {0, -5, 2696}) expectRefused(ann, "guestEventCommit", {{"amount", amount}});
}

TEST_F(Festival, PaysByPlaceOnceAndOnlyAfterTheCount) {
    const Player first = join("first", 391);
    const Player last = join("last", 0);
    expectRefused(first, "guestEventFinish");
    now = kCounted;
    expectRefused(first, "guestEventCommit", {{"amount", 1}});
    send(first, "guestEventFinish");
    send(last, "guestEventFinish");
    // 5 from the boxes on the way and 20 for the first place.
    EXPECT_EQ(farmOf(first->uid).money(Currency::Brilliants), 5 + 20);
    // Whoever joined but gave nothing still gets 80 coins for his place.
    EXPECT_EQ(farmOf(last->uid).money(Currency::Coins), 900 + 80);
    expectRefused(first, "guestEventFinish");
    EXPECT_EQ(state().at("winners")[0].at("uid").intValue(), first->uid);
}

TEST_F(Festival, ARewardThatIsNotFetchedDoesNotKeepThePlayerFromTheNextEvent) {
    const Player ann = join("ann", 400);
    now = kStart + 6 * kDay + 60;
    // The event has closed, so the reward can no longer be fetched; the id of -1 below shows that
    // the farm is free for another.
    expectRefused(ann, "guestEventFinish");
    EXPECT_EQ(farmOf(ann->uid).record.at("guestEvent").at("id").intValue(), -1);
}
