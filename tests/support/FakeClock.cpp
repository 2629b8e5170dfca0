/*
 * Defines the program's gettimeofday(), which gives the frozen microseconds while a FakeClock has
 * set them and the real time otherwise. The constructor asks this same function, so time stops at
 * the present moment.
 */
#include "tests/support/FakeClock.h"

#include <sys/time.h>

#include <cstdint>
#include <ctime>
#include <optional>

static std::optional<std::int64_t> fakeMicroseconds;

// Stands in for the system's own in every test program that has a FakeClock.
extern "C" int gettimeofday(timeval* now, void*) noexcept {
    timespec real;
    clock_gettime(CLOCK_REALTIME, &real);
    const std::int64_t microseconds =
        fakeMicroseconds.value_or(real.tv_sec * std::int64_t{1'000'000} + real.tv_nsec / 1000);
    now->tv_sec = microseconds / 1'000'000;
    now->tv_usec = microseconds % 1'000'000;
    return 0;
}

FakeClock::FakeClock() {
    timeval now;
    gettimeofday(&now, nullptr);
    fakeMicroseconds = now.tv_sec * std::int64_t{1'000'000} + now.tv_usec;
}

FakeClock::~FakeClock() { fakeMicroseconds.reset(); }

// Needs a living FakeClock. Parts of a microsecond are cut off: 0.5 adds 500000.
void FakeClock::advance(double seconds) {
    *fakeMicroseconds += static_cast<std::int64_t>(seconds * 1'000'000);
}
