#pragma once

#include "NQ/NQSingleton.h"

// Decides once in a process what the device can bear.
class Benchmark : public NQSingleton<Benchmark> {
public:
    Benchmark();

    // It gets lighter graphics.
    bool isLowMemoryDevice() const { return lowMemoryDevice_; }

private:
    bool lowMemoryDevice_;
};
