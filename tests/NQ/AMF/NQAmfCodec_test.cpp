/*
 * Checks the binary form of values byte by byte: what is written, what is read back, which errors
 * are reported and how files are loaded and saved. Decoding returns the number of bytes read, or
 * -1 with the reasons in the log. Strings, and separately dates, arrays and byte arrays, are
 * numbered as they are read, so later bytes may refer back to them; each reference becomes a copy.
 * Many tests therefore trace these numbers by hand, and the hostile inputs are about copies or
 * nesting growing far beyond the bytes given.
 */
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQBase64.h"

#include "tests/support/ErrorLog.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <memory>

using NQ::NQAmfCpp;
using testing::ElementsAre;
using namespace std::string_literals;

// Makes an empty date first and then gives it the content of a number, since a plain number would
// become a double.
static NQAmfCpp date(double milliseconds) {
    NQAmfCpp value(NQAmfCpp::DateType);
    value.val(NQAmfCpp(milliseconds).val());
    return value;
}

static int decode(NQAmfCpp& value, const std::string& bytes) {
    // Of its exact size, so that the sanitizers see a read past the end.
    const std::vector<char> exact(bytes.begin(), bytes.end());
    return value.decode(exact.data(), static_cast<int>(exact.size()));
}

TEST(NQAmfCodec, WritesAndReadsEveryKind) {
    // The array has the member "ab" and an element "ab". In the bytes the text is written once, as
    // the key, and both values refer to it.
    NQAmfCpp both(NQAmfCpp::Members{{"ab", "ab"}});
    both.add("ab");
    // Integers carry 7 bits per byte, with the high bit set while more follow, so 128 is 81 00; a
    // fourth byte carries all 8 bits. Lengths are doubled and 1 is added, so "ab" has the prefix
    // 5, while an even prefix is a reference: 0 means the first text. In arrays the count of
    // elements comes first, then keys and values up to an empty key, then the elements.
    const std::pair<NQAmfCpp, std::string> cases[] = {
        {{}, "\x00"s},
        {NQAmfCpp::NullType, "\x01"},
        {false, "\x02"},
        {true, "\x03"},
        {0, "\x04\x00"s},
        {127, "\x04\x7F"},
        {128, "\x04\x81\x00"s},
        {16383, "\x04\xFF\x7F"},
        {16384, "\x04\x81\x80\x00"s},
        {2097151, "\x04\xFF\xFF\x7F"},
        {2097152, "\x04\x80\xC0\x80\x00"s},
        {268435455, "\x04\xBF\xFF\xFF\xFF"},
        {-1, "\x04\xFF\xFF\xFF\xFF"},
        {-268435456, "\x04\xC0\x80\x80\x00"s},
        {1.0, "\x05\x3F\xF0\x00\x00\x00\x00\x00\x00"s},
        {"", "\x06\x01"},
        {date(1), "\x08\x01\x3F\xF0\x00\x00\x00\x00\x00\x00"s},
        {NQAmfCpp::ArrayType, "\x09\x01\x01"},
        {NQAmfCpp::Members{{"n", 5}, {"rc", "a"}}, "\x09\x01\x03n\x04\x05\x05rc\x06\x03"
                                                   "a\x01"},
        {NQAmfCpp::Elements{"ab", "ab", "", ""}, "\x09\x09\x01\x06\x05"
                                                 "ab\x06\x00\x06\x01\x06\x01"s},
        {both, "\x09\x03\x05"
               "ab\x06\x00\x01\x06\x00"s},
        {NQAmfCpp::Bytes{1, 2, 3}, "\x0C\x07\x01\x02\x03"},
    };
    for (const auto& [value, bytes] : cases) {
        SCOPED_TRACE(value.dump());
        EXPECT_EQ(value.serializeAmf(), bytes);
        // Starts with other content, which decoding has to replace completely.
        NQAmfCpp read("old content");
        EXPECT_EQ(decode(read, bytes), bytes.size());
        EXPECT_EQ(read.type(), value.type());
        EXPECT_EQ(read.dump(), value.dump());
        EXPECT_EQ(read.serializeAmf(), bytes);
    }
}

