/*
 * Checks the text helpers: grouping digits, splitting, joining and replacing, above all with empty
 * input.
 */
#include "NQ/Text.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Text, GroupsTheDigitsOfLargeNumbers) {
    EXPECT_EQ(formatHugeNumber(0), "0");
    EXPECT_EQ(formatHugeNumber(999), "999");
    EXPECT_EQ(formatHugeNumber(1000), "1 000");
    EXPECT_EQ(formatHugeNumber(-1234567), "-1 234 567");
}

TEST(Text, SplitsAtEverySeparatorAndJoinsAgain) {
    std::vector<std::string> parts{"before"};
    // Parts are added after those already in the list, and the separator at the end yields an
    // empty last part.
    explode("a;b;", ";", &parts);
    EXPECT_THAT(parts, ElementsAre("before", "a", "b", ""));
    // Empty text still counts as one part, and an empty separator leaves the text whole.
    explode("", ";", &parts);
    explode("c;d", "", &parts);
    EXPECT_THAT(parts, ElementsAre("before", "a", "b", "", "", "c;d"));

    std::string joined = "old";
    // Unlike explode, this replaces what the target held.
    implode(joined, ", ", {"a", "", "b"});
    EXPECT_EQ(joined, "a, , b");
    implode(joined, ", ", {});
    EXPECT_EQ(joined, "");
}

TEST(Text, ReplacesWithoutSearchingWhatItPutIn) {
    std::string text = "abab";
    // The replacement contains the pattern, so searching it again would never end.
    EXPECT_TRUE(replaceAllOccurrences(text, "ab", "aab"));
    EXPECT_EQ(text, "aabaab");
    EXPECT_TRUE(replaceAllOccurrences(text, "aab", '-'));
    EXPECT_EQ(text, "--");
    EXPECT_TRUE(replaceAllOccurrences(text, "-", ""));
    EXPECT_EQ(text, "");
    text = "abc";
    // An empty pattern would match everywhere, so it is refused.
    EXPECT_FALSE(replaceAllOccurrences(text, "", "x"));
    EXPECT_FALSE(replaceAllOccurrences(text, "x", "y"));
    EXPECT_EQ(text, "abc");
    EXPECT_EQ(stringReplace("a—b—", "—", "-"), "a-b-");
}
