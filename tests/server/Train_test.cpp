/*
 * Plays a farm's train through its rounds: repair, arrival, boxes filled by the owner, a friend or
 * a neighbour, departure with pay, and the next arrival. The tests act through commands, move the
 * clock with pass, then read the farm back from storage or look at the last message a player got.
 * Farms are built from the plan in use when a player is created, so settle or bringTrain must run
 * before ann or bob is used.
 */
#include "server/farms/Neighbours.h"
#include "server/rules/Train.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

using server::Currency;

class Trains : public Village {
protected:
    static constexpr int kHour = 3600;

    void settle(int level = 14) {
        usePlan(R"({"level": )" + std::to_string(level) +
                R"(, "money": {"1": 3000, "2": 50}, "train": {}, "objects": {}})");
        ann = newPlayer("ann");
        bob = newPlayer("bob");
    }
    // However long the wait, doWhatIsDue runs once at its end and has to catch up on all that fell
    // due in between.
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }
    // The repair takes four hours; the further 15 seconds let the first train come in, so its
    // boxes can be filled from here on.
    void bringTrain() {
        settle();
        send(ann, "repairTrain", {{"isAlterPrice", false}});
        pass(4 * kHour);
        pass(15);
    }
    void stockUp(const Player& player, const server::Goods& goods) {
        server::Transaction transaction(world);
        transaction.farm(player->uid).give(goods);
        transaction.commit();
    }

    Value train() { return farmOf(ann->uid).record.at("train"); }
    Value box(int id) { return train().at("boxes").at(std::to_string(id)); }
    int coins(const Player& player) { return farmOf(player->uid).money(Currency::Coins); }
    // A refusal is still a confirmed reply, which send checks, but its data carries a status. In
    // helps the same key means the opposite: there a status of 1 is success.
    bool isRefused(const std::string& command, const Members& keys = {}) {
        return send(ann, command, keys).at("data").isSet("status");
    }
    bool helps(const Player& helper, int owner, int boxId) {
        const Members keys{{"userId", std::to_string(owner)}, {"boxId", boxId}};
        return send(helper, "completeTrainFriendBoxOrder", keys).at("data").at("status").intValue() == 1;
    }

    Player ann;
    Player bob;
};

TEST_F(Trains, ARuinHasNothingToOfferBelowItsLevel) {
    settle(13);
    for (const char* command : {"repairTrain", "repairTrainSpeedUp", "speedUpTrainArrive", "completeTrain",
                                "completeTrainBoxOrder", "helpMeWithTrainBox"})
        EXPECT_TRUE(isRefused(command, {{"boxId", 1}})) << command;
}

TEST_F(Trains, RepairAndWaitAreCutShortForBrilliants) {
    settle();
    send(ann, "repairTrain", {{"isAlterPrice", true}});
    EXPECT_EQ(train().at("buildingTime").intValue(), now + 4 * kHour);
    EXPECT_TRUE(isRefused("repairTrain"));
    send(ann, "repairTrainSpeedUp");
    const Value announced = eventIn(ann->messages.back(), "newTrain");
    EXPECT_GT(announced.at("arriving").intValue(), now);
    EXPECT_TRUE(isRefused("helpMeWithTrainBox", {{"boxId", 1}})) << "it is not there yet";

    send(ann, "speedUpTrainArrive");
    EXPECT_EQ(train().at("arriving").intValue(), now);
    EXPECT_EQ(train().at("leaving").intValue(), now + 16 * kHour);
    // The three paid commands leave 10 of the plan's 50 brilliants; the refused ones in between
    // cost nothing.
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Brilliants), 50 - 25 - 10 - 5);
    pass(60);
    EXPECT_TRUE(isRefused("speedUpTrainArrive"));
    EXPECT_TRUE(isRefused("repairTrainSpeedUp"));
}

TEST_F(Trains, AFullTrainPaysOnceAndTheNextFollows) {
    bringTrain();
    // The pay is added up beforehand: the train's reward money here, and the money of each box in
    // the loop before it is filled.
    int expected = coins(ann) + train().at("reward").at("money").intValue();
    EXPECT_TRUE(isRefused("completeTrainBoxOrder", {{"boxId", 1}})) << "without the goods";
    EXPECT_TRUE(isRefused("completeTrainBoxOrder", {{"boxId", 7}}));
    for (int id = 1; id <= 6; ++id) {
        EXPECT_TRUE(isRefused("completeTrain"));
        stockUp(ann, server::goodsWantedBy(box(id)));
        expected += box(id).at("money").intValue();
        EXPECT_FALSE(isRefused("completeTrainBoxOrder", {{"boxId", id}}));
    }
    // She has the goods for a second filling, so the refusal comes from the box and not from an
    // empty store.
    stockUp(ann, server::goodsWantedBy(box(1)));
    EXPECT_TRUE(isRefused("completeTrainBoxOrder", {{"boxId", 1}})) << "it is full";

    EXPECT_FALSE(isRefused("completeTrain"));
    EXPECT_TRUE(isRefused("completeTrain"));
    EXPECT_EQ(coins(ann), expected);
    EXPECT_EQ(farmOf(ann->uid).stock(train().at("reward").at("resourceId").intValue()), 1);
    // The next train's four hours count from the departure, so that moment is kept before the
    // clock moves on.
    const int left = now;
    pass(10);
    EXPECT_EQ(eventIn(ann->messages.back(), "newTrain").at("arriving").intValue(), left + 4 * kHour);
    EXPECT_FALSE(server::isFilled(box(1)));
}

