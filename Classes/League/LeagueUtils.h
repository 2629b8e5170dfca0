#pragma once

#include "Classes/League/LeagueData.h"
#include "NQ/NQSingleton.h"

#include <array>
#include <map>
#include <vector>

enum class LeagueType : int { Gold = 1, Silver = 2, Bronze = 3, Friends = 4 };

// One row of a league's table.
struct LeagueUserData {
    int id = 0; // the player's uid
    LeagueType league = LeagueType::Friends;
    int level = 0;
    std::string name;
    int rating = 0;
};

class LeagueVariablesData {
public:
    std::map<LeagueType, std::vector<LeagueUserData>>& getLeaguesMap() { return leagues_; }

private:
    std::map<LeagueType, std::vector<LeagueUserData>> leagues_;
};

// The tables of the leagues.
class LeagueUtils : public NQSingleton<LeagueUtils> {
public:
    LeagueVariablesData& getVariables(RatingType type) { return variables_[static_cast<int>(type)]; }

    // A row for a friend, with the name and level that his profile has.
    static LeagueUserData createLeagueUserData(int uid, int rating, LeagueType league);

private:
    std::array<LeagueVariablesData, 2> variables_;
};
