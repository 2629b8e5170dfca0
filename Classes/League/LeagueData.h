#pragma once

#include <string>

enum class RatingType : int { Week = 0, Eggs = 1 };

// The player's standing in one rating. Times are server times.
struct LeagueData {
    // The last change of his place.
    struct LastUpdate {
        int place = 0; // 0 for none
        bool seen = true;
        std::string change;
    };

    LastUpdate lastUpdate;
    int startTime = 0;
    int nextNotify = 0;
    int value = 0; // his points
};