TEST_F(Trains, AFullTrainThatLeavesByItselfPaysOnceItsOwnerIsThere) {
    server::settleNeighbours(world);
    bringTrain();
    // Box 1 does not ask for help, so the first train leaves incomplete after its 16 hours and
    // pays nothing. Four hours later the second one comes, which the 21 hours below cover.
    for (int id = 2; id <= 6; ++id) send(ann, "helpMeWithTrainBox", {{"boxId", id}});
    pass(21 * kHour);
    pass(15);
    const int exp = farmOf(ann->uid).exp();
    const Value reward = train().at("reward");
    for (int id = 1; id <= 6; ++id) send(ann, "helpMeWithTrainBox", {{"boxId", id}});
    // With her link forgotten, the pay for the full second train has to wait for her next login.
    game.forget(*ann);
    // No server runs in the night.
    pass(17 * kHour);
    EXPECT_EQ(farmOf(ann->uid).exp(), exp) << "the first train lacked a box";

    // The first login brings the event and the reward. The second brings no event, and exp and
    // stock stay as they were, so nothing is paid twice.
    for (const bool isOwed : {true, false}) {
        ann = logIn(ann->pass);
        EXPECT_EQ(eventIn(ann->messages.back(), "fullTrainPaid").isUndef(), !isOwed);
        EXPECT_EQ(farmOf(ann->uid).exp(), exp + reward.at("exp").intValue());
        EXPECT_EQ(farmOf(ann->uid).stock(reward.at("resourceId").intValue()), 1);
    }
}

// Here ann stays connected, so the pay and its event come from the clock alone, without a command
// or a new login.
TEST_F(Trains, AFullTrainThatLeavesByItselfPaysAnIdleOwnerAtOnce) {
    server::settleNeighbours(world);
    bringTrain();
    for (int id = 1; id <= 6; ++id) send(ann, "helpMeWithTrainBox", {{"boxId", id}});
    const Value reward = train().at("reward");
    pass(17 * kHour);
    EXPECT_TRUE(eventIn(ann->messages.back(), "fullTrainPaid").isSet("reward"));
    EXPECT_EQ(farmOf(ann->uid).stock(reward.at("resourceId").intValue()), 1);
}

TEST_F(Trains, AVisitorGivesNothingToATrainThatHeHasNotSeen) {
    bringTrain();
    send(ann, "helpMeWithTrainBox", {{"boxId", 2}});
    stockUp(bob, server::goodsWantedBy(box(2)));
    // Sends the four terms of box 2 as bob saw them, with one shifted by difference; 0 sends the
    // box as it is.
    const auto answerFor = [this](const char* term, int difference) {
        Members keys{{"userId", std::to_string(ann->uid)}, {"boxId", 2}};
        for (const char* const key : {"resourceId", "count", "money", "exp"}) keys[key] = box(2).at(key);
        keys[term] = box(2).at(term).intValue() + difference;
        return send(bob, "completeTrainFriendBoxOrder", keys).at("data");
    };
    for (const char* const term : {"resourceId", "count", "money", "exp"})
        EXPECT_TRUE(answerFor(term, 1).isSet("hasLeft")) << term;
    EXPECT_EQ(coins(bob), 3000);
    EXPECT_EQ(answerFor("count", 0).at("status").intValue(), 1);
    EXPECT_FALSE(answerFor("count", 0).isSet("hasLeft")) << "it is filled, but there";
}

TEST_F(Trains, AFriendFillsOnlyWhatAsksForHelp) {
    bringTrain();
    // Goods for two fillings, so that the last refusal is not for want of them. The requests of
    // helps name no terms, and a box is filled without them too.
    for (int twice = 0; twice < 2; ++twice) stockUp(bob, server::goodsWantedBy(box(2)));
    EXPECT_FALSE(helps(bob, ann->uid, 2));
    send(ann, "helpMeWithTrainBox", {{"boxId", 2}});
    EXPECT_TRUE(helps(bob, ann->uid, 2));
    EXPECT_EQ(eventIn(ann->messages.back(), "trainBoxFriendDone").at("helper").at("uid").intValue(),
              bob->uid);
    EXPECT_FALSE(helps(bob, ann->uid, 2));
    EXPECT_EQ(coins(bob), 3000 + box(2).at("money").intValue());
}

TEST_F(Trains, NeighboursHelpOneAfterTheOtherAndAskForHelpThemselves) {
    server::settleNeighbours(world);
    bringTrain();
    for (const int id : {1, 3}) send(ann, "helpMeWithTrainBox", {{"boxId", id}});
    int filled = 0;
    for (int waits = 0; waits <= 6; ++waits) {
        // The exchange stores the present count and returns the former one. Each wait of 1199
        // seconds may thus add one box at most: none are full at waits 0, up to one at 1, up to
        // two at 2.
        const int before = std::exchange(filled, server::isFilled(box(1)) + server::isFilled(box(3)));
        EXPECT_LE(filled, std::min(before + 1, waits));
        pass(kHour / 3 - 1);
    }
    EXPECT_TRUE(box(1).isSet("helped"));
    EXPECT_TRUE(box(3).isSet("helped"));
    EXPECT_FALSE(server::isFilled(box(2)));

    constexpr int hazel = 6;
    // The clock moves on a day after each round, so the second one finds box 2 of the neighbour's
    // train open again.
    for (int day = 0; day < 2; ++day, pass(24 * kHour)) {
        stockUp(ann, server::goodsWantedBy(farmOf(hazel).record.at("train").at("boxes").at("2")));
        EXPECT_TRUE(helps(ann, hazel, 2));
    }
}
