/*
 * Feeds LeagueUtils with tables, league files and the player's own standing, and checks the weeks,
 * places, groups and merged rows it derives from them. download() plays the arrival of one
 * league's file, and stand() sets the player's overall place and points. merged() calls
 * updateLeaguesData(), which also writes the new place and change into the player's league data,
 * so these are read only after it.
 */
#include "Classes/League/LeagueUtils.h"

#include "NQ/Listening.h"
#include "NQ/NQSettings.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/HttpServer.h"
#include "tests/support/Player.h"
#include "tests/support/QueuedTasks.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

using testing::ElementsAre;
using testing::IsEmpty;
using enum LeagueType;

// Three leagues of three places. The player's uid is 7.
class Leagues : public testing::Test {
protected:
    Leagues() {
        setPlayer(10);
        const Record league{{"groupsMax", 5}, {"groupUsersMax", 3}};
        setTable(&DataHolder::ratingSettings, Record{{"ratingCountingStopBeforeEnd", 600},
                                                     {"leagueSettings", List{league, league, league}}});
    }

    // Each has ten times his uid in points.
    void download(LeagueType league, const std::vector<int>& uids) {
        List file;
        for (const int uid : uids) file.push_back(Record{{"id", uid}, {"rating", 10 * uid}});
        leagues.loadingAmfsResponce(file, {"", league, kWeek});
    }

    void stand(int place, int points) {
        user.getLeagueData(kWeek).update(Record{{"value", points}, {"lastUpdate", Record{{"place", place}}}});
    }

    // Each id is followed by a space and each league closed by a bar, so a league without rows
    // leaves a bare bar.
    std::string merged() {
        std::string text;
        for (const auto& [league, rows] : leagues.updateLeaguesData(kWeek)) {
            for (const LeagueUserData& row : rows) text += std::to_string(row.id) + " ";
            text += "|";
        }
        return text;
    }

    static constexpr RatingType kWeek = RatingType::Week;
    const TestFolders folders;
    UserController& user = *UserController::instance();
    LeagueUtils& leagues = *LeagueUtils::instance();
};

TEST_F(Leagues, AWeekBeginsJustAfterMidnightInTheServersZone) {
    constexpr int week = 604800;
    // The first number is a Monday midnight in UTC. In a zone 3600 seconds ahead midnight comes
    // that much earlier, hence the subtraction.
    constexpr int monday = 1388361600 - 3600 + 3 * week;
    user.setServerTimeZone(3600);
    user.setServerTime(monday);
    // At midnight itself the old week still counts; the new one begins a second later.
    EXPECT_EQ(LeagueUtils::getStartCurrentRatingWeek(kWeek), monday - week);
    user.setServerTime(monday + 1);
    EXPECT_EQ(LeagueUtils::getStartCurrentRatingWeek(kWeek), monday);
    EXPECT_EQ(LeagueUtils::getLockTimeRatingWeek(kWeek), monday + week - 600);
    // Without a server time the result is a fixed earliest week and not a time near 0.
    user.setServerTime(0);
    EXPECT_EQ(LeagueUtils::getStartCurrentRatingWeek(kWeek), monday - 2 * week);
}

TEST_F(Leagues, AnOverallPlaceLiesInOneLeagueOrInNone) {
    // With three places to a league, overall place 4 is the first of the second league and 9 the
    // last of the third. 0 means no place, and 10 lies behind the last league.
    const struct {
        int overall;
        LeagueType league;
        int place;
    } cases[] = {{0, None, 0}, {3, Gold, 3}, {4, Silver, 1}, {9, Bronze, 3}, {10, None, 0}};
    for (const auto& [overall, league, place] : cases) {
        stand(overall, 1);
        EXPECT_EQ(LeagueUtils::getCurrentLeague(kWeek), league) << overall;
        EXPECT_EQ(LeagueUtils::getUserPlaceInLeague(kWeek), place) << overall;
    }
}

TEST_F(Leagues, TheGroupFollowsFromTheUid) {
    const ErrorLog log;
    // The uid is 7 and there are five groups: 7 % 5 + 1 = 3.
    EXPECT_EQ(LeagueUtils::getCurrentGroup(Gold, kWeek), 3);
    // Now only the first league has settings. Silver gives 0 silently for want of any, while Gold
    // has settings with no groups, which is logged.
    setTable(&DataHolder::ratingSettings, Record{{"leagueSettings", List{Record{{"groupsMax", 0}}}}});
    EXPECT_EQ(LeagueUtils::getCurrentGroup(Silver, kWeek), 0);
    EXPECT_EQ(LeagueUtils::getCurrentGroup(Gold, kWeek), 0);
    EXPECT_THAT(log.messages(), ElementsAre("groupMax == 0"));
}

