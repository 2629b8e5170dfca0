#pragma once

#include <algorithm>
#include <cstdint>

inline constexpr int kRatingWeek = 7 * 24 * 60 * 60;

// When the league's week began that runs at this time. Midnight itself still belongs to the old one. The
// server, at whose midnight it turns, reckons with this too.
inline int ratingWeekStart(int time, int serverTimeZone = 0) {
    constexpr std::int64_t monday = 1388361600; // 30 December 2013, 00:00 UTC
    const std::int64_t first = monday - serverTimeZone;
    const std::int64_t weeks = std::max<std::int64_t>(1, (time - first - 1) / kRatingWeek);
    return static_cast<int>(first + weeks * kRatingWeek);
}
