/*
 * Checks the day and night cycle and the rain, first as plain calculations of EnvConfig and then
 * through UserController, which adds the server time and the player's level. The controller keeps
 * the night that is shown apart from the night that the clock demands, and switchDayNight() asks
 * for a change when they differ. Switching can be blocked by a loading map, by DayNightHold
 * objects or by a flag.
 */
#include "Classes/MainMap/MapController.h"
#include "Classes/Occasions/DayNightHold.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

#include <map>
#include <optional>

using testing::ElementsAre;

static const NQ::NQAmfCpp cycle =
    Record{{"nightInterval", 300}, {"dayInterval", 900}, {"firstNightStemp", 1000}, {"nightMinLevel", 5}};

TEST(EnvConfig, CountsNightsFromTheFirstOne) {
    const EnvConfig config(cycle);
    struct Case {
        int time;
        bool isNight;
        int timeLeft;
    };
    // A cycle lasts 300 + 900 = 1200 seconds, so the night from 1000 ends at 1300 and the next
    // starts at 2200. The start of a phase belongs to that phase. 700 lies before the first night
    // but is counted towards it, with 600 seconds left until 1300. Time 0 gives no night and no
    // change.
    for (const Case& at : {Case{1000, true, 300},
                           {1300, false, 900},
                           {2199, false, 1},
                           {2200, true, 300},
                           {700, true, 600},
                           {0, false, 0}}) {
        EXPECT_EQ(config.checkIsNight(at.time), at.isNight) << at.time;
        EXPECT_EQ(config.timeBeforeChange(at.time), at.timeLeft) << at.time;
    }
}

TEST(EnvConfig, HasNoCycleWithoutNightOrDay) {
    const EnvConfig onlyDay(Record{{"dayInterval", 900}});
    EXPECT_FALSE(onlyDay.checkIsNight(1000));
    EXPECT_EQ(onlyDay.timeBeforeChange(1000), 0);
    // If one interval is missing there is nothing to change to, so the time left is 0 even while
    // it is night.
    const EnvConfig onlyNight(Record{{"nightInterval", 300}});
    EXPECT_TRUE(onlyNight.checkIsNight(1000));
    EXPECT_EQ(onlyNight.timeBeforeChange(1000), 0);
}

TEST(EnvConfig, KnowsTheLongestWatering) {
    // 1 / 0.3 is 3.33, cut to whole seconds. Without a rate the result is 0, which avoids dividing
    // by zero.
    EXPECT_EQ(EnvConfig(Record{{"rainEffectPerSecond", 0.3}, {"rainMaxEffect", 1}}).getMaxWaterTime(), 3);
    EXPECT_EQ(EnvConfig(Record{{"rainMaxEffect", 1}}).getMaxWaterTime(), 0);
}

class WeatherTest : public testing::Test {
protected:
    WeatherTest() {
        // Level 5 is exactly the nightMinLevel of the cycle, so one level less is enough to lose
        // the night.
        setPlayer(5);
        user.setEnvConfig(cycle);
    }

    UserController& user = *UserController::instance();
};

TEST_F(WeatherTest, NightFallsForPlayersWhoKnowIt) {
    user.setServerTime(1299);
    EXPECT_TRUE(user.switchDayNight());
    // The request is made once; the night counts as present when setIsNightShown() confirms it.
    EXPECT_FALSE(user.switchDayNight());
    EXPECT_FALSE(user.getIsNight());
    user.setIsNightShown(true);
    EXPECT_TRUE(user.getIsNight());
    EXPECT_EQ(user.getTimeBeforeDayChange(), 1);
    user.setServerTime(1300);
    // The clock already says day while night is still shown, so the answer is 0 and not the 900
    // seconds of the new day.
    EXPECT_EQ(user.getTimeBeforeDayChange(), 0) << "the change is due";
    user.changeLevel(4);
    EXPECT_FALSE(user.switchDayNight());
    EXPECT_FALSE(user.getIsNight());
}

TEST_F(WeatherTest, TheNightLessonStartsShortlyBeforeNight) {
    const auto lessonAt = [this](int secondsBefore) {
        user.setServerTime(2200 - secondsBefore);
        return user.canShowNightTutor();
    };
    EXPECT_FALSE(lessonAt(61));
    // The window runs from 60 to 5 seconds before nightfall at 2200, both ends included.
    EXPECT_TRUE(lessonAt(60));
    EXPECT_TRUE(lessonAt(5));
    EXPECT_FALSE(lessonAt(4));
    user.setTutorialStep(3);
    EXPECT_FALSE(lessonAt(60)) << "a tutorial runs";
    // Ends the tutorial again, so that the level alone is what refuses the lesson next.
    user.setTutorialStep(-1);
    user.changeLevel(4);
    EXPECT_FALSE(lessonAt(60));
    const ErrorLog errors;
    user.setSelfUid(8);
    EXPECT_FALSE(lessonAt(60));
    EXPECT_THAT(errors.messages(), ElementsAre("persData == NULL"));
}

TEST_F(WeatherTest, NightIsNotSwitchedWhileTheMapLoadsOrAnythingHoldsIt) {
    EXPECT_TRUE(user.getIsAllowSwitchDayNight());
    MapController::instance()->setIsGameLoading(true);
    EXPECT_FALSE(user.getIsAllowSwitchDayNight());
    MapController::instance()->setIsGameLoading(false);
    // An optional lets the test end a hold at a chosen point, since reset() runs its destructor.
    std::optional<DayNightHold> first(std::in_place);
    std::optional<DayNightHold> second(std::in_place);
    first.reset();
    user.setIsAllowSwitchDayNight(true);
    EXPECT_FALSE(user.getIsAllowSwitchDayNight()) << "one holder is left";
    user.setIsAllowSwitchDayNight(false);
    user.setIsAllowSwitchDayNight(false);
    second.reset();
    EXPECT_FALSE(user.getIsAllowSwitchDayNight());
    // The flag is not counted as the holds are: one true undoes two calls with false. It also
    // outlives the last hold, which does not set it back.
    user.setIsAllowSwitchDayNight(true);
    EXPECT_TRUE(user.getIsAllowSwitchDayNight());
}

TEST_F(WeatherTest, ItRainsUntilTheEnd) {
    user.setRainData(RainData(Record{{"start", 100}, {"till", 200}, {"drop", Record{{"7", 2}}}}));
    EXPECT_EQ(user.getRainData().getDuration(), 100);
    // The start second belongs to the rain and the end second does not, so it lasts 200 - 100
    // seconds.
    for (const auto& [time, isRaining] : {std::pair(99, false), {100, true}, {199, true}, {200, false}}) {
        user.setServerTime(time);
        EXPECT_EQ(user.isRainActive(), isRaining) << time;
    }
}

TEST_F(WeatherTest, DropsAreDrawnByWeight) {
    // Without a configured list there is still a valid answer, a drop that is nothing.
    EXPECT_TRUE(user.getNextRainDrop().isNothing());
    const auto drop = [](const char* type, int weight) {
        return Record{{"dropType", type}, {"weight", weight}};
    };
    user.setEnvConfig(
        Record{{"rainDrops", List{drop("puddle", 1), drop("mushroom", 1), drop("nothing", 2)}}});
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[user.getNextRainDrop().dropType];
    EXPECT_NEAR(drawn["puddle"], 2000, 200);
    EXPECT_NEAR(drawn["mushroom"], 1000, 200);
    EXPECT_NEAR(drawn["nothing"], 1000, 200);
}
