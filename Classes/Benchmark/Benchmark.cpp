#include "Classes/Benchmark/Benchmark.h"

#include "NQ/UniqData/NQUniqData.h"

static constexpr int kLowMemoryInMb = 300;

Benchmark::Benchmark() : lowMemoryDevice_(NQUniqData::instance()->getTotalRamSizeInMb() < kLowMemoryInMb) {}