TEST(NQAmfCodec, WritesLargeIntegersAsDoubles) {
    // Integers have 29 bits including the sign, from -268435456 to 268435455. These two are the
    // first values beyond either end.
    EXPECT_EQ(NQAmfCpp(268435456).serializeAmf(), NQAmfCpp(268435456.0).serializeAmf());
    EXPECT_EQ(NQAmfCpp(-268435457).serializeAmf(), NQAmfCpp(-268435457.0).serializeAmf());
}

TEST(NQAmfCodec, LeavesOutWhatTheFormatCannotCarry) {
    ErrorLog log;
    // An empty key marks the end of the members, so a member of that name cannot be written; it is
    // dropped without a message.
    EXPECT_EQ(NQAmfCpp(NQAmfCpp::Members{{"", 1}, {"a", 2}}).serializeAmf(), "\x09\x01\x03"
                                                                             "a\x04\x02\x01");
    EXPECT_EQ(log.messages().size(), 0u);
    // A type the format does not know is written as a single zero byte, the same as an undefined
    // value, and is reported.
    EXPECT_EQ(NQAmfCpp(static_cast<NQAmfCpp::Type>(10)).serializeAmf(), "\0"s);
    EXPECT_THAT(log.messages(), ElementsAre("Unsupported value type: 10"));
    EXPECT_THAT(log.entries()[0].location, testing::MatchesRegex("NQ/AMF/NQAmfCpp:[0-9]+ encode"));
}

TEST(NQAmfCodec, ReportsWhereDecodingFailed) {
    // The innermost reason is logged first, followed by what was being read and where. Thus 06 05
    // "a" announces two letters but has one left, and the text fails at position 1, where its
    // prefix starts.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"", {"Can't decode type specifier at position 0"}},
        {"\x04\x80", {"Can't decode integer at position 1"}},
        {"\x05\x01", {"Can't decode double at position 1"}},
        {"\x06", {"Can't decode string prefix", "Can't decode string at position 1"}},
        {"\x06\x00"s, {"Missing string reference index", "Can't decode string at position 1"}},
        {"\x06\x05"
         "a",
         {"Invalid string length", "Can't decode string at position 1"}},
        {"\x07\x01", {"Unsupported value type 7 at position 0"}},
        {"\x08", {"Can't decode date prefix at position 1"}},
        {"\x08\x00"s, {"Missing date reference index at position 1"}},
        {"\x08\x01\x01", {"Can't decode date at position 2"}},
        {"\x09", {"Can't decode array prefix at position 1"}},
        {"\x09\x02", {"Missing array reference index at position 1"}},
        {"\x09\x03", {"Invalid dense array portion size at position 1"}},
        {"\x09\x03\x01",
         {"Can't decode type specifier at position 3", "Can't decode array value at position 3"}},
        {"\x09\x01\x02", {"Missing string reference index", "Can't decode array key at position 2"}},
        {"\x09\x01\x03"
         "a\x0A",
         {"Unsupported value type 10 at position 4", "Can't decode array value at position 4"}},
        {"\x0C", {"Can't decode byte array prefix at position 1"}},
        {"\x0C\x00"s, {"Missing byte array reference index at position 1"}},
        {"\x0C\x05\x01", {"Invalid byte array size at position 1"}},
        {"\xFF", {"Unsupported value type 255 at position 0"}},
    };
    for (const auto& [bytes, messages] : cases) {
        ErrorLog log;
        NQAmfCpp value;
        EXPECT_EQ(decode(value, bytes), -1);
        // The log is made anew for each case, so the messages must match completely and in order.
        EXPECT_EQ(log.messages(), messages);
        EXPECT_THAT(log.entries().back().location, testing::MatchesRegex("NQ/AMF/NQAmfCpp:[0-9]+ decode"));
    }
}

