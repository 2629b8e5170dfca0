#pragma once

#include "NQ/NQSingleton.h"

class Profiler;

// Decides once in a process what the device can bear.
class Benchmark : public NQSingleton<Benchmark> {
public:
    Benchmark();

    // It gets lighter graphics.
    bool isLowMemoryDevice() const { return lowMemoryDevice_; }
    // The time of the first load decides nothing on this platform.
    void setLoadingTimeProfiler(Profiler&) {}

private:
    bool lowMemoryDevice_;
};
