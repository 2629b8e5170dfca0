#pragma once

#include "NQ/Time.h"

#include <atomic>

// A stopwatch, which several threads may read and start.
class Profiler {
public:
    // The one that the whole process shares.
    static Profiler* instance();

    void startTimer() { start_ = getmtime(); }
    // Seconds since the start; -1 before the first one. The stopwatch goes on.
    float stopTimer() const;
    // Seconds from the given time to now; -1 without one.
    static float calculateDeltaTime(const timeval* from);

private:
    // In microseconds.
    std::atomic<std::int64_t> start_ = 0;
};

// Since the game began, and since it last began to authorise or to build a map.
inline Profiler gameSessionTime;
inline Profiler loadingProfiler;