TEST(NQAmfCodec, CopiesWhatReferencesLeadTo) {
    // A list of a date, a byte array, and a reference to each of them.
    NQAmfCpp value;
    // The list itself is number 0, the date 1 and the byte array 2. The prefixes 2 and 4 are these
    // last two numbers doubled, hence references to them.
    EXPECT_GT(decode(value, "\x09\x09\x01\x08\x01\x3F\xF0\x00\x00\x00\x00\x00\x00\x0C\x03x\x08\x02\x0C\x04"s),
              0);
    EXPECT_EQ(value[2].dump(), "1");
    EXPECT_EQ(value[3].byteArray(), NQAmfCpp::Bytes{'x'});

    // An array whose member "b" refers to the array around it, which has just "a" and an empty "b" by then.
    EXPECT_GT(decode(value, "\x09\x01\x03"
                            "a\x04\x05\x03"
                            "b\x09\x00\x03"
                            "c\x03\x01"s),
              0);
    // The copy is taken when the reference is read: "a" is there, "b" has been entered without a
    // value, and "c" comes only later.
    EXPECT_EQ(value["b"].assocSize(), 2);
    EXPECT_EQ(value["b"]["a"].intValue(), 5);
    EXPECT_TRUE(value["b"]["b"].empty());
    EXPECT_TRUE(value.isSet("c"));
}

TEST(NQAmfCodec, ReadsWhatAnotherLibraryWrote) {
    int size = 0;
    const std::string text =
        "CQEJbmFtZQYV0KTQtdGA0LzQsAtsb2dpbggBQnUZq8JHsAAJc2VlbggCC3Nsb3RzCQUBCQELaFRpbWUF"
        "QdWbUyQAAAAJcmFpbgT/////AQkGC21peGVkCQcIAQEFP+AAAAAAAAAGAAMB";
    // The decoded buffer belongs to the caller and has to be released with free; its length comes
    // back through the last argument.
    const std::unique_ptr<char, decltype(&std::free)> bytes(
        NQBase64::decode(text.data(), static_cast<int>(text.size()), size), std::free);

    const NQAmfCpp slot(NQAmfCpp::Members{{"hTime", 1450003600.0}, {"rain", -1}});
    NQAmfCpp mixed(NQAmfCpp::Elements{0.5, "name", true});
    // Creates the member and sets it to null, which gives an array with both elements and a
    // member.
    mixed["slots"].null();
    const NQAmfCpp expected(NQAmfCpp::Members{{"name", "Ферма"},
                                              {"login", date(1450000000123)},
                                              {"seen", date(1450000000123)},
                                              {"slots", NQAmfCpp::Elements{slot, slot}},
                                              {"mixed", mixed}});
    NQAmfCpp value;
    EXPECT_EQ(value.decode(bytes.get(), size), size);
    EXPECT_EQ(value.serializeAmf(), expected.serializeAmf());
}

TEST(NQAmfCodec, PutsMembersInOrderWhateverOrderTheyComeIn) {
    // The member "b" refers to the array around it, of which a second "a" follows.
    NQAmfCpp value;
    // The keys are numbered c = 0, a = 1, b = 2, so the prefix 02 means "a" once more, with the
    // value 3. The copy in "b" was made before that and keeps 2.
    EXPECT_GT(decode(value, "\x09\x01\x03"
                            "c\x04\x01\x03"
                            "a\x04\x02\x03"
                            "b\x09\x00\x02\x04\x03\x01"s),
              0);
    const NQAmfCpp before(NQAmfCpp::Members{{"a", 2}, {"b", NQAmfCpp::ArrayType}, {"c", 1}});
    const NQAmfCpp expected(NQAmfCpp::Members{{"a", 3}, {"b", before}, {"c", 1}});
    // Members are written sorted by key, so equal content gives equal bytes whatever order it was
    // read in.
    EXPECT_EQ(value.serializeAmf(), expected.serializeAmf());
}

