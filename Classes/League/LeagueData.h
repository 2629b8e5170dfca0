#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <string>

enum class RatingType : int { Week = 0, Eggs = 1 };
enum class LeagueType : int { None = 0, Gold = 1, Silver = 2, Bronze = 3, Friends = 4 };

// The last change of the player's place. Places count through all leagues; 0 is none.
struct LeagueLastUpdate {
    int place = 0; // moves ahead of the server's with the points that he has earned since
    int serverPlace = 0;
    bool seen = true;
    std::string change;

    LeagueLastUpdate() = default;
    explicit LeagueLastUpdate(const NQ::NQAmfCpp& record);
};

// The player's standing in one rating. Times are server times.
struct LeagueData : LeagueLastUpdate {
    int startTime = 0;
    int nextNotify = 0;
    int value = 0; // his points

    LeagueData() = default;
    explicit LeagueData(const NQ::NQAmfCpp& record) { update(record); }
    // Keeps the last change of place when the record tells of none.
    void update(const NQ::NQAmfCpp& record);
    void addValue(int points);
    void clear() { *this = {}; }
};
