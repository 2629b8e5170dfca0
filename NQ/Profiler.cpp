/*
 * Turns getmtime() readings into elapsed seconds.
 */
#include "NQ/Profiler.h"

// Subtracting as integers first keeps the small difference exact before float rounds it.
static float secondsSince(std::int64_t start) { return static_cast<float>(getmtime() - start) / 1'000'000; }

Profiler* Profiler::instance() {
    static Profiler shared;
    return &shared;
}

float Profiler::stopTimer() const { return start_ ? secondsSince(start_) : -1; }

float Profiler::calculateDeltaTime(const timeval* from) {
    return from ? secondsSince(getmtime(from->tv_sec, from->tv_usec)) : -1;
}
