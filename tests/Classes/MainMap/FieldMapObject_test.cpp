/*
 * Follows crops on a bed from sowing to harvest, and the rain that makes them ripen sooner. The
 * tests sow through the game logic, move the server clock, and then compare what the bed shows
 * with what the production slot holds and which commands were sent. Watering changes three things
 * together: the end of the crop, the allowance left to it and the seconds of rain that the beds
 * share. The server is told of it as one sum when a watering ends, so several tests end it in
 * different ways and look for exactly one command.
 */
#include "Classes/MainMap/MapObjects/FieldMapObject.h"

#include "Classes/League/RatingEggHandler.h"
#include "Classes/MainMap/MapObjects/WaterClock.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ProducingFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class Beds : public ProducingFarm {
protected:
    static FieldMapObject& bed(int id = Bed) {
        return *MapController::instance()->getObject<FieldMapObject>(id);
    }
    // An empty string stands for a bed without a crop.
    static std::string shown() { return bed().getCrop() ? bed().getCrop()->getAnimationId() : ""; }

    void sow(int id = Bed) {
        ASSERT_TRUE(logic.startProduction(id, Wheat, 1));
        // Drops the command of the sowing, and whatever was sent before it, so that a test sees
        // just what follows.
        takeSentCommands();
    }
    // The logic settles the slot first, and the bed then follows on the map. Both steps are
    // needed, as neither call here does the other's part.
    void harvest() {
        ASSERT_TRUE(logic.harvestProduction(Bed, 1));
        bed().harvest(1, Wheat);
    }
};

// Wheat sown at 1000 is due at 1600. Its thirds end at 1200, 1400 and 1600, and the picture
// changes at 1201, 1401 and 1601.
TEST_F(Beds, TheCropChangesASecondAfterEachThirdOfItsTime) {
    EXPECT_EQ(shown(), "");
    sow();
    for (const auto& [seconds, animation] : {std::pair{200, "phase_1"},
                                             {1, "phase_2"},
                                             {199, "phase_2"},
                                             {1, "phase_3"},
                                             {199, "phase_3"},
                                             {1, "phase_4"}}) {
        pass(seconds);
        EXPECT_EQ(shown(), animation) << "at " << user.getServerTime();
    }
}

// Thirds of such short times are often not whole seconds, so a crop must show some phase at every
// second. The inner loop runs one second past the end, when the last phase is due.
TEST_F(Beds, ShortRecipesRipenToo) {
    for (int seconds = 1; seconds <= 10; ++seconds) {
        setRecipes(seconds);
        sow();
        for (int gone = 0; gone <= seconds; ++gone) {
            EXPECT_THAT(shown(), StartsWith("phase_")) << gone << " of " << seconds;
            pass(1);
        }
        EXPECT_EQ(shown(), "phase_4") << seconds;
        harvest();
    }
}

TEST_F(Beds, ALoginAndTheEndOfASleepBringThemInStepWithTheServerClock) {
    for (const auto news : {&ReconnectProtocol::onReconnect, &ReconnectProtocol::onCaughtUp}) {
        sow();
        // With 150 of 600 seconds left, 450 are gone, which is past the second third at 400. No
        // frame runs before the check, so the notice itself has to set the phase.
        user.setServerTime(slot(Bed).hTime - 150);
        ObserversContainer<ReconnectProtocol>::notify(news);
        EXPECT_EQ(shown(), "phase_3");
        // One second past the end, to see that the crop also goes on ripening after the jump.
        pass(151);
        EXPECT_EQ(shown(), "phase_4");
        harvest();
    }
}

TEST_F(Beds, ManyHarvestsAndStartsLeaveNothingBehind) {
    const int children = bed().getChildren().count();
    for (int round = 0; round < 3; ++round) {
        sow();
        // Starting a bed that already has a crop must not add a second one.
        bed().start();
        user.setServerTime(slot(Bed).hTime + 1);
        harvest();
    }
    // Gives what the harvests have put on the bed time to go before the children are counted.
    stage.run(7);
    EXPECT_EQ(bed().getChildren().count(), children);
    EXPECT_EQ(user.getExp(), 15);
}

TEST_F(Beds, AHarvestBringsTheBonusGoodsAndEggsThatWait) {
    // A season that ended at second 1 brings no eggs; one that lasts until 5000 brings the three.
    for (const auto& [seasonEnd, eggs] : {std::pair{1, 0}, {5000, 3}}) {
        setTable(&DataHolder::ratingEggSettings, Record{{"timeEnd", seasonEnd}, {"resourceId", kApple}});
        RatingEggHandler::instance()->addRaitingEgg(Bed, 1, 3);
        user.setResourceDrop(Record{{"resourceId", kApple}, {"count", 1}});
        sow();
        user.setServerTime(slot(Bed).hTime + 1);
        harvest();
        EXPECT_EQ(user.getLeagueData(RatingType::Eggs).value, eggs);
        // The eggs are gone from the bed in both rounds, also when they came too late to count.
        EXPECT_EQ(RatingEggHandler::instance()->takeEggs(Bed, 1), 0);
        EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("harvestProduction"), "takeResourceDrop"));
    }
    // One apple from the drop of each round.
    EXPECT_EQ(user.getResourceCount(kApple), 2);
}

// A second of rain saves wheat 6 seconds, and 20 of them are all that a crop can use.
class Watering : public Beds {
protected:
    Watering() {
        user.setEnvConfig(Record{{"rainEffectPerSecond", 1}, {"rainMaxEffect", 20}});
        // The rain falls until 5000 and has 100 seconds to give, enough that neither limit matters
        // unless a test lowers it.
        rain.till = 5000;
        rain.growSeconds = 100;
        sow();
    }

