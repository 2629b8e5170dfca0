#pragma once

#include "Classes/League/LeagueUserData.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <array>
#include <string>
#include <vector>

class Task;

namespace engine {
class Node;
class Sprite;
}

class LeagueProtocol {
public:
    virtual void leagueDidUpdate(const LeagueType&, const LeagueRows&) {}
    // All three tables of a rating have come.
    virtual void leaguesDidUpdate(const LeagueTables&) {}
    virtual ~LeagueProtocol() = default;
};

class LeagueVariablesData {
public:
    LeagueTables& getLeaguesMap() { return leagues_; }
    int incLoadedAmfCount() { return ++loadedAmfCount_; }
    void resetLoadedAmfCount() { loadedAmfCount_ = 0; }

    bool needsReload = true;
    bool loading = false;
    bool countingStopped = false; // the week is past its lock time
    // How the last week or season ended.
    NQ::NQAmfCpp result;
    bool resultPending = false; // it waits to be shown

private:
    LeagueTables leagues_;
    int loadedAmfCount_ = 0;
};

struct LeagueLoaderParams {
    std::string url;
    LeagueType league = LeagueType::None;
    RatingType rating = RatingType::Week;
};

// The calendar, the tables and the rewards of both ratings. Without a rating's settings its numbers are 0.
class LeagueUtils : public NQSingleton<LeagueUtils>, public CallerProtocol {
public:
    LeagueVariablesData& getVariables(RatingType type) { return variables_[static_cast<int>(type)]; }
    // Undefined without the table.
    static NQ::NQAmfCpp getRatingSettings(RatingType type);

    // Server times. A week begins just after Monday's midnight; the egg rating's is its whole season.
    static int getStartCurrentRatingWeek(RatingType type);
    static int getStartNextRatingWeek(RatingType type);
    static int getLockTimeRatingWeek(RatingType type);
    // Seconds; negative once it is over.
    static int getEggLeagueRemainTime();

    static int getCurrentGroup(LeagueType league, RatingType type);
    static LeagueType getCurrentLeague(RatingType type);
    // 0 for a player without one.
    static int getUserPlaceInLeague(RatingType type);
    static int getGroupUsersMax(LeagueType league, RatingType type);
    // The places of all better leagues.
    static int getStartRatingPosition(LeagueType league, RatingType type);
    // The place that a newcomer to that league is taken to have come from.
    int getPlaceCount(LeagueType league, RatingType type);

    // Downloads the tables of the player's three groups, and tells the LeagueProtocol listeners.
    void loadLeagueAmfs(RatingType type);
    void loadingAmfsResponce(NQ::NQAmfCpp file, LeagueLoaderParams params);
    static void callLeagueObservers(LeagueType league, const LeagueRows& rows);
    static void callLeaguesObservers(const LeagueTables& tables);
    // Moves the player's row to where his present points put it.
    const LeagueTables& updateLeaguesData(RatingType type);
    // A row of the friends' table, with the name and level that the player's profile has.
    static LeagueUserData createLeagueUserData(int uid, int rating, LeagueType league);

    // The entry of the rewards that unlocks the item; undefined for none.
    static NQ::NQAmfCpp findLockedArtikulInRewards(int artikulId, RatingType type);
    static std::vector<int> getLockedArtikulsForPlace(int place, LeagueType league, RatingType type);
    // The setting that keeps the player's last result in the egg league.
    static std::string getLastEggLeagueRewardKey();

    // Empty for that of the friends.
    static std::string getLeagueLocalizeName(LeagueType league);
    // Golden, and without a parent: that only gets its atlas group. Null when there is no picture.
    static engine::Sprite* getEggResourceSprite(engine::Node* parent);

private:
    static std::string getLeaguesAmfUrl(LeagueType league, RatingType type);
    void loadLeaguesAmfs(LeagueType league, RatingType type);
    // On the background thread.
    void getDataFromServer(Task* task, LeagueLoaderParams params);
    // False when no row of the player's league or a better one has as many points as his.
    bool insertOwnRow(LeagueUserData own, RatingType type);
    // At its position in its league.
    void putOwnRow(LeagueUserData own, RatingType type);

    std::array<LeagueVariablesData, 2> variables_;
};
