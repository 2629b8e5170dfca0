/*
 * Checks the record of the device, whose fields come from Java methods that FakeJava answers here,
 * and the helpers for version numbers and plural forms. The first call of instance() fills the
 * record, so the FakeJava alive at that moment decides its fields, while the creation time is
 * asked for again later. ErrorLog gathers the complaints about questions that got no answer.
 */
#include "NQ/UniqData/NQUniqData.h"

#include "NQ/Text.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Ends with the dot, so that a method's name and signature can follow directly.
static const std::string identity = "ru/quorvo/games/mobile/unique/Unique.";

// The record is filled once a process: each of these tests runs in a process of its own.
TEST(NQUniqData, IsFilledFromTheJavaLayerOnFirstUse) {
    const std::string creationTime = "ru/quorvo/games/android/tillbrook/Tillbrook.getAppCreationTime()I";
    {
        const FakeJava java({
            {identity + "getClasspath()Ljava/lang/String;", "ru.quorvo.tillbrook"},
            {identity + "getAndroidVersion()Ljava/lang/String;", "4.4.2"},
            {identity + "getDeviceName()Ljava/lang/String;", "Ферма 3"},
            {identity + "getAndroidId()Ljava/lang/String;", "a1b2"},
            {identity + "getTotalRamSize()I", 1900},
            {kDeviceLanguage, "RU"},
            {creationTime, 1234},
        });
        const ErrorLog log;
        const NQUniqData* data = NQUniqData::instance();
        EXPECT_EQ(data->getAppCreationTime(), 1234);
        EXPECT_THAT(log.messages(), ElementsAre());
    }
    // The FakeJava of the block is gone, so these values come from the record itself.
    NQUniqData* data = NQUniqData::instance();
    EXPECT_EQ(data->gameVersion(), "1.0.45");
    EXPECT_EQ(data->bundleIdentifier(), "ru.quorvo.tillbrook");
    EXPECT_EQ(data->bundleDisplayName(), "ru.quorvo.tillbrook");
    // The reading of "4.4.2" stops at the second dot.
    EXPECT_FLOAT_EQ(data->systemVersionFloat(), 4.4f);
    EXPECT_EQ(data->deviceFullName(), "Ферма 3");
    EXPECT_EQ(data->androidId(), "a1b2");
    EXPECT_EQ(data->getTotalRamSizeInMb(), 1900);
    // Java said "RU"; the record keeps it in small letters.
    EXPECT_EQ(data->language(), "ru");
    EXPECT_EQ(data->uniqHash(), "");

    EXPECT_EQ(data->pushToken(), "");
    data->setPushToken("token");
    EXPECT_EQ(data->pushToken(), "token");

    const FakeJava updated({{creationTime, 5678}});
    EXPECT_EQ(data->getAppCreationTime(), 5678);
}

TEST(NQUniqData, IsMadeWithoutTheJavaLayerToo) {
    const ErrorLog log;
    const NQUniqData* data = NQUniqData::instance();
    EXPECT_EQ(data->language(), "en");
    EXPECT_EQ(data->androidId(), "");
    EXPECT_EQ(data->getTotalRamSizeInMb(), 0);
    EXPECT_EQ(data->getAppCreationTime(), 0);
    // Also fixes the order of the questions. The class path is asked for twice, and two names had
    // its value in the test above. The last complaint comes from getAppCreationTime(), which asks
    // when it is called.
    EXPECT_THAT(log.messages(), ElementsAre("Error during requesting method getClasspath from java!",
                                            "Error during requesting method getClasspath from java!",
                                            "Error during requesting method getAndroidVersion from java!",
                                            "Failed to get language from java!",
                                            "Error during requesting method getDeviceName from java!",
                                            "Error during requesting method getTotalRamSize from java!",
                                            "Error during requesting method getAndroidId from java!",
                                            "Error during requesting getAppCreationTime from java!"));
}

TEST(NQUniqData, ReadsTheNumberThatAVersionStartsWith) {
    EXPECT_FLOAT_EQ(versionToFloat("1.0.45"), 1.0f);
    // The start is read as a decimal number, so 2.10 equals 2.1 and counts as less than 2.9.
    EXPECT_FLOAT_EQ(versionToFloat("2.10.3"), 2.1f);
    EXPECT_FLOAT_EQ(versionToFloat("4.4"), 4.4f);
    // A text that starts with no number gives 0, not an error.
    EXPECT_FLOAT_EQ(versionToFloat("Lollipop"), 0);
    EXPECT_FLOAT_EQ(versionToFloat(""), 0);
}

TEST(Declension, KnowsTheThreeFormsOfRussian) {
    const FakeJava java = FakeJava::speaking("ru");
    const auto form = [](int count) { return declension(count, "one", "few", "many"); };
    // The last digit decides, except for 11 to 14 at the end: 21 takes the first form, but 111 the
    // third.
    for (const int count : {1, 21, 101}) EXPECT_EQ(form(count), "one") << count;
    for (const int count : {2, 3, 4, 22}) EXPECT_EQ(form(count), "few") << count;
    for (const int count : {0, 5, 11, 12, 14, 20, 111, 112}) EXPECT_EQ(form(count), "many") << count;
}

TEST(Declension, KnowsTwoFormsOfOtherLanguages) {
    EXPECT_EQ(declension(1, "one", "few", "many"), "one");
    // Here 21 is a plural like 5, and the third form stays unused.
    EXPECT_EQ(declension(21, "one", "few", "many"), "few");
    EXPECT_EQ(declension(5, "one", "few", "many"), "few");
}
