/*
 * Exercises a value that can be undefined, null, a number, text, a date, bytes or an array with
 * indexed elements as well as named members. The tests build such values, change them by index, by
 * name or by merging, and read them back through the converting getters, size and dump. Much of
 * the care goes to reads that have side effects, since an index can add a member or change the
 * type even of a const value, whereas at and isSet leave it alone.
 */
#include "NQ/AMF/NQAmfCpp.h"

#include "tests/support/ErrorLog.h"

#include <gmock/gmock.h>

#include <limits>

using NQ::NQAmfCpp;
using testing::ElementsAre;

TEST(NQAmfCpp, ReadsMissingMembersAsUndefined) {
    const NQAmfCpp value(NQAmfCpp::Members{{"a", 1}, {"", 2}});
    EXPECT_TRUE(value[std::string("b")].isUndef());
    EXPECT_TRUE(value.at("b").at("c")[std::string("d")].isUndef());
    EXPECT_FALSE(value.isSet("b"));
    EXPECT_EQ(value.size(), 2);

    // at finds nothing under the empty name although such a member exists; the std::string index
    // below does find it and gives 2.
    EXPECT_TRUE(value.at("").isUndef());
    EXPECT_EQ(value[std::string()].intValue(), 2);

    // A literal picks an overload that creates the member even in a const value, so the size goes
    // from 2 to 3. The std::string index above left it at 2.
    EXPECT_TRUE(value["b"].isUndef());
    EXPECT_TRUE(value.isSet("b"));
    EXPECT_EQ(value.size(), 3);
}

TEST(NQAmfCpp, ResetsWhatWasWrittenIntoAMissingElement) {
    NQAmfCpp value(NQAmfCpp::Elements{1, 2});
    // Index 3 is past the two elements. The assignment compiles and runs, but it neither grows the
    // array nor survives until the next read.
    value[3] = "lost";
    EXPECT_EQ(value[3].toStr(), "");
    EXPECT_EQ(value[-1].type(), NQAmfCpp::UndefinedType);
    EXPECT_EQ(value.size(), 2);
    value[1] = "kept";
    EXPECT_EQ(value[1].toStr(), "kept");
}

TEST(NQAmfCpp, BecomesAnArrayWhenAMemberIsAskedForButNotByAt) {
    const NQAmfCpp value("text");
    EXPECT_TRUE(value.at("a").isUndef());
    EXPECT_FALSE(value.isSet("a"));
    EXPECT_EQ(value.size(), 0);
    EXPECT_EQ(value.toStr(), "text");
    // An integer index turns the text into an empty array, const or not, so the checks that the
    // text survives at, isSet and size have to come before it.
    EXPECT_TRUE(value[0].isUndef());
    EXPECT_TRUE(value.isArray());
    EXPECT_TRUE(value.empty());
}

TEST(NQAmfCpp, TakesItsOwnMembersInEveryWay) {
    NQAmfCpp value;
    // A long text lives on the heap, outside the string object, which makes a read after its
    // release more likely to show up below.
    value["list"][std::string("a")] = "a text that is too long to be kept in place";
    const std::string text = value["list"]["a"].toStr();

    // The source lies inside the target, so the old members must not be destroyed before the new
    // ones have been taken from them.
    value = value["list"];
    EXPECT_EQ(value["a"].toStr(), text);
    value["self"] = value;
    EXPECT_EQ(value["self"]["a"].toStr(), text);
    // The arguments refer to elements of the array that is growing. Two adds, one at the front and
    // the resize give five copies of "self". Merging value[4] brings no elements, as it has only
    // the member "a", and merging the value with itself appends its five once, hence 10.
    value.add(value["self"]);
    value.add(value[0]);
    value.addAtFront(value[1]);
    value.resize(5, value[0]);
    EXPECT_EQ(value[4]["a"].toStr(), text);
    value.merge(value[4]);
    value.merge(value);
    EXPECT_EQ(value.size(), 10);
    // The pointer leads into the text that this assignment replaces, so the characters must be
    // copied before the old content goes.
    value = value[9]["a"].getConstCharWithoutConversion();
    EXPECT_EQ(value.toStr(), text);
    value.val(value.val());
    EXPECT_EQ(value.toStr(), text);
}

TEST(NQAmfCpp, CopiesDeeply) {
    NQAmfCpp value;
    value["inner"]["bytes"].byteArray() = {1, 2};
    const NQAmfCpp copy = value;
    // If the copy shared storage two levels down, its size would now be 0 instead of 2.
    value["inner"]["bytes"].byteArray().clear();
    EXPECT_EQ(copy.at("inner").at("bytes").byteArray().size(), 2u);
}

