/*
 * Lets time pass on a farm and checks the three surprises that come by chance: a chest, rain and a
 * resource drop. A test settles one player, moves the shared clock `now` and has the game do what
 * is due; the events gather in the player's messages, where told and await look for them. settle
 * comes first in each test, because it sets ann.
 */
#include "server/rules/RatingCalendar.h"
#include "tests/server/Village.h"

using server::Currency;

class Luck : public Village {
protected:
    static constexpr int kKey = 183;
    static constexpr int kBed = 1;

    // A bed with a crop of 600 seconds, one key and 15 brilliants.
    void settle(int level = 10) {
        usePlan(R"({"level": )" + std::to_string(level) + R"(, "resources": {"183": 1}, "money": {"2": 15},
            "tutorialStep": -1, "environment": {"rainEnabled": 1},
            "objects": {"a bed": {"artikulId": 25, "recipeId": 103, "percentDone": 0},
                        "barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
        ann = newPlayer("ann");
    }

    void play(int seconds) {
        // The end is fixed before `now` moves. A time that is no multiple of 10 is overrun:
        // play(15) passes 20 seconds.
        for (const int end = now + seconds; now < end;) {
            now += 10;
            game.doWhatIsDue();
        }
    }

    Elements told(const char* code) const {
        Elements events;
        for (const Value& message : ann->messages) {
            if (!eventIn(message, code).isUndef()) events.push_back(eventIn(message, code));
        }
        return events;
    }

    Value await(const char* code) {
        // Old messages go first, so that an event from before can't end the wait. After 400 steps,
        // 4000 seconds, it gives up instead of looping for ever.
        ann->messages.clear();
        for (int i = 0; i < 400 && told(code).empty(); ++i) play(10);
        return told(code).at(0);
    }

    // Gives the seconds that the crop gains.
    int water(int seconds) {
        const int before = farmOf(ann->uid).object(kBed).product(1).readyAt;
        send(ann, "rainWaterBed", {{"objectId", kBed}, {"time", seconds}});
        // Rain makes readyAt smaller, so a gain is positive, and 0 means that the crop was left as
        // it was.
        return before - farmOf(ann->uid).object(kBed).product(1).readyAt;
    }

    Player ann;
};

TEST_F(Luck, AVisitOfTenMinutesSeesSomeOfEachAndNoFlood) {
    settle();
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_THAT(told("chestDrop"), testing::IsEmpty());
        play(600);
        for (const char* code : {"chestDrop", "newRain", "resourceDrop"})
            EXPECT_EQ(told(code).size(), 1u) << code;
        send(ann, "takeResourceDrop");
        EXPECT_FALSE(farmOf(ann->uid).record.isSet("resourceDrop"))
            << "the next login would find an empty one";
        now += 24 * 3600;
        game.doWhatIsDue();
        // With the player away the next thing due on the farm is the end of the week, so no chest,
        // rain or drop is waiting.
        const int endOfWeek = server::roundAt(server::Rating::Week, {}, now).end;
        EXPECT_EQ(farmOf(ann->uid).dueAt(), endOfWeek) << "nothing is sent to a player who has left";
        ann = logIn(ann->pass);
    }
}

TEST_F(Luck, ABeginnerIsLeftAlone) {
    settle(2);
    play(600);
    for (const char* code : {"chestDrop", "newRain", "resourceDrop"}) EXPECT_TRUE(told(code).empty()) << code;
}

TEST_F(Luck, TheFirstChestBringsBrilliantsAlsoWhenOneWasMissed) {
    settle();
    // The first chest is left unopened, and the second has to repeat its 25 brilliants. Once one
    // has been opened, the next differs.
    for (int chest = 0; chest < 2; ++chest) {
        const Value drop = await("chestDrop").at("drop");
        EXPECT_EQ(drop.at("moneyType").intValue(), static_cast<int>(Currency::Brilliants));
        EXPECT_EQ(drop.at("money").intValue(), 25);
    }
    send(ann, "openChest");
    EXPECT_NE(await("chestDrop").at("drop").at("money").intValue(), 25);
}

TEST_F(Luck, AChestOpensOnceForAKeyOrElseForItsPrice) {
    settle();
    // The key pays for the first chest, so its price is 0; the second costs 10 brilliants. With 25
    // in the first the player goes from 15 to 40, then to 30 plus what the second holds.
    for (const int price : {0, 10}) {
        const Value drop = await("chestDrop").at("drop");
        server::Farm expected = farmOf(ann->uid);
        expected.pay({price, Currency::Brilliants});
        if (drop.isSet("money"))
            expected.earn(server::moneyOf(drop, "money"));
        else
            expected.give({{drop.at("resourceId").intValue(), drop.at("count").intValue()}});
        send(ann, "openChest");
        send(ann, "openChest");

        const server::Farm farm = farmOf(ann->uid);
        EXPECT_EQ(farm.stock(kKey), 0);
        // The key takes room in the barn, and `expected` still holds it in the first round: one
        // less there, none less in the second.
        EXPECT_EQ(farm.stored("barn"), expected.stored("barn") - expected.stock(kKey));
        for (const Currency currency : {Currency::Coins, Currency::Brilliants})
            EXPECT_EQ(farm.money(currency), expected.money(currency));
    }
}

TEST_F(Luck, NoKeyIsTakenWithoutAChest) {
    settle();
    send(ann, "openChest");
    now = await("chestDrop").at("aliveTill").intValue() + 200;
    send(ann, "openChest");
    EXPECT_EQ(farmOf(ann->uid).stock(kKey), 1);
}

TEST_F(Luck, RainSavesACropAFifthOfItsTimeAtMost) {
    settle();
    EXPECT_EQ(water(5), 0) << "it does not rain";
    const int till = await("newRain").at("till").intValue();
    EXPECT_EQ(water(-5), 0);
    // Five seconds bring 30. The limit is a fifth of 600 seconds, 120 for the crop and not for
    // each rain: 30 + 30 + 60, and then nothing.
    EXPECT_EQ(water(5), 30);
    now = till + 200;
    EXPECT_EQ(water(5), 30) << "he tells of it when his machine has slept";
    await("newRain");
    EXPECT_EQ(water(1'000'000), 60);
    EXPECT_EQ(water(5), 0);
}