// The downloaded row has 70 points. With 300 he only equals uid 30 and stays behind; with 350 he
// passes him, from place 8 to 7. With 550 he enters Silver between 600 and 500, and uid 40 drops
// out of the full league. With 0 his row vanishes, and with 999 he heads Gold as a fourth row; in
// both cases the place stays 8 and the change is empty.
TEST_F(Leagues, TheOwnRowMovesWithThePointsEarnedSinceTheDownload) {
    const struct {
        int points;
        const char* tables;
        int place;
        const char* change;
    } cases[] = {
        {70, "90 80 70 |60 50 40 |30 7 2 |", 8, "0"},  {0, "90 80 70 |60 50 40 |30 2 |", 8, ""},
        {300, "90 80 70 |60 50 40 |30 7 2 |", 8, "0"}, {350, "90 80 70 |60 50 40 |7 30 2 |", 7, "1"},
        {550, "90 80 70 |60 7 50 |30 2 |", 5, "3"},    {999, "7 90 80 70 |60 50 40 |30 2 |", 8, ""},
    };
    for (const auto& [points, tables, place, change] : cases) {
        download(Gold, {90, 80, 70});
        download(Silver, {60, 50, 40});
        download(Bronze, {30, 7, 2});
        stand(8, points);
        EXPECT_EQ(merged(), tables);
        EXPECT_EQ(user.getLeagueData(kWeek).place, place) << points;
        EXPECT_EQ(user.getLeagueData(kWeek).change, change) << points;
    }

    // Silver is not downloaded again and keeps the rows from the last pass. The player is in none
    // of the files, and his 5 points put him behind three full places.
    download(Gold, {90});
    download(Bronze, {30, 20, 10});
    stand(9, 5);
    EXPECT_EQ(merged(), "90 |60 50 40 |30 20 10 |") << "he is pushed out of the last league";
}

TEST_F(Leagues, WhoHasEqualPointsStaysWhereTheServerPutHim) {
    List file;
    for (const int uid : {90, 7, 80}) file.push_back(Record{{"id", uid}, {"rating", 50}});
    leagues.loadingAmfsResponce(file, {"", Gold, kWeek});
    stand(2, 50);
    // Looking twice shows that merging leaves the downloaded rows as they were and does not count
    // a move again.
    for (int look = 0; look < 2; ++look) {
        EXPECT_EQ(merged(), "90 7 80 |");
        EXPECT_EQ(user.getLeagueData(kWeek).change, "0");
        int place = 0;
        for (const LeagueUserData& row : leagues.updateLeaguesData(kWeek).at(Gold))
            EXPECT_EQ(row.position, ++place);
    }
}

TEST_F(Leagues, AFailedDownloadCountsAsAnAnswerAndIsTriedAgainLater) {
    struct Board : LeagueProtocol {
        void leaguesDidUpdate(const LeagueTables&) override { ++updates; }
        int updates = 0;
        Listening<LeagueProtocol> listening{this};
    } board;
    LeagueVariablesData& week = leagues.getVariables(kWeek);
    // This is the state during a running download. Listeners are told only when all three leagues
    // have answered, so the first two files cause no update.
    week.needsReload = false;
    week.loading = true;
    download(Gold, {90});
    download(Bronze, {30});
    EXPECT_FALSE(week.needsReload);
    EXPECT_EQ(board.updates, 0);

    // An empty file stands for the failure. It completes the set and ends the loading, but asks
    // for another try; Silver is then merged as empty.
    leagues.loadingAmfsResponce({}, {"", Silver, kWeek});
    EXPECT_EQ(board.updates, 1);
    EXPECT_FALSE(week.loading);
    EXPECT_TRUE(week.needsReload);
    EXPECT_EQ(merged(), "90 ||30 |");
}

TEST_F(Leagues, APlaceInTheEggSeasonAlsoUnlocksThePrizesOfAllWorseOnes) {
    const auto prize = [](int league, int place, int id) {
        return Record{{"league", league}, {"place", place}, {"reward", Record{{"artikulsUnlock", List{id}}}}};
    };
    setTable(&DataHolder::ratingEggSettings,
             Record{{"rewards", List{prize(1, 3, 11), prize(2, 5, 12), prize(3, 10, 13)}}});
    // The place given with a prize is the worst that still earns it: 5 in Silver reaches prize 12
    // and 6 does not, while both reach the Bronze prize 13. The worst league comes first in the
    // result.
    EXPECT_THAT(LeagueUtils::getLockedArtikulsForPlace(5, Silver, RatingType::Eggs), ElementsAre(13, 12));
    EXPECT_THAT(LeagueUtils::getLockedArtikulsForPlace(6, Silver, RatingType::Eggs), ElementsAre(13));
    EXPECT_THAT(LeagueUtils::getLockedArtikulsForPlace(0, Gold, RatingType::Eggs), IsEmpty());
    EXPECT_THAT(LeagueUtils::getLockedArtikulsForPlace(1, None, RatingType::Eggs), IsEmpty());
}

TEST_F(Leagues, TheContentAddressIsNoFormat) {
    HttpServer content([](const HttpRequest&) { return HttpServer::reply("404 Not Found", ""); });
    // Read as a printf format, the percent signs in this address would be conversions; they have
    // to reach the server unchanged.
    NQ::NQSettings::instance()->setString(content.url("/a%20s%25d/"), "CONTENT_URL");
    user.setServerTime(1388966401);
    leagues.loadLeagueAmfs(kWeek);
    ASSERT_TRUE(completeQueuedTasks());
    // The second request is for league 2, and group 3 follows from uid 7. The week in the path
    // begins one second before the server time set above.
    EXPECT_THAT(content.requests().at(1).firstLine,
                testing::StartsWith("GET /a%20s%25d/shr/a/rating/1388966400/2_3.amf "));
}