TEST(NQAmfCpp, CountsElementsBeforeMembers) {
    NQAmfCpp value(NQAmfCpp::Members{{"b", 1}, {"a", 2}, {"ab", 3}, {"\xC3", 4}});
    EXPECT_EQ(value.size(), 4);
    value.add(5);
    // size counts the members only while there are no elements; the first element makes it 1, and
    // assocSize still tells the 4 members.
    EXPECT_EQ(value.size(), 1);
    EXPECT_EQ(value.assocSize(), 4);

    std::vector<std::string> keys;
    for (const auto& [key, member] : value) keys.push_back(key);
    // Iteration visits the members without the element 5. Keys compare as unsigned bytes: with
    // signed ones "\xC3" would come first.
    EXPECT_THAT(keys, ElementsAre("a", "ab", "b", "\xC3"));
}

TEST(NQAmfCpp, KeepsMembersInPlaceWhileOthersComeAndGo) {
    NQAmfCpp value;
    // This reference is used through three rounds in which 999 other members are added and
    // removed, so the storage must not move a member that stays.
    NQAmfCpp& member = value["500"];
    for (int round = 0; round < 3; ++round) {
        for (int i = 999; i >= 0; --i) value[std::to_string(i)] = i;
        member = "kept";
        EXPECT_EQ(value.at("500").toStr(), "kept");
        EXPECT_EQ(value.at("77").intValue(), 77);
        for (int i = 0; i < 1000; ++i) {
            if (i != 500) value.unset(std::to_string(i));
        }
        EXPECT_EQ(value.size(), 1);
    }
}

// Suits values that have elements; without any, size would count the members instead.
static std::vector<int> elementsOf(const NQAmfCpp& value) {
    std::vector<int> numbers;
    for (int i = 0; i < value.size(); ++i) numbers.push_back(value[i].intValue());
    return numbers;
}

TEST(NQAmfCpp, AddsRemovesAndSortsElements) {
    NQAmfCpp value;
    value.add(3);
    value.add(1);
    value.addAtFront(2);
    value.resize(5, 7);
    EXPECT_THAT(elementsOf(value), ElementsAre(2, 3, 1, 7, 7));

    // From 2, 3, 1, 7, 7 the first call leaves 2, 1, 7, 7. The end of a range is exclusive, so 2
    // to 4 takes both sevens. An index past the array, a range ending past it, an empty range and
    // a negative size change nothing.
    value.unset(1);
    value.unset(std::numeric_limits<int>::max());
    value.unset(2, 4);
    value.unset(1, 3);
    value.unset(1, 1);
    value.resize(-1, 0);
    EXPECT_THAT(elementsOf(value), ElementsAre(2, 1));

    // comporator answers false until sort has been given an order, then applies that order. A copy
    // of the value does not take it along.
    EXPECT_FALSE(value.comporator(1, 2));
    value.sort(
        [](const NQAmfCpp& left, const NQAmfCpp& right) { return left.intValue() < right.intValue(); });
    EXPECT_THAT(elementsOf(value), ElementsAre(1, 2));
    EXPECT_TRUE(value.comporator(1, 2));
    EXPECT_FALSE(NQAmfCpp(value).comporator(1, 2));
}

TEST(NQAmfCpp, MergesWhatIsMissing) {
    NQAmfCpp value(NQAmfCpp::Members{{"a", 1}});
    const NQAmfCpp other(NQAmfCpp::Members{{"a", 2}, {"b", 3}});
    value.merge(other);
    // Text has nothing to merge and leaves the array as it was, while a null target below becomes
    // an array and takes the members.
    value.merge("no array");
    EXPECT_EQ(value["a"].intValue(), 1);
    EXPECT_EQ(value["b"].intValue(), 3);

    NQAmfCpp null(NQAmfCpp::NullType);
    null.merge(other);
    EXPECT_EQ(null["a"].intValue(), 2);
}

