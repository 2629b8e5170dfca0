/*
 * Reads the system clock and joins its seconds and microseconds into one 64-bit number, which
 * NQTime cuts down to whole seconds.
 */
#include "NQ/Time.h"

int NQTime() { return static_cast<int>(getmtime() / 1'000'000); }

void getTimeVal(timeval& now) { gettimeofday(&now, nullptr); }

std::int64_t getmtime() {
    timeval now;
    getTimeVal(now);
    return getmtime(now.tv_sec, now.tv_usec);
}

std::int64_t getmtime(std::int64_t seconds, std::int64_t microseconds) {
    // 2 seconds and 5 microseconds give 2000005.
    return seconds * 1'000'000 + microseconds;
}

std::tm* timeToDate(std::time_t time) { return std::localtime(&time); }
