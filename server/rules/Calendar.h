#pragma once

// A day ends at midnight, UTC.
namespace server {

inline constexpr int kMinute = 60;
inline constexpr int kHour = 60 * kMinute;
inline constexpr int kDay = 24 * kHour;
inline constexpr int kWeek = 7 * kDay;

// Counted from 1970.
constexpr int dayOf(int time) { return time / kDay; }

constexpr int midnightAfter(int time) { return (dayOf(time) + 1) * kDay; }

}