TEST(NQAmfCpp, ConvertsEveryKind) {
    const double nan = std::numeric_limits<double>::quiet_NaN();
    const std::int64_t lowest = std::numeric_limits<std::int64_t>::min();
    const std::int64_t highest = std::numeric_limits<std::int64_t>::max();
    NQAmfCpp date(NQAmfCpp::DateType);
    // A date gets its content from the val of a number; the getters still give 0 or empty text for
    // it, and only dump shows it.
    date.val(NQAmfCpp(2.9).val());
    // An integer too wide for intValue keeps its low 32 bits, so 4294967297, which is 2^32 + 1,
    // gives 1. A double is clamped instead, 1e300 to 2147483647. The text of a number follows its
    // 32-bit value, which is why -2.7 reads "-2". true is 1 as an integer but 0 as a double.
    const struct {
        NQAmfCpp value;
        int asInt;
        std::int64_t asLong;
        double asDouble;
        std::string asText;
    } cases[] = {
        {4294967297, 1, 4294967297, 4294967297, "1"},
        {-5, -5, -5, -5, "-5"},
        {-2.7, -2, -2, -2.7, "-2"},
        {1e300, 2147483647, highest, 1e300, "2147483647"},
        {-1e300, -2147483647 - 1, lowest, -1e300, "-2147483648"},
        {" 12abc", 12, 12, 12, " 12abc"},
        {"2.5x", 2, 2, 2.5, "2.5x"},
        {true, 1, 1, 0, ""},
        {false, 0, 0, 0, ""},
        {NQAmfCpp::NullType, 0, 0, 0, ""},
        {NQAmfCpp::ArrayType, 0, 0, 0, ""},
        {date, 0, 0, 0, ""},
    };
    for (const auto& [value, asInt, asLong, asDouble, asText] : cases) {
        SCOPED_TRACE(value.dump());
        EXPECT_EQ(value.intValue(), asInt);
        EXPECT_EQ(value.longValue(), asLong);
        EXPECT_EQ(value.doubleValue(), asDouble);
        EXPECT_EQ(value.toStr(), asText);
    }
    // NaN is unequal to itself, so it could not pass the asDouble comparison of the table.
    EXPECT_EQ(NQAmfCpp(nan).intValue(), 0);
}

TEST(NQAmfCpp, ReportsTextsThatAreNoNumber) {
    ErrorLog log;
    EXPECT_EQ(NQAmfCpp("abc").intValue(), 0);
    EXPECT_EQ(NQAmfCpp("99999999999").intValue(), 0);
    EXPECT_EQ(NQAmfCpp("99999999999").longValue(), 99999999999);
    EXPECT_EQ(NQAmfCpp("").longValue(), 0);
    // Three of the four reads report: 99999999999 is too large for intValue but fits longValue.
    EXPECT_THAT(log.messages(), ElementsAre("Exception: stoi", "Exception: stoi", "Exception: stol"));
    EXPECT_THAT(log.entries()[0].location, testing::MatchesRegex("NQ/AMF/NQAmfCpp:[0-9]+ intValue"));
    EXPECT_THAT(log.entries()[2].location, testing::EndsWith(" longValue"));
}

TEST(NQAmfCpp, AddsToIntegersOnly) {
    NQAmfCpp value(2.5);
    // A double counts as 0 here, so 2.5 + 5 gives 5, and the value is an integer from then on.
    value += 5;
    EXPECT_EQ(value.dump(), "5");
    value -= 7;
    EXPECT_EQ(value.dump(), "-2");
    // Even -2 counts as empty, and clear turns it into 0, not into undefined.
    EXPECT_TRUE(value.empty());
    value.clear();
    EXPECT_EQ(value.dump(), "0");
}

TEST(NQAmfCpp, DumpsReadableText) {
    NQAmfCpp date(NQAmfCpp::DateType);
    date.val(NQAmfCpp(2.9).val());
    NQAmfCpp nested(NQAmfCpp::Members{{"in", NQAmfCpp(NQAmfCpp::Members{{"x", NQAmfCpp::NullType}})}});
    nested.add(true);
    // Quotes inside a text are not escaped, doubles get four decimals and bytes dump as nothing.
    // One element is enough for square brackets, with the members written before the elements.
    const std::pair<NQAmfCpp, std::string> cases[] = {
        {{}, "undefined"},
        {static_cast<NQAmfCpp::Type>(10), "undefined"},
        {4294967297, "4294967297"},
        {2.0, "2.0000"},
        {"a\"b", "\"a\"b\""},
        {NQAmfCpp::Bytes{1, 2}, ""},
        {date, "2"},
        {NQAmfCpp::Members{{"a", 1}, {"b", "x"}}, " {\n        \"a\":1, \n    \"b\":\"x\", \n\n}"},
        {NQAmfCpp::Elements{1, 2}, " [\n    1, 2, \n]"},
        {nested, " [\n        \"in\": {\n                \"x\":null, \n\n    }, \ntrue, \n]"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(value.dump(), text);
}
