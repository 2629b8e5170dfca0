#pragma once

#include "NQ/NQSingleton.h"

class Profiler;

// Decides once in a process what the device can bear.
class Benchmark : public NQSingleton<Benchmark> {
public:
    Benchmark();

    // It gets lighter graphics.
    bool isLowMemoryDevice() const { return lowMemoryDevice_; }
    // It runs since the first player record came. This platform measures nothing.
    void setLoadingTimeProfiler(Profiler&) {}

private:
    bool lowMemoryDevice_;
};
