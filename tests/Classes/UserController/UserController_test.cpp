/*
 * Checks the parts of UserController that follow the player: the server clock, experience and
 * levels, money, and the queue of level-ups to show. The clock is driven by ticking CallerManager
 * by hand, so no real time passes. The player tests compare the events gathered by a listener,
 * whose take() also empties it, so each comparison covers what happened since the last one.
 */
#include "Classes/UserController/UserController.h"

#include "EngineExtensions/CallerManager/CallerManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"
#include "tests/support/StateListener.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// Spends two ticks on each second, the second of them with no time in it, so the clock isn't
// advanced by it.
static void seconds(int count) {
    for (int i = 0; i < count; ++i) {
        CallerManager::instance()->tick(1);
        CallerManager::instance()->tick(0); // what has come due runs with the next frame
    }
}

TEST(ServerClock, RunsOnceItWasSet) {
    UserController& user = *UserController::instance();
    seconds(5);
    EXPECT_EQ(user.getServerTime(), 0);
    user.setServerTime(100);
    user.performServerTimeIncrement(); // doesn't make it run twice as fast
    seconds(3);
    EXPECT_EQ(user.getServerTime(), 103);
}

TEST(ServerClock, KeepsPaceAtAnyFrameRate) {
    UserController& user = *UserController::instance();
    for (const int rate : {60, 25, 12}) {
        user.setServerTime(100);
        user.performServerTimeIncrement();
        // Half a second of extra frames keeps rounding in the sum of 1/rate from deciding the
        // result. At 25 frames that is 15012 frames or 600.48 seconds, still 600 whole ones.
        for (int frame = 0; frame < 600 * rate + rate / 2; ++frame)
            CallerManager::instance()->tick(1.0f / static_cast<float>(rate));
        EXPECT_EQ(user.getServerTime(), 700) << rate;
    }
}

class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        setPlayer(1);
        // The entries are the experience at which levels 1, 2 and 3 begin.
        setLevels({0, 10, 30});
    }

    UserController& user = *UserController::instance();
    StateListener listener;
};

TEST_F(PlayerTest, LevelsUpBeforeTheExperienceIsAnnounced) {
    user.updateExp(9);
    EXPECT_THAT(listener.take(), ElementsAre("exp 9"));
    user.updateExp(12);
    EXPECT_THAT(listener.take(), ElementsAre("level 2", "exp 12"));
    // updateExp() sets the total and does not add to it. A lower total leaves the level reached in
    // place.
    user.updateExp(3);
    EXPECT_THAT(listener.take(), ElementsAre("exp 3"));
    EXPECT_EQ(user.getLevel(), 2);
    user.changeLevel(2);
    EXPECT_THAT(listener.take(), IsEmpty());
}

TEST_F(PlayerTest, StaysInTheLevelTable) {
    user.updateExp(5000);
    // Experience far beyond the last entry stops at level 3, and with an empty table the level
    // stays as it was.
    EXPECT_EQ(user.getLevel(), 3);
    DataHolder::instance()->levels.clear();
    user.updateExp(6000);
    EXPECT_EQ(user.getLevel(), 3);
}

TEST_F(PlayerTest, KeepsHisExperienceOnAFriendsFarm) {
    user.updateExp(12);
    visitFriendOfLevel(40);
    EXPECT_EQ(user.getLevel(), 40);
    // On a visit getLevel() answers for the friend, so the player's own level needs
    // getSelfLevel().
    EXPECT_EQ(user.getSelfLevel(), 2);
    EXPECT_EQ(user.getExp(), 12);
}

TEST_F(PlayerTest, WithoutAProfileReportsAndChangesNothing) {
    const ErrorLog errors;
    // No personal data exists for this uid, so both calls log the error and return before sending
    // an event.
    user.setSelfUid(9);
    user.updateExp(12);
    user.changeLevel(2);
    EXPECT_THAT(errors.messages(), ElementsAre("persData == NULL", "persData == NULL"));
    EXPECT_THAT(errors.entries()[0].location,
                testing::MatchesRegex("Classes/UserController/UserController:[0-9]+ updateExp"));
    EXPECT_THAT(listener.take(), IsEmpty());
}

TEST_F(PlayerTest, PaysFromThePurseOfTheCurrency) {
    user.updateMoney(30, 5);
    user.takeMoney(Money(50, Money::Gold));
    user.addMoney(Money(2, Money::Brilliants));
    // takeMoney() does not stop at zero: 30 - 50 gives -20. The events carry both purses,
    // whichever one changed.
    EXPECT_THAT(listener.take(), ElementsAre("money 30 5", "money -20 5", "money -20 7"));
    EXPECT_TRUE(user.checkEnoughMoney(Money(7, Money::Brilliants)));
    EXPECT_FALSE(user.checkEnoughMoney(Money(8, Money::Brilliants)));
    EXPECT_FALSE(user.checkEnoughMoney(Money(1, Money::Gold)));
}

TEST_F(PlayerTest, ShowsLevelUpsInTheirOrder) {
    EXPECT_TRUE(user.getLevelupData().isUndef());
    user.addLevelupData(2);
    user.addLevelupData(3);
    // Reading takes the entry out of the queue, so a second call gives the next level.
    EXPECT_EQ(user.getLevelupData().intValue(), 2);
    EXPECT_EQ(user.getLevelupData().intValue(), 3);
    EXPECT_FALSE(user.haveLevelupData());
}
