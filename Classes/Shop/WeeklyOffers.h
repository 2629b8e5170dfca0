#pragma once

#include "Classes/League/RatingWeek.h"

// Some things are for sale in one week of four only: the "week" of their entry, from 1. All others have none.
// The server goes by the same.
inline bool isWeekOf(int week, int time) {
    constexpr int weeks = 4;
    return week == 0 || week == ratingWeekStart(time) / kRatingWeek % weeks + 1;
}
