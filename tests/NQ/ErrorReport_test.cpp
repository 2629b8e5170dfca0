/*
 * Checks that reportError records its caller as the path without extension, the line and the
 * function name without namespace or class.
 */
#include "tests/support/ErrorLog.h"

#include <gtest/gtest.h>

namespace sample {
struct Owner {
    static void failedCheck() { reportError("adding null object"); }
};
}

TEST(ErrorReport, NamesThePlaceWithoutExtensionAndTheBareFunction) {
    ErrorLog log;
    sample::Owner::failedCheck();
    ASSERT_EQ(log.entries().size(), 1u);
    // The 7 is the line of the call above, so adding a line before it changes this text.
    EXPECT_EQ(log.entries()[0].location, "tests/NQ/ErrorReport_test:7 failedCheck");
    EXPECT_EQ(log.entries()[0].message, "adding null object");
}
