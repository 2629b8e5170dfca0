/*
 * Plays the minigame of the mine through its commands: build, start, report a result, open chests,
 * collect what had no room, and rent attempts. The server tells a seed in its reply to a start,
 * and numbersOf repeats the draw of the rocks from it, so a test can report rocks that really
 * fell. The clock is moved by hand, and the next command finds the time passed.
 */
#include "Classes/Utils/SeededDraws.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

using server::Currency;

namespace {

class Mine : public Village {
protected:
    static constexpr int kHour = 3600;
    // The order is that of the weights in numbersOf, since a draw gives an index: 35 of 100 are
    // Stone, 20 are Silver.
    enum Rock { Stone, Coal, Silver, Dynamite };

    void settle(int level = 17, const std::string& goods = R"({"181": 5, "182": 5})") {
        usePlan(R"({"like": "first", "level": )" + std::to_string(level) +
                R"(, "money": {"1": 5000, "2": 50}, "resources": )" + goods + "}");
        ann = newPlayer("ann");
    }
    void build() {
        ask("minigameBuild");
        now += 6 * kHour;
    }
    Value ask(const std::string& command, Members keys = {}) {
        keys["type"] = "mine";
        return send(ann, command, keys);
    }
    bool isRefused(const std::string& command, const Members& keys = {}) {
        // Refused means that the mine's record stays the same and that the reply shows it: a start
        // comes without data, another command with a status in it. Money and goods aren't compared
        // here.
        const std::string before = mine().dump();
        const Value reply = ask(command, keys);
        return mine().dump() == before &&
               (command == "minigameStart" ? !reply.isSet("data") : reply.at("data").isSet("status"));
    }
    Value start() { return ask("minigameStart", {{"difficulty", 1}}).at("data"); }
    // The numbers of the first rocks of that kind in an easy game.
    static Elements numbersOf(Rock kind, int count, const Value& started) {
        Elements numbers;
        // Each draw moves the seed on, so the rocks have to be drawn in turn from number 1, also
        // those of other kinds.
        int seed = started.at("seed").intValue();
        for (int number = 1; std::ssize(numbers) < count; ++number)
            if (seeded::drawIndex(seed, {35, 30, 20, 15}) == kind) numbers.push_back(number);
        return numbers;
    }
    void winThreeChests() {
        // 15 silver at 25 points make 375, which is enough for three chests. By 300 seconds these
        // rocks have fallen.
        const Elements silver = numbersOf(Silver, 15, start());
        now += 300;
        ask("minigameFinish", {{"score", 375}, {"eventStream", silver}});
    }
    Value mine() { return farmOf(ann->uid).record.at("minigames").at("mine"); }
    int brilliants() { return farmOf(ann->uid).money(Currency::Brilliants); }

    Player ann;
};

}

TEST_F(Mine, OffersNothingBelowItsLevel) {
    settle(16);
    for (const char* command : {"minigameBuild", "minigameBuildSpeedUp", "minigameStart", "minigameFinish",
                                "minigameOpenChest", "minigameCollectDrop", "minigameRentAttempt"})
        EXPECT_TRUE(isRefused(command, {{"difficulty", 1}, {"bundleId", 1}})) << command;
}

TEST_F(Mine, IsPlayedOnlyWhenItIsBuiltAndAsDeepAsTheLevelAllows) {
    settle();
    ask("minigameBuild");
    EXPECT_TRUE(isRefused("minigameStart", {{"difficulty", 1}}));
    ask("minigameBuildSpeedUp");
    EXPECT_EQ(brilliants(), 35);
    EXPECT_TRUE(isRefused("minigameBuildSpeedUp"));
    for (const int difficulty : {0, 2, 4})
        EXPECT_TRUE(isRefused("minigameStart", {{"difficulty", difficulty}}));
    EXPECT_TRUE(start().isSet("rseed"));
}

TEST_F(Mine, TwoAttemptsAreFreeAndEachFurtherOneIsDearer) {
    settle(17, R"({"181": 9, "182": 9})");
    build();
    start();
    start();
    EXPECT_FALSE(mine().isSet("buildTime"));
    EXPECT_TRUE(isRefused("minigameStart", {{"difficulty", 1}}));
    EXPECT_TRUE(isRefused("minigameStart", {{"difficulty", 1}, {"paymentType", "thanks"}}));
    // The price in brilliants rises with each further attempt, also after one paid with goods: 10
    // for the first, 25 for the second in the test below, 40 for the third. Here 6 of good 182 pay
    // for the second.
    for (const char* payment : {"money", "resource", "money"})
        ask("minigameStart", {{"difficulty", 1}, {"paymentType", payment}});
    EXPECT_EQ(brilliants(), 50 - 10 - 40);
    EXPECT_EQ(farmOf(ann->uid).stock(182), 9 - 6);
    now += 8 * kHour;
    start();
    EXPECT_EQ(mine().at("attempts").intValue(), 1);
}

