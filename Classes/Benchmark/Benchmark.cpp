/*
 * Compares the device's total memory with a limit once, in the constructor, and sends a metric if
 * it is lower: 299 MB counts as low, 300 doesn't.
 */
#include "Classes/Benchmark/Benchmark.h"

#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/UniqData/NQUniqData.h"

static constexpr int kLowMemoryInMb = 300;
static constexpr int kLowMemoryMetric = 365;

Benchmark::Benchmark() : lowMemoryDevice_(NQUniqData::instance()->getTotalRamSizeInMb() < kLowMemoryInMb) {
    if (lowMemoryDevice_) NQGSCpp::addMetric(kLowMemoryMetric, 1, 0, 1);
}
