/*
 * Tests the weekly league and the season of eggs: how points are earned, when they stop counting,
 * what the tables show and how rewards reach the owner. The fixture settles ann on the second day
 * of a week with a ripe bed. Points come from work on that bed or straight from give, and
 * passTimeUntil carries the game over the ends of weeks and seasons. Results are read from the
 * saved farm, from the tables and from the events in ann's last message.
 */
#include "server/farms/Neighbours.h"
#include "server/rules/Ladder.h"
#include "server/rules/Leagues.h"
#include "server/services/Content.h"
#include "tests/server/Village.h"

using server::Rating;

class LeagueRounds : public Village {
protected:
    // Midnight UTC at the start of a week: 21921 whole days after the epoch, which was a Thursday,
    // and 21921 leaves 4 when divided by 7.
    static constexpr int kMonday = 1893974400;
    static constexpr int kDay = 86400;
    static constexpr int kSeasonStart = kMonday + 8 * kDay;
    // The id follows from the plan, in which the silo comes first and the bed second.
    static constexpr int kBed = 2; // with ripe tomatoes, which are of level 11

    void settle(int level = 12) {
        now = kMonday + kDay;
        usePlan(R"({"level": )" + std::to_string(level) + R"(, "resources": {"106": 5}, "objects": {
            "a silo": {"artikulId": 341}, "bed": {"artikulId": 25, "recipeId": 106, "percentDone": 100}}})");
        ann = newPlayer("ann");
    }

    // Harvesting and sowing take the same keys, so one helper serves both.
    Value workOnBed(const char* command) {
        return send(ann, command,
                    {{"recipeId", 106}, {"objects", Elements{Members{{"id", kBed}, {"slot", 1}}}}});
    }

    void give(const Player& player, Rating rating, int points) {
        // Adds points inside a change of the game, at the current time, so the rules for level and
        // lock still apply.
        game.change([&](server::Transaction& transaction) {
            addPoints(transaction, transaction.farm(player->uid), rating, now, points);
        });
    }

    // Takes a point in time and not a span; add to now for a wait.
    void passTimeUntil(int time) {
        now = time;
        game.doWhatIsDue();
    }

    Value table(int league, int start = kMonday, int group = 1) {
        server::Transaction transaction(world);
        return leagueTable(transaction, Rating::Week, start, league, group);
    }

    int points(const char* rating = "rating") {
        return farmOf(ann->uid).record.at(rating).at("value").intValue();
    }
    int brilliants() { return farmOf(ann->uid).money(server::Currency::Brilliants); }
    // Looks at the last message only. A login can be asked for several events, since they come
    // together in its answer.
    Value lastHeard(const char* event) const { return eventIn(ann->messages.back(), event); }

    Player ann;
};

TEST_F(LeagueRounds, APlaceIsToldOnlyAfterAPauseInTheScoring) {
    settle();
    EXPECT_TRUE(eventIn(workOnBed("harvestProduction"), "ratingChange").isUndef());
    EXPECT_EQ(points(), 11);
    // The bed is already empty, so this second harvest is refused.
    workOnBed("harvestProduction");
    EXPECT_EQ(points(), 11) << "what is refused scores nothing";

    // The change is held back until 10 seconds have gone by without new points.
    passTimeUntil(now + 10);
    const Value standing = lastHeard("ratingChange");
    EXPECT_EQ(standing.at("value").intValue(), 11);
    EXPECT_GT(standing.at("lastUpdate").at("place").intValue(), 25);
    send(ann, "markRatingChangeSeen");
    EXPECT_EQ(farmOf(ann->uid).record.at("rating").at("lastUpdate").at("seen").intValue(), 1);
}

TEST_F(LeagueRounds, NothingCountsBelowTheLevelOrAfterTheLock) {
    settle(8);
    give(ann, Rating::Week, 5);
    EXPECT_EQ(points(), 0);

    // The level goes from 8 to 9, where points begin to count.
    game.happen(ann->uid, "levelUp");
    passTimeUntil(kMonday + 7 * kDay - 601);
    give(ann, Rating::Week, 5);
    // From 601 to 600 seconds before the end of the week: the last ten minutes are locked, so the
    // 5 count and the 7 do not.
    ++now;
    give(ann, Rating::Week, 7);
    EXPECT_EQ(points(), 5);
}

