/*
 * Checks that instance() creates an object on demand and returns the same one until it is reset or
 * destroyed.
 */
#include "NQ/NQSingleton.h"

#include <gtest/gtest.h>

#include <memory>

namespace {
struct Counter : NQSingleton<Counter> {};
}

TEST(NQSingleton, LivesUntilItIsResetOrDestroyed) {
    const std::unique_ptr<Counter> first(NQSingleton<Counter>::instance());
    EXPECT_EQ(Counter::instance(), first.get());

    // Resetting forgets the object without deleting it, so first still owns it.
    first->resetInstance();
    std::unique_ptr<Counter> second(Counter::instance());
    EXPECT_NE(second, first);
    // It is no longer the instance, so it has nothing to reset.
    first->resetInstance();
    EXPECT_EQ(Counter::instance(), second.get());

    // Destroying the current instance must clear the stored pointer, or instance() would return a
    // dead object.
    second.reset();
    const std::unique_ptr<Counter> third(Counter::instance());
    // Tests for existence only, since the new object may get the old address.
    EXPECT_TRUE(third);
}

TEST(NQSingleton, AnObjectMadeDirectlyIsNotTheInstance) {
    Counter direct;
    const std::unique_ptr<Counter> instance(Counter::instance());
    EXPECT_NE(instance.get(), &direct);
}
