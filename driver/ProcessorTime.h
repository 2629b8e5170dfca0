#pragma once

#include <algorithm>
#include <ctime>
#include <vector>

// What this thread alone has used. The pixels are drawn by others here.
inline double processorSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

template <class Work>
double millisecondsOf(Work work) {
    const double start = processorSeconds();
    work();
    return (processorSeconds() - start) * 1e3;
}

inline double median(std::vector<double> times) {
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}
