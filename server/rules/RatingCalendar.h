#pragma once

#include "server/Value.h"

// When the two ratings run. The calendar has no end.
namespace server {

enum class Rating { Week = 0, Eggs = 1 };

// A week of the league, or an egg season.
struct Round {
    int start = 0;
    int lock = 0; // from then on nothing counts
    int end = 0;  // the results are out

    bool countsAt(int time) const { return start <= time && time < lock; }
};

// The name of its table of game data.
const char* settingsNameOf(Rating rating);

// Where both the client and the server are at that time. A season is shown for a day after its end; then it
// is the turn of the next.
Round roundAt(Rating rating, const Value& settings, int time);
Round roundFrom(Rating rating, const Value& settings, int start);

}
