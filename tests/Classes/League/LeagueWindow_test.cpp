/*
 * Opens the league window for the weekly rating while its tables are still awaited, then hands
 * them over and reads back which rows, hints and windows are visible. The fixture prepares
 * settings and the player before the window is shown, so each test starts with an open window
 * under a loading circle. Most steps then let stage time pass, because closing and waiting take
 * effect over frames and not at the call.
 */
#include "Classes/League/LeagueWindow.h"

#include "Classes/League/LeagueHintButton.h"
#include "Classes/League/LeagueItem.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HeadsUp.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;

// The player, whose uid is 7, is the second of the silver league. The tables are on their way.
class LeagueBoard : public HeadsUp {
protected:
    LeagueBoard() {
        // One group of three users per league puts places 1 to 3 in the first league and 4 to 6 in
        // the second, so the place 5 set below is the second of league 2.
        const Record league{{"groupsMax", 1}, {"groupUsersMax", 3}};
        const auto reward = [](int place, int percent) {
            return Record{{"league", 2},
                          {"place", place},
                          {"reward", Record{{"exp", Record{{"expPercent", percent}}}}}};
        };
        setTable(&DataHolder::ratingSettings, Record{{"leagueSettings", List{league, league, league}},
                                                     {"nextLeagueShowedUserCount", 2},
                                                     {"userPlaceForShowNextLeague", 2},
                                                     {"rewards", List{reward(1, 50), reward(2, 25)}}});
        user.getLeagueData(kWeek).update(Record{{"value", 70}, {"lastUpdate", Record{{"place", 5}}}});
        // Set before show(), so that the window opens as one whose answer is pending;
        // deliverTables() plays that answer.
        LeagueUtils::instance()->getVariables(kWeek).loading = true;
        LeagueWindow::show(kWeek);
        stage.run(0.6f);
    }

    static void deliverTables() {
        int league = 0;
        for (const std::vector<int>& uids : {std::vector{90, 80, 70}, {60, 7, 5}, {3}}) {
            ++league;
            List file;
            // The rating of uid 7 becomes 70, the same value that the player's own league data
            // holds.
            for (const int uid : uids)
                file.push_back(Record{{"id", uid}, {"league", league}, {"rating", 10 * uid}});
            LeagueUtils::instance()->loadingAmfsResponce(file, {"", static_cast<LeagueType>(league), kWeek});
        }
    }

    // 0 for a caption.
    static std::vector<int> shownUids() {
        std::vector<int> uids;
        for (const LeagueItem* const item : visible<LeagueItem>(LeagueWindow::existing()))
            uids.push_back(item->getLeagueUserData().id);
        return uids;
    }

    static constexpr RatingType kWeek = RatingType::Week;
};

// The player's place 2 is within userPlaceForShowNextLeague, so the last two of league 1, 80 and
// 70, stand above his own league. League 3 with uid 3 is not shown.
TEST_F(LeagueBoard, ShowsTheEndOfTheBetterLeagueToOneWhoIsCloseToIt) {
    EXPECT_TRUE(LoadingCircle::existing());
    deliverTables();
    EXPECT_FALSE(LoadingCircle::existing());
    EXPECT_THAT(shownUids(), ElementsAre(0, 80, 70, 0, 60, 7, 5));

    LeagueWindow::existing()->updateFriend(PersonalTypeFriend);
    EXPECT_THAT(shownUids(), Contains(60)) << "friends who were not asked for leave the board alone";
}

// The circle is still there 7 seconds after the tap and gone after 9, so the wait ends in between.
// What remains is a caption and the player's own row.
TEST_F(LeagueBoard, GivesUpWaitingForFriendsWhoNeverCome) {
    const FakeJava java{{{"com/kestronet/kssocial/KSSocialCpp.isLoggedIn(I)Z", true}}};
    deliverTables();
    stage.run(0.5f);
    stage.tap(LeagueWindow::existing(), 5); // after the info button, the cross and three leagues
    stage.run(7);
    EXPECT_TRUE(LoadingCircle::existing());
    stage.run(2);
    EXPECT_FALSE(LoadingCircle::existing());
    EXPECT_THAT(shownUids(), ElementsAre(0, 7));
}

TEST_F(LeagueBoard, ARowThatOutlivesItsWindowMakesNoNewOne) {
    deliverTables();
    LeagueWindow::existing()->clcClose(nullptr);
    stage.run(1);
    // Now the row of uid 7 is no longer the player's own, and its handler runs with the window
    // already closed.
    user.setUid(60);
    const LeagueUserData own = LeagueUtils::createLeagueUserData(7, 70, LeagueType::Friends);
    LeagueItem::createWithParams(own, {400, 45}, kWeek)->onGoToUserFarm(nullptr);
    EXPECT_FALSE(LeagueWindow::existing());
}

TEST_F(LeagueBoard, ACupTellsTheRewardOfItsPlaceUntilAnotherWindowOpens) {
    deliverTables();
    stage.run(0.5f);
    LeagueHintButton* const cup = visible<LeagueHintButton>(LeagueWindow::existing()).back();
    // The expected 10 is 25 percent of 40, the distance between the 10 and the 50 passed to
    // setPlayer(). The 50 percent of place 1 would give 20.
    for (const int level : {2, 3}) { // the last one has no end, and pays as the one before
        setPlayer(level, 10 + 40 * (level - 2));
        cup->pushButton();
        EXPECT_THAT(texts(&stage.root()),
                    IsSupersetOf({"league_place_reward", "10 <img=exp_star_order.png batch=Interface>"}));
    }
    LoadingCircle::show();
    EXPECT_THAT(texts(&stage.root()), Not(Contains("league_place_reward")));

    // With an empty reward a push opens no hint at all.
    cup->setReward({});
    cup->pushButton();
    EXPECT_THAT(texts(&stage.root()), Not(Contains("league_place_reward")));
}

TEST_F(LeagueBoard, ClosesWithItsCircleWhenTheWeekLocks) {
    user.setServerTime(1900000000);
    // 604800 seconds are a whole week, so the lock falls on the week's very start and any moment
    // of the week is already locked.
    setTable(&DataHolder::ratingSettings, Record{{"ratingCountingStopBeforeEnd", 604800}});
    LeagueTimer::run(kWeek);
    deliverTables();
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), &hud());
}
