/*
 * Checks that formatString writes what printf would, and that a pattern which does not fit its
 * values comes back unchanged with an error reported.
 */
#include "NQ/FormatString.h"

#include "tests/support/ErrorLog.h"

#include <gtest/gtest.h>

TEST(FormatString, WritesWhatPrintfWould) {
    EXPECT_EQ(formatString(""), "");
    EXPECT_EQ(formatString("100%% of %d", 7), "100% of 7");
    EXPECT_EQ(formatString("%02d|%-4s|%5.2f|%c", 5, "ab", 3.14159, 'x'), "05|ab  | 3.14|x");
    // The last value is a plain int although "%ld" names a long, so the length in the pattern need
    // not match the type.
    EXPECT_EQ(formatString("%x %u %lld %ld", -1, 4000000000u, 1LL << 40, 5),
              "ffffffff 4000000000 1099511627776 5");
    EXPECT_EQ(formatString("%2$s, %1$02d", 5, "May"), "May, 05");
    EXPECT_EQ(formatString("%s", std::string(10'000, 'x')), std::string(10'000, 'x'));
}

TEST(FormatString, GivesBackAPatternThatDoesNotFitItsValues) {
    const ErrorLog log;
    EXPECT_EQ(formatString("%s apples", 5), "%s apples");
    EXPECT_EQ(formatString("%d apples", "five"), "%d apples");
    EXPECT_EQ(formatString("%d of %d", 5), "%d of %d");
    EXPECT_EQ(formatString("%2$d", 5), "%2$d");
    EXPECT_EQ(formatString("%n", 5), "%n");
    EXPECT_EQ(formatString("50 %", 5), "50 %");
    // This width is one more than an int can hold. The next one does fit but is refused too, as is
    // the long precision after it.
    EXPECT_EQ(formatString("%2147483648d", 5), "%2147483648d");
    EXPECT_EQ(formatString("%2000000000d", 5), "%2000000000d");
    EXPECT_EQ(formatString("%.100000f", 0.5), "%.100000f");
    // One report for each of the nine patterns above.
    EXPECT_EQ(log.entries().size(), 9u);
}