TEST(NQAmfCodec, KeepsTheLastOfARepeatedKeyAndWhatReferencesMeant) {
    // "a" is [[7]] at first and then a reference to its inner array; "b" refers to the outer one.
    NQAmfCpp value;
    // The whole array is number 0, the list [[7]] is 1 and its inner list is 2. The second "a"
    // refers to 2 and replaces the first; "b" then refers to 1, which must still be [[7]] although
    // the member that held it has been overwritten.
    EXPECT_GT(decode(value, "\x09\x01\x03"
                            "a\x09\x03\x01\x09\x03\x01\x04\x07\x00\x09\x04\x03"
                            "b\x09\x02\x01"s),
              0);
    EXPECT_EQ(value["a"].dump(), " [\n    7, \n]");
    EXPECT_EQ(value["b"][0].dump(), " [\n    7, \n]");
    EXPECT_EQ(value.assocSize(), 2);
}

// Builds the start of an array: the type, the count doubled plus 1, and the empty key that says
// there are no members. Four bytes are enough for the largest number of this encoding.
static std::string headerOfList(int count) {
    char bytes[4];
    return "\x09" + std::string(bytes, NQAmfCpp::encodeU29(count << 1 | 1, bytes)) + "\x01";
}

TEST(NQAmfCodec, RefusesBytesThatWouldFillTheMemory) {
    std::string doubling = headerOfList(100); // each element refers to the list and so doubles it
    for (int i = 0; i < 100; ++i) doubling += "\x09\x00"s;

    // About 120,000 bytes would grow to 10,000 copies of 100,000 letters, a thousand million in
    // all.
    std::string repeatedText = headerOfList(10001) + NQAmfCpp(std::string(100000, 'x')).serializeAmf();
    for (int i = 0; i < 10000; ++i) repeatedText += "\x06\x00"s;

    std::string deep;
    // A header for one element is three bytes long, so position 768 is where the list after the
    // first 256 starts.
    for (int i = 0; i < 100000; ++i) deep += headerOfList(1);

    // 200 lists inside each other, of which each announces as many elements as there are bytes left.
    std::string announced;
    // These headers are six bytes long, so position 7 is the count of the second list. It is
    // refused there, before room for millions of elements is set aside again and again.
    for (int i = 0; i < 200; ++i) announced += headerOfList(4000000);
    announced += std::string(4000000, '\0');

    // Each of the lists is nested 200 deep, the second below a reference to the first.
    std::string deepByReference = headerOfList(2);
    for (int i = 0; i < 200; ++i) deepByReference += headerOfList(1);
    deepByReference += "\x01";
    for (int i = 0; i < 200; ++i) deepByReference += headerOfList(1);
    // This refers to the first of the two nested lists. The bytes themselves nest only 201 deep,
    // but with the copy put in it would be 1 + 200 + 200, so the depth of what a reference leads
    // to has to count too.
    deepByReference += "\x09\x02";

    const std::pair<std::string, std::string> cases[] = {
        {doubling, "References copy too much"},
        {repeatedText, "References copy too much"},
        {deep, "Arrays nested too deeply at position 768"},
        {announced, "Invalid dense array portion size at position 7"},
        {deepByReference, "References nest arrays too deeply"},
    };
    for (const auto& [bytes, message] : cases) {
        ErrorLog log;
        NQAmfCpp value;
        EXPECT_EQ(decode(value, bytes), -1);
        // The arrays around the failing spot add messages of their own afterwards, so only the
        // first one names the cause.
        EXPECT_EQ(log.messages().front(), message);
    }
}

