/*
 * Checks that an egg keeps its first count of 3, and that under the lock an added egg is dropped
 * while a refused one stays.
 */
#include "Classes/League/RatingEggHandler.h"

#include <gtest/gtest.h>

TEST(RatingEggs, AreTakenOnceAndNotWhileLocked) {
    RatingEggHandler& eggs = *RatingEggHandler::instance();
    eggs.addRaitingEgg(7, 1, 3);
    eggs.addRaitingEgg(7, 1, 5);
    eggs.lockUpdates();
    eggs.addRaitingEgg(7, 2, 4);
    EXPECT_EQ(eggs.takeEggs(7, 1), 0);
    eggs.unlockUpdates();
    EXPECT_EQ(eggs.takeEggs(7, 1), 3);
    EXPECT_EQ(eggs.takeEggs(7, 1), 0);
    EXPECT_EQ(eggs.takeEggs(7, 2), 0);
}