    void water(int seconds) {
        bed().startWater();
        pass(seconds);
        bed().stopWater();
    }
    bool showsClock() {
        stage.run(0.4f);
        // Looks at the last child only, so the clock has to be the topmost thing on the bed.
        const auto* const clock = dynamic_cast<const WaterClock*>(bed().getChildren().last());
        return clock && clock->isShown();
    }

    // Set before the constructor's body runs, which already writes through it.
    RainData& rain = user.getRainData();
};

// Twenty seconds of rain at 6 each make an allowance of 120, kept as the third value of the slot.
// Five seconds take 30 of it and move the end from 1600 to 1570. The next watering uses 15 of its
// 25 seconds for the remaining 90, and the last one changes nothing and sends nothing.
TEST_F(Watering, SavesNoMoreThanTheCropsAllowanceOverAllWaterings) {
    water(5);
    EXPECT_EQ(slot(Bed), (productInfo{1570, Wheat, 90}));
    water(25);
    EXPECT_EQ(slot(Bed), (productInfo{1480, Wheat, 0}));
    water(5);
    EXPECT_EQ(slot(Bed).hTime, 1480);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("rainWaterBed objectId=1 time=5", "rainWaterBed objectId=1 time=15"));
    // The clock goes from 1035 to 1081. A crop due at 1480 counts as sown at 880, so its first
    // third ends at 1080.
    pass(46);
    EXPECT_EQ(shown(), "phase_2");
}

TEST_F(Watering, TheServerHearsOnlyOfSecondsThatTheRainStillHad) {
    sow(SecondBed);
    // Two beds draw on the same three seconds in turn: the first gets two and saves 12, the second
    // gets one and saves 6.
    rain.growSeconds = 3;
    bed().startWater();
    bed(SecondBed).startWater();
    pass(5);
    EXPECT_EQ(slot(Bed).hTime, 1588);
    EXPECT_EQ(slot(SecondBed).hTime, 1594);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("rainWaterBed objectId=1 time=2", "rainWaterBed objectId=5 time=1"));
}

TEST_F(Watering, EndsByItselfWhenTheCropIsRipeOrTheRainIsOver) {
    rain.till = 1002;
    bed().startWater();
    EXPECT_TRUE(showsClock());
    pass(10);
    // From 1000 until a rain that ends at 1002 makes three seconds.
    EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=3"));
    EXPECT_FALSE(showsClock());

    rain.till = 5000;
    // Ten seconds are left. Each second of watering takes away 6 besides the one that passes, so
    // two are enough.
    user.setServerTime(slot(Bed).hTime - 10);
    bed().startWater();
    pass(10);
    EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=2"));
    EXPECT_EQ(shown(), "phase_4");
}

TEST_F(Watering, ABedThatWasHarvestedUnderTheCloudCanBeWateredAgain) {
    // Begins to water once a second after the crop is ripe and once a second before. In both cases
    // the harvest comes without stopWater(), and nothing of that watering may reach the next crop.
    for (const int timeLeft : {-1, 1}) {
        user.setServerTime(slot(Bed).hTime - timeLeft);
        bed().startWater();
        user.setServerTime(slot(Bed).hTime + 1);
        harvest();
        EXPECT_FALSE(showsClock());
        sow();
        water(2);
        EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=2")) << timeLeft;
    }
}

TEST_F(Watering, IsSettledWhenTheBedLeavesTheMap) {
    bed().startWater();
    pass(4);
    bed().removeFromMap();
    // Time after the removal must add neither seconds nor a second command.
    pass(4);
    EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=4"));
}

TEST_F(Watering, IsToldBeforeTheGameIsLeft) {
    bed().startWater();
    pass(4);
    // Ends the watering at four seconds, worth 24. The four that follow save nothing, and
    // stopWater() finds nothing more to tell.
    ObserversContainer<UntoldProtocol>::notify(&UntoldProtocol::tellServer);
    EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=4"));
    pass(4);
    bed().stopWater();
    EXPECT_EQ(slot(Bed), (productInfo{1576, Wheat, 96}));
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Watering, TheTutorialsDemonstrationChangesNothing) {
    user.setTutorialStep(1);
    for (const int seconds : {0, 2, 5}) {
        bed().startWater();
        EXPECT_TRUE(showsClock());
        pass(seconds);
        bed().stopWater();
        pass(1);
        EXPECT_FALSE(showsClock());
    }
    // The third value is still the -1 of a crop that has had no rain.
    EXPECT_EQ(slot(Bed), (productInfo{1600, Wheat, -1}));
    EXPECT_EQ(rain.growSeconds, 100);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Watering, TheClockGoesWhenItsSpanIsOver) {
    WaterClock* const clock = WaterClock::create();
    bed().addChild(clock);
    // The clock runs for total less current, and for no time when that is zero or below. It is
    // still there at the end of its span and gone half a second later.
    for (const auto& [current, total, seconds] :
         {std::tuple{18, 20, 2.0f}, {0, 3, 3.0f}, {30, 20, 0.0f}, {0, 0, 0.0f}}) {
        clock->show(current, total);
        stage.run(seconds);
        EXPECT_TRUE(clock->isShown());
        stage.run(0.5f);
        EXPECT_FALSE(clock->isShown()) << current << " of " << total;
    }
}
