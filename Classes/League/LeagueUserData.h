#pragma once

#include "Classes/League/LeagueData.h"

#include <map>
#include <string>
#include <vector>

// One row of a league's table.
struct LeagueUserData {
    std::string change; // of the place
    int id = 0;         // the player's uid
    LeagueType league = LeagueType::None;
    int level = 0;
    std::string name;
    int rating = 0;
    int position = 0;       // in the group, from 1
    int loadedPosition = 0; // the same as it was downloaded
    std::string caption;    // only of a row that names a league

    LeagueUserData() = default;
    LeagueUserData(const NQ::NQAmfCpp& entry, int index);
    explicit LeagueUserData(LeagueType named);
};

// The best row first.
using LeagueRows = std::vector<LeagueUserData>;
using LeagueTables = std::map<LeagueType, LeagueRows>;

inline bool compareLeagueItemsByRating(const LeagueUserData& a, const LeagueUserData& b) {
    return a.rating > b.rating;
}
