/*
 * Checks how many rating points each kind of action earns and when the week stops counting them.
 * The fixture is itself a listener of the league timer and notes what it hears, while the server
 * time is set by hand and the stage lets the timer tick. Scores go through
 * RatingController::action(), which returns the points and adds them to the weekly value of the
 * player.
 */
#include "Classes/League/RatingController.h"

#include "Classes/League/HarvestPoints.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "NQ/Listening.h"
#include "tests/support/Player.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

#include <vector>

using testing::ElementsAre;

// At level 15 the difference of 10 still gives the full 3 * 5 = 15. At 20 half is left, 7.5 cut to
// 7, and at 40 nothing. Without levelDiffPenaltyStart one level of difference is enough for 0.
TEST(HarvestPoints, DwindleAsThePlayerOutgrowsTheRecipe) {
    const Record settings{{"levelDiffPenaltyStart", 10}, {"updateCoeffHarvest", 3}};
    EXPECT_EQ(harvestPoints(settings, 15, 5), 15);
    EXPECT_EQ(harvestPoints(settings, 20, 5), 7);
    EXPECT_EQ(harvestPoints(settings, 40, 5), 0);
    EXPECT_EQ(harvestPoints(Record{{"updateCoeffHarvest", 3}}, 6, 5), 0);
}

class RatingWeek : public testing::Test, public LeagueTimerProtocol {
protected:
    RatingWeek() {
        setPlayer(9);
        user.setServerTime(kMonday + 1);
        setTable(&DataHolder::resources,
                 Record{{"1", Record{{"levelMin", 4}}}, {"2", Record{{"levelMin", 7}}}});
        setTable(&DataHolder::ratingSettings, Record{{"levelMin", 9},
                                                     {"ratingCountingStopBeforeEnd", 600},
                                                     {"updateCoeffTrainBoxDone", 2},
                                                     {"updateCoeffOrderDone", 3},
                                                     {"ratingValueDestroyObject", 10},
                                                     {"ratingValueFriendTreeDone", 15}});
    }

    // Remaining seconds and stops go into one list, so a test can check their order too; kStopped
    // is negative to differ from any time left.
    void updateTime(int secondsLeft, const RatingType&) override { heard.push_back(secondsLeft); }
    void timerDidStop(int, const RatingType&) override { heard.push_back(kStopped); }
    static int clearBush() { return RatingController::action(RatingAction::DestroyedObject, {}); }

    // Midnight UTC of a Monday, in seconds.
    static constexpr int kMonday = 1893974400;
    static constexpr int kNextMonday = kMonday + 604800;
    static constexpr int kStopped = -1;
    WindowStage stage{{}};
    UserController& user = *UserController::instance();
    std::vector<int> heard;
    // Declared last, so it is built after the list that the callbacks fill and destroyed before
    // it.
    Listening<LeagueTimerProtocol> listening{this};
};

TEST_F(RatingWeek, ScoresActionsFromItsLevelOn) {
    user.setTrainData(Record{{"boxes", Record{{"1", Record{{"resourceId", 2}, {"count", 5}}}}},
                             {"reward", Record{{"rating", 90}}}});
    UserOrderSlot order;
    order.resources = {{1, 2}, {2, 1}};
    user.setDoneOrder(order);

    // Resource 2 has level 7, so the box gives 7 * 5 * 2 = 70. The order gives (4 * 2 + 7 * 1) * 3
    // = 45, and the full train takes its 90 from the reward.
    EXPECT_EQ(RatingController::action(RatingAction::OwnTrainBox, 1), 70);
    EXPECT_EQ(RatingController::action(RatingAction::FriendsTrainBox, 1), 70);
    EXPECT_EQ(RatingController::action(RatingAction::FullTrain, {}), 90);
    EXPECT_EQ(RatingController::action(RatingAction::Order, {}), 45);
    EXPECT_EQ(RatingController::action(RatingAction::FriendsTree, {}), 15);
    EXPECT_EQ(RatingController::action(RatingAction::GuestOrder, 3), 0) << "no such guest";
    // The sum 70 + 70 + 90 + 45 + 15; the missing guest adds nothing.
    EXPECT_EQ(user.getLeagueData(RatingType::Week).value, 290);

    setPlayer(8);
    EXPECT_EQ(clearBush(), 0);
}

TEST_F(RatingWeek, AFriendsTreeCountsByThePlayersOwnLevel) {
    // A friend below levelMin does not spoil the points, and one far above it does not help a
    // player of level 8.
    for (const auto& [own, friends, points] : {std::tuple{9, 7, 15}, {8, 30, 0}}) {
        setPlayer(own);
        visitFriendOfLevel(friends);
        EXPECT_EQ(RatingController::action(RatingAction::FriendsTree, {}), points) << own;
    }
}

TEST_F(RatingWeek, StopsCountingAtItsLockTimeUntilTheTimerOfTheNextOneRuns) {
    // Counting stops 600 seconds before the week ends, so 5 seconds are left here.
    user.setServerTime(kNextMonday - 605);
    LeagueTimer::run(RatingType::Eggs);
    LeagueTimer::run(RatingType::Week);
    EXPECT_EQ(clearBush(), 10);

    user.setServerTime(kNextMonday - 600);
    stage.run(3);
    // The Eggs timer adds no entry to the list, and the stop is heard once although the stage runs
    // for 3 seconds.
    EXPECT_THAT(heard, ElementsAre(5, 0, kStopped));
    EXPECT_EQ(clearBush(), 0);

    user.setServerTime(kNextMonday + 1);
    LeagueTimer::run(RatingType::Week);
    EXPECT_EQ(clearBush(), 10);
}

TEST_F(RatingWeek, IsNotStoppedByTheTimerOfAnEarlierOne) {
    LeagueTimer::run(RatingType::Week);
    // The end of the first timer has passed by now; if it still ticked, it would lock the new
    // week.
    user.setServerTime(kNextMonday + 1);
    LeagueTimer::run(RatingType::Week);
    stage.run(2);
    EXPECT_EQ(clearBush(), 10);
}