TEST_F(LeagueRounds, TablesHoldThePlayersAmongRivalsWhoGainAndCanBeVisited) {
    settle();
    const Player bob = newPlayer("bob");
    // High enough to put both ahead of every rival in the first league, with ann before bob.
    give(ann, Rating::Week, 90000);
    give(bob, Rating::Week, 80000);
    passTimeUntil(now + 10);
    EXPECT_EQ(table(1).size(), 10);
    EXPECT_EQ(table(1)[0].at("id").intValue(), ann->uid);
    EXPECT_EQ(table(1)[1].at("id").intValue(), bob->uid);

    const int early = table(2)[0].at("rating").intValue();
    passTimeUntil(now + 3 * kDay);
    EXPECT_GT(table(2)[0].at("rating").intValue(), early);
    // A league too many, a start that is not the start of a week, a week that has not begun, and a
    // second group: none of these has a table.
    for (const Value& none :
         {table(4), table(1, kMonday + 1), table(1, kMonday + 7 * kDay), table(1, kMonday, 2)})
        EXPECT_TRUE(none.isUndef());

    const server::Neighbour distant = server::rivals().back();
    EXPECT_EQ(send(ann, "getUserInfo", {{"uid", distant.uid}}).at("user").at("name").toStr(), distant.name);
}

TEST_F(LeagueRounds, TheWeeksRewardWaitsForTheOwnerAndIsPaidOnce) {
    settle();
    give(ann, Rating::Week, 90000);
    const int before = brilliants();
    const int exp = farmOf(ann->uid).exp();
    game.forget(*ann);
    // Goes over the ends of two weeks at once. The result of the first must be kept for the login,
    // while the points start again at 0.
    passTimeUntil(kMonday + 20 * kDay);
    EXPECT_EQ(points(), 0);

    ann = logIn(ann->pass);
    const Value result = lastHeard("ratingWeekScore");
    EXPECT_EQ(result.at("league").intValue(), 1);
    EXPECT_EQ(result.at("place").intValue(), 1);
    EXPECT_EQ(result.at("rating").intValue(), 90000);
    EXPECT_EQ(lastHeard("moneyChange").at("val").intValue(), 25);
    // Day 20 lies in the week that began on day 14.
    EXPECT_EQ(lastHeard("ratingChange").at("startTime").intValue(), kMonday + 14 * kDay);

    ann = logIn(ann->pass);
    EXPECT_TRUE(lastHeard("ratingWeekScore").isUndef());
    EXPECT_EQ(brilliants(), before + 25);
    // The experience is paid once too, as the event announced it.
    EXPECT_EQ(farmOf(ann->uid).exp(), exp + result.at("rewards").at("exp").intValue());
}

TEST_F(LeagueRounds, EggsHideInWhatIsSownInTheSeasonAndUnlockPrizes) {
    settle();
    workOnBed("harvestProduction");
    // Sown before the season, so no eggs are hidden, and harvesting it within the season brings
    // none either.
    EXPECT_TRUE(eventIn(workOnBed("startProduction"), "updateObject").isUndef());
    passTimeUntil(kSeasonStart);
    workOnBed("harvestProduction");
    const Value bed = eventIn(workOnBed("startProduction"), "updateObject").at("object");
    EXPECT_EQ(bed.at("production").at("1").at("harvestRatingEggs").intValue(), 5);
    // Two hours are enough for the bed to ripen.
    passTimeUntil(now + 7200);
    workOnBed("harvestProduction");
    EXPECT_EQ(points("ratingEgg"), 5);

    // These 5 eggs are never harvested. The season ends with 5 + 9000 = 9005, not 9010, and they
    // vanish from the bed.
    workOnBed("startProduction");
    give(ann, Rating::Eggs, 9000);
    passTimeUntil(kSeasonStart + 10 * kDay);
    EXPECT_EQ(lastHeard("ratingEggWeekScore").at("rewards").at("artikulsUnlock").assocSize(), 4);
    server::Farm farm = farmOf(ann->uid);
    EXPECT_TRUE(farm.record.at("artikulUnlocked").isSet("89"));
    EXPECT_EQ(farm.record.at("ratingEgg").at("lastWeekScore").at("rating").intValue(), 9005);
    EXPECT_FALSE(farm.object(kBed).record.at("production").at("1").isSet("harvestRatingEggs"));
}

TEST_F(LeagueRounds, TheSeasonsTableMovesOnADayAfterItsEnd) {
    // The clock is a function that reads now at each call, so moving now is enough to change what
    // is served.
    const server::Content content(PACKAGE, [this] { return now; });
    const auto served = [&content] {
        const Value index = *server::decodeRecord(*content.index("en"));
        const Value season = *server::decodeRecord(*content.table("en", "ratingEggSettings"));
        return std::pair(season.at("timeStart").intValue(),
                         index.at("templates").at("ratingEggSettings").at("mtime").doubleValue());
    };
    now = kSeasonStart + 11 * kDay - 1;
    // The season's result is already out after 10 days, but its table stays up to the last second
    // of the eleventh.
    const auto [start, stamp] = served();
    EXPECT_EQ(start, kSeasonStart);
    ++now;
    EXPECT_EQ(served().first, kSeasonStart + 28 * kDay);
    // The stamp in the index has to change with the table, or the two versions could not be told
    // apart there.
    EXPECT_NE(served().second, stamp);
}