TEST(NQAmfCodec, ReadsAndWritesNumbersAndStringsInPlainBytes) {
    char bytes[8];
    int number = 7;
    EXPECT_EQ(NQAmfCpp::encodeInt(-2, bytes), 4);
    EXPECT_EQ(std::string(bytes, 4), "\xFF\xFF\xFF\xFE");
    EXPECT_EQ(NQAmfCpp::decodeInt(number, bytes, 4), 4);
    EXPECT_EQ(number, -2);
    EXPECT_EQ(NQAmfCpp::decodeInt(number, bytes, 3), -1);
    // A failed read sets the number to 0, so the earlier value cannot pass for a result.
    EXPECT_EQ(number, 0);

    double real = 7;
    EXPECT_EQ(NQAmfCpp::decodeDouble(real, bytes, 7), -1);
    EXPECT_EQ(real, 0);

    // Only the lower 29 bits are kept. Read back without a sign, they give 2 to the power of 29,
    // less 1.
    EXPECT_EQ(NQAmfCpp::encodeU29(-1, bytes), 4);
    EXPECT_EQ(NQAmfCpp::decodeU29(number, bytes, 4, false), 4);
    EXPECT_EQ(number, 0x1FFFFFFF);

    std::string text;
    // One byte for the prefix and three for the letters. With three bytes in all, the last letter
    // is missing and reading fails.
    EXPECT_EQ(NQAmfCpp::encodeStr("abc", bytes), 4);
    EXPECT_EQ(NQAmfCpp::decodeStr(text, bytes, 4), 4);
    EXPECT_EQ(text, "abc");
    EXPECT_EQ(NQAmfCpp::decodeStr(text, bytes, 3), -1);
}

class NQAmfFile : public testing::Test {
protected:
    // Members are initialised in the order they are declared, so the folders must come before the
    // folder's path, and that before the path of the file.
    const TestFolders folders_;
    const std::string folder_ = folders_.writable;
    const std::string path_ = folder_ + "value";
    const ErrorLog log_;
};

TEST_F(NQAmfFile, KeepsAValueOfManyChunks) {
    // An older file is in the way, and saving has to replace it entirely.
    TestFolders::write(path_, "old");
    const NQAmfCpp value(NQAmfCpp::Elements(5000, "text"));
    EXPECT_TRUE(value.save(path_));
    NQAmfCpp loaded;
    EXPECT_TRUE(loaded.load(path_));
    EXPECT_EQ(loaded.serializeAmf(), value.serializeAmf());
    // Nothing but the saved file is in the folder, so saving leaves no helper file behind.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder_), {}), 1);
}

TEST_F(NQAmfFile, IsLoadedOnlyWhenItHoldsOneValue) {
    NQAmfCpp value("old");
    // A file that does not exist gives false without a message, and the value keeps what it had.
    EXPECT_FALSE(value.load(path_));
    EXPECT_EQ(value.toStr(), "old");
    EXPECT_TRUE(log_.messages().empty());

    const std::string failure = "Error reading AMF3 byte-stream from file: ";
    // Each of these bytes is a complete value, so one is left over after the first and the file is
    // refused.
    TestFolders::write(path_, "\x03\x03");
    EXPECT_FALSE(value.load(path_));
    TestFolders::write(path_, "");
    EXPECT_FALSE(value.load(path_));
    // A folder in place of a file is reported as a read error, unlike a path where nothing exists.
    EXPECT_FALSE(value.load(folder_));
    EXPECT_THAT(log_.messages(), ElementsAre(failure + path_, "Can't decode type specifier at position 0",
                                             failure + path_, failure + folder_));
}

TEST_F(NQAmfFile, StaysAsItWasWhenItCannotBeReplaced) {
    EXPECT_FALSE(NQAmfCpp(1).save(folder_ + "missing/value"));
    EXPECT_TRUE(log_.messages().empty());

    // A folder takes the place of the file, so it cannot be replaced. The count at the end shows
    // that it is still there and that nothing was left beside it.
    std::filesystem::create_directory(path_);
    EXPECT_FALSE(NQAmfCpp(1).save(path_));
    EXPECT_THAT(log_.messages(), ElementsAre("Error writing AMF3 byte-stream to file: " + path_));
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder_), {}), 1);
}
