/*
 * Checks what a farm pays and gains as it grows: upgrades of houses and factories, star bonuses,
 * achievement rewards and daily statistics. In the tests that use settle, the plan sets exactly
 * the brilliants and goods that a case needs, one below or above a price. Objects are found by
 * item number, because an upgrade shows as a change of that number.
 */
#include "server/rules/StarBonuses.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

using server::Currency;

class Upgrades : public Village {
protected:
    static constexpr int kHouse = 318;
    static constexpr int kMill = 51;
    static constexpr int kWheatFeat = 1;

    // The house is a parameter because the mill's upgrade depends on it: with 318 it is refused,
    // with 323 it goes through.
    void settle(int brilliants, int house = kHouse) {
        usePlan(R"({"level": 20, "money": {"2": )" + std::to_string(brilliants) + R"(},
            "resources": {"171": 2, "174": 2, "173": 2, "176": 2}, "achievements": {"2": 2},
            "statistics": {"RESOURCE_COLLECTED": {"value": {"101": 1000}}},
            "objects": {"mill": {"artikulId": 51}, "house": {"artikulId": )" +
                std::to_string(house) + "}}}");
        ann = newPlayer("ann");
    }

    // Of Ann's object of that item; 0 for none.
    int idOf(int artikulId) {
        server::Farm farm = farmOf(ann->uid);
        for (const server::FarmObject& object : farm.objects()) {
            if (object.record.at("artikulId").intValue() == artikulId)
                return object.record.at("id").intValue();
        }
        return 0;
    }
    int brilliants() { return farmOf(ann->uid).money(Currency::Brilliants); }

    Player ann;
};

TEST_F(Upgrades, TheHouseChargesForMissingPoints) {
    settle(21);
    send(ann, "upgradeObject", {{"objectId", idOf(kHouse)}});
    EXPECT_NE(idOf(319), 0);
    // The missing points cost 20 brilliants together, so 21 leave 1. The next test starts with 19,
    // one too few.
    EXPECT_EQ(brilliants(), 21 - 4 * 5);
    EXPECT_EQ(farmOf(ann->uid).stock(171), 0);
}

TEST_F(Upgrades, WithoutTheMoneyOrTheHouseNothingIsTaken) {
    settle(19);
    send(ann, "upgradeObject", {{"objectId", idOf(kHouse)}});
    send(ann, "upgradeObject", {{"objectId", idOf(kMill)}});
    EXPECT_NE(idOf(kHouse), 0);
    EXPECT_NE(idOf(kMill), 0);
    EXPECT_EQ(brilliants(), 19);
    EXPECT_EQ(farmOf(ann->uid).stock(171), 2);
}

TEST_F(Upgrades, AFactoryChargesForMissingHoursAndCountsThemAsWorked) {
    settle(10, 323);
    // Two missing hours at 2 brilliants each leave 6 of 10, and the same two hours appear as 7200
    // seconds of production time. House 323 is not upgraded and takes nothing from the rest.
    send(ann, "upgradeObject", {{"objectId", idOf(kMill)}});
    send(ann, "upgradeObject", {{"objectId", idOf(323)}});
    EXPECT_EQ(brilliants(), 10 - 2 * 2);
    EXPECT_EQ(farmOf(ann->uid).object(idOf(511)).record.at("productionTime").intValue(), 7200);
    EXPECT_NE(idOf(323), 0);
}

TEST_F(Upgrades, StarsRaiseThePayForTheFactorysOwnGoods) {
    usePlan(R"({"level": 20, "objects": {"mill": {"artikulId": 512}, "bakery": {"artikulId": 521}}})");
    server::Farm farm = farmOf(newPlayer("ann")->uid);
    const server::Transaction transaction(world);
    const auto payFor = [&](const server::Goods& goods) {
        return server::withStarBonuses({1000, 100}, transaction.tables, farm, goods);
    };
    constexpr int flour = 143, bread = 144;
    // Flour comes from the starred mill, so 1000 coins become 1050 even with bread among the
    // goods. Exp stays at 100, and bread alone earns no bonus.
    EXPECT_EQ(payFor({{flour, 2}, {bread, 1}}).coins, 1050);
    EXPECT_EQ(payFor({{flour, 2}}).exp, 100);
    EXPECT_EQ(payFor({{bread, 1}}).coins, 1000);
}

TEST_F(Upgrades, EachReachedLevelOfAnAchievementIsRewardedOnce) {
    settle(0);
    const int exp = farmOf(ann->uid).exp();
    // The feat is claimed three times but has two levels to give, so the third claim adds nothing.
    // Neither do 3 and 999. Achievement 2 already stands at its level in the plan.
    for (const int id : {kWheatFeat, kWheatFeat, kWheatFeat, 3, 999})
        send(ann, "getAchievementReward", {{"achievementId", id}});

    const server::Farm farm = farmOf(ann->uid);
    EXPECT_EQ(server::goodsOf(farm.record.at("achievements")), (server::Goods{{kWheatFeat, 2}, {2, 2}}));
    EXPECT_EQ(farm.exp() - exp, 20 + 100);
    EXPECT_EQ(brilliants(), 1 + 3);
    EXPECT_EQ(farm.record.at("achievementRating").intValue(), 2 * 400);
}

TEST_F(Upgrades, DailyStatisticsAreToldAndBeginAnewAtMidnight) {
    settle(0);
    const Player bob = newPlayer("bob");
    const auto told = [&] { return eventIn(ann->messages.back(), "statisticUpdate").at("value").toStr(); };
    // Ann's own visit does not count. It also clears her messages, so the update read below is the
    // one from bob's second visit.
    for (const Player& visitor : {bob, ann, bob}) send(visitor, "getUserInfo", {{"uid", ann->uid}});
    EXPECT_EQ(told(), "2");

    constexpr int day = 24 * 60 * 60;
    // Moves to the last second of the day, counted in whole days since the epoch. The clock starts
    // 28800 seconds into its day, so this adds 57599, and the one second added later crosses
    // midnight.
    now += day - now % day - 1;
    game.doWhatIsDue();
    EXPECT_EQ(farmOf(ann->uid).counted("PLAYER_VISITS_DAILY", "0"), 2);
    ++now;
    game.doWhatIsDue();
    EXPECT_EQ(farmOf(ann->uid).counted("PLAYER_VISITS_DAILY", "0"), 0);
}
