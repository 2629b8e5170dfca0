/*
 * Checks that limitLengths cuts absurd sizes and counts down to workable bounds in the table it is
 * given, and leaves sensible sizes and large prices alone.
 */
#include "Classes/GameData/TableLimits.h"

#include "NQ/AMF/NQAmfCpp.h"

#include <gtest/gtest.h>

using Record = NQ::NQAmfCpp::Members;
using List = NQ::NQAmfCpp::Elements;

TEST(TableLimits, BringDownWhatWouldNeverBeDone) {
    // The count is text and too large for a 32-bit int, so the limit has to hold for numbers kept
    // as strings as well.
    NQ::NQAmfCpp table = Record{{"1", Record{{"size", Record{{"width", 268'435'455}, {"height", 2}}},
                                             {"bonus", List{Record{{"count", "99999999999"}}}},
                                             {"price", 268'435'455}}}};
    limitLengths(table);
    const NQ::NQAmfCpp& entry = table.at("1");
    EXPECT_LT(entry.at("size").at("width").intValue(), 1000);
    EXPECT_EQ(entry.at("size").at("height").intValue(), 2);
    EXPECT_LE(entry.at("bonus")[0].at("count").intValue(), 1'000'000);
    EXPECT_EQ(entry.at("price").intValue(), 268'435'455);
}
