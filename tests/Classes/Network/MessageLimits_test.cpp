/*
 * Runs limitNumbers on decoded messages, which it changes in place: plausible numbers must leave
 * the record's dump identical, and excessive ones must be cut even deep inside nested lists and
 * records or when written as text.
 */
#include "Classes/Network/MessageLimits.h"

#include "NQ/AMF/NQAmfCpp.h"

#include <gtest/gtest.h>

#include <climits>

using Record = NQ::NQAmfCpp::Members;
using List = NQ::NQAmfCpp::Elements;

TEST(MessageLimits, LeaveAGreatFarmAsItIs) {
    // The negative x, tutorialStep and val must survive here, although a negative count under
    // resources becomes 0 in the next test.
    NQ::NQAmfCpp record = Record{{"uid", INT_MAX},
                                 {"serverTime", 2'100'000'000.0},
                                 {"money", Record{{"1", 900'000'000.0}}},
                                 {"resources", Record{{"101", 50'000}}},
                                 {"orders", Record{{"8", Record{{"money", 80'000}}}}},
                                 {"objects", List{Record{{"x", -2}, {"produced", Record{{"1", 141}}}}}},
                                 {"tutorialStep", -1},
                                 {"val", -10},
                                 {"name", "99999999999"}};
    const std::string before = record.dump();
    limitNumbers(record);
    EXPECT_EQ(record.dump(), before);
}

TEST(MessageLimits, ReachEveryDepthAndNumbersInTexts) {
    const Record order{{"money", "2000000000"}, {"expires", 1e300}, {"resources", Record{{"101", -5}}}};
    // The order under 70000 has to vanish, while its twin under 1 stays with limited contents.
    NQ::NQAmfCpp message = Record{{"ev", List{Record{{"orders", Record{{"1", order}, {"70000", order}}}}}}};
    limitNumbers(message);
    const NQ::NQAmfCpp& orders = message.at("ev")[0].at("orders");
    ASSERT_EQ(orders.size(), 1);
    EXPECT_EQ(orders.at("1").at("money").intValue(), 10'000'000);
    // Leaves room to add 30 days, 2,592,000 seconds, without passing INT_MAX.
    EXPECT_LT(orders.at("1").at("expires").intValue(), INT_MAX - 30 * 24 * 3600);
    EXPECT_EQ(orders.at("1").at("resources").at("101").intValue(), 0);
}