TEST_F(Mine, AnAttemptIsGivenBackToAClientThatBeginsAnewUnlessItsResultComes) {
    settle();
    build();
    start();
    start();
    const auto pay = [&](const char* payment) {
        return ask("minigameStart", {{"difficulty", 1}, {"paymentType", payment}}).at("data");
    };
    pay("resource");
    const Value started = pay("money");
    EXPECT_EQ(brilliants(), 50 - 25);
    // The login takes back the last game alone: its 25 brilliants return, and the attempts go from
    // 2 - 4 = -2 to -1. The second login finds nothing more to give back.
    for (int times = 0; times < 2; ++times) {
        ann = logIn(ann->pass);
        EXPECT_EQ(brilliants(), 50);
        EXPECT_EQ(mine().at("attempts").intValue(), -1);
    }
    now += 600;
    // The result comes after all, so the attempt is counted and paid again.
    ask("minigameFinish", {{"score", 25}, {"eventStream", numbersOf(Silver, 1, started)}});
    EXPECT_EQ(brilliants(), 50 - 25);
    EXPECT_EQ(mine().at("attempts").intValue(), -2);
    EXPECT_EQ(mine().at("current").at("rewardCnt").intValue(), 1);
}

TEST_F(Mine, AGameThatWasGivenBackBringsTheSameLuckAgain) {
    settle();
    build();
    const std::string before = start().dump();
    // A client that asks for this begins anew, so the started game is given back. The clock stands
    // still, which lets whole replies be compared.
    ask("getMyInfo");
    EXPECT_EQ(start().dump(), before);
    EXPECT_NE(start().dump(), before);
}

TEST_F(Mine, BelievesOnlyAScoreThatTheRocksOfTheGameGive) {
    settle();
    build();
    const Value started = start();
    const Elements silver = numbersOf(Silver, 20, started);
    const auto isBelieved = [&](int score, const Elements& caught) {
        return !isRefused("minigameFinish", {{"score", score}, {"eventStream", caught}});
    };
    EXPECT_FALSE(isBelieved(25, {silver.back()})) << "it has not fallen yet";
    now += 600;
    // A refused report leaves the game open, so the cases can follow one another until one is
    // believed: a wrong sum, a rock caught twice, a dynamite, and one rock more than the tram
    // holds.
    EXPECT_FALSE(isBelieved(26, {silver[0]}));
    EXPECT_FALSE(isBelieved(50, {silver[0], silver[0]}));
    EXPECT_FALSE(isBelieved(0, numbersOf(Dynamite, 1, started)));
    EXPECT_FALSE(isBelieved(500, silver)) << "the tram holds 19";
    // The order of the catch doesn't matter.
    EXPECT_TRUE(isBelieved(50, {silver[1], silver[0]}));
    EXPECT_FALSE(isBelieved(50, {silver[1], silver[0]})) << "the game is over";
    EXPECT_EQ(mine().at("current").at("rewardCnt").intValue(), 1);
}

TEST_F(Mine, EachChestIsPaidOnceAndBeforeTheNextGame) {
    settle();
    build();
    winThreeChests();
    const int before = farmOf(ann->uid).stored("barn");
    for (int chest = 0; chest < 3; ++chest) {
        EXPECT_TRUE(isRefused("minigameStart", {{"difficulty", 1}}));
        EXPECT_FALSE(isRefused("minigameOpenChest"));
    }
    EXPECT_TRUE(isRefused("minigameOpenChest"));
    EXPECT_GE(farmOf(ann->uid).stored("barn"), before + 3);
}

TEST_F(Mine, WhatFindsNoRoomIsCollectedLaterInItsOrder) {
    // 200 of good 141 fill the barn, so what the chests bring has to wait in the mine's drops.
    settle(17, R"({"141": 200})");
    build();
    winThreeChests();
    for (int chest = 0; chest < 3; ++chest) ask("minigameOpenChest");
    EXPECT_TRUE(isRefused("minigameCollectDrop"));
    {
        server::Transaction transaction(world);
        transaction.farm(ann->uid).take({{141, 200}});
        transaction.commit();
    }
    const Value drops = mine().at("drops");
    ASSERT_EQ(drops.size(), 3);
    for (const auto& [key, drop] : drops) {
        const int good = drop.at("resourceId").intValue();
        const int before = farmOf(ann->uid).stock(good);
        // The collected drop leaves the list and the rest move up, so the next one has number 1
        // again. `drops` was read before and tells which good to expect.
        ask("minigameCollectDrop", {{"dropId", 1}});
        EXPECT_EQ(farmOf(ann->uid).stock(good), before + drop.at("count").intValue());
    }
    EXPECT_TRUE(isRefused("minigameCollectDrop"));
}

TEST_F(Mine, RentsThreePacksOfAttemptsAtATime) {
    settle();
    build();
    EXPECT_TRUE(isRefused("minigameRentAttempt", {{"bundleId", 3}}));
    // Three packs are let through and the fourth is refused. A day later one can be had again, and
    // the four that were paid have cost 40 of the 50 brilliants.
    for (int pack = 0; pack < 4; ++pack)
        EXPECT_EQ(isRefused("minigameRentAttempt", {{"bundleId", 1}}), pack == 3);
    now += 24 * kHour;
    ask("minigameRentAttempt", {{"bundleId", 1}});
    EXPECT_EQ(mine().at("attempts").intValue(), 4);
    EXPECT_EQ(brilliants(), 10);
}
