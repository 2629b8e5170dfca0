/*
 * Checks the clock helpers and the profiler against fixed sums and the running clock, with room
 * for the time that passes meanwhile.
 */
#include "NQ/Profiler.h"

#include <gtest/gtest.h>

TEST(Time, CountsMicrosecondsSinceTheEpoch) {
    EXPECT_EQ(getmtime(3'000'000'000, 7), 3'000'000'000'000'007);
    EXPECT_NEAR(static_cast<double>(getmtime()) / 1'000'000, NQTime(), 2);
}

TEST(Profiler, MeasuresSecondsSinceItsStart) {
    Profiler profiler;
    EXPECT_EQ(profiler.stopTimer(), -1);
    profiler.startTimer();
    EXPECT_NEAR(profiler.stopTimer(), 0, 1);

    timeval before;
    getTimeVal(before);
    // Moves the start into the past instead of waiting.
    before.tv_sec -= 90;
    EXPECT_NEAR(Profiler::calculateDeltaTime(&before), 90, 1);
    EXPECT_EQ(Profiler::calculateDeltaTime(nullptr), -1);
}
