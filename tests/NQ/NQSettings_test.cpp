/*
 * Checks that settings survive in a file: a setter changes the value in memory and writes the file
 * before it returns, and a newly made NQSettings reads that file. Getters convert between kinds
 * and give an empty value for an unknown key. The display size is handled apart from this, through
 * static calls.
 */
#include "NQ/NQSettings.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using NQ::NQSettings;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class NQSettingsTest : public testing::Test {
protected:
    // Has to be declared before path, which is built from it.
    TestFolders folders;
    const std::string path = folders.writable + "NQSettings.plist";
};

}

TEST_F(NQSettingsTest, StartsEmptyAndReadingAddsNothing) {
    const NQSettings& settings = *NQSettings::instance();
    EXPECT_EQ(settings.intForKey("k"), 0);
    EXPECT_FALSE(settings.boolForKey("k"));
    EXPECT_EQ(settings.stringForKey("k"), "");
    EXPECT_TRUE(settings.objectForKey("k").isUndef());
    EXPECT_THAT(settings.dataForKey("k"), IsEmpty());
    EXPECT_EQ(settings.dateForKey("k"), 0);
    // Comes last, to show that none of the reads above created the key, dataForKey included.
    EXPECT_FALSE(settings.isSet("k"));
}

TEST_F(NQSettingsTest, EveryChangeIsInTheFileAtOnce) {
    NQSettings settings;
    EXPECT_TRUE(settings.setInt(5, "k"));
    // Compares the file byte for byte, so a change of the stored format fails here.
    EXPECT_EQ(TestFolders::read(path), std::string("\x09\x01\x03k\x04\x05\x01", 7));
    // A second object reads the value while the first still lives, so saving does not wait for a
    // destructor.
    EXPECT_EQ(NQSettings().intForKey("k"), 5);

    EXPECT_TRUE(settings.removeObject("k"));
    EXPECT_EQ(TestFolders::read(path), "\x09\x01\x01");
    TestFolders::write(path, "");
    // The file was emptied behind the object's back. Removing a key that does not exist still
    // succeeds and writes the whole file again.
    EXPECT_TRUE(settings.removeObject("missing"));
    EXPECT_EQ(TestFolders::read(path), "\x09\x01\x01");
}

TEST_F(NQSettingsTest, EveryKindSurvivesARestart) {
    NQAmfCpp farm;
    farm["name"] = "Tillbrook";
    // Eight different bytes, so a lost half or a changed byte order would show.
    const long date = 0x1122334455667788;
    {
        NQSettings settings;
        settings.setDouble(1.5, "double");
        settings.setFloat(0.25f, "float");
        settings.setBool(true, "bool");
        settings.setString("text", "string");
        settings.setObject(farm, "farm");
        // The zero in the middle must not end the data early.
        settings.setData({1, 0, 2}, "data");
        settings.setDate(date, "date");
    }
    // The writing object is gone by now, so these values can only come from the file.
    const NQSettings settings;
    EXPECT_EQ(settings.doubleForKey("double"), 1.5);
    EXPECT_EQ(settings.floatForKey("float"), 0.25f);
    EXPECT_TRUE(settings.boolForKey("bool"));
    EXPECT_EQ(settings.stringForKey("string"), "text");
    EXPECT_EQ(settings.objectForKey("farm").at("name").toStr(), "Tillbrook");
    EXPECT_THAT(settings.dataForKey("data"), ElementsAre(1, 0, 2));
    // A date is stored as eight raw bytes, lowest first, and can be read as data too.
    EXPECT_THAT(settings.dataForKey("date"), ElementsAre(0x88, 0x77, 0x66, 0x55, 0x44, 0x33, 0x22, 0x11));
    EXPECT_EQ(settings.dateForKey("date"), date);
}

TEST_F(NQSettingsTest, ASettingReadAsAnotherKindIsConverted) {
    NQSettings settings;
    settings.setString("0", "s");
    EXPECT_FALSE(settings.boolForKey("s"));
    settings.setString("7", "s");
    // Text is converted by its number, not by whether it is empty: "0" is false, "7" is true.
    EXPECT_TRUE(settings.boolForKey("s"));
    // Except as data, which replaces it.
    EXPECT_THAT(settings.dataForKey("s"), IsEmpty());
    // This getter changes the store, so the text "7" cannot be read again afterwards.
    EXPECT_EQ(settings.objectForKey("s").type(), NQAmfCpp::ByteArrayType);
}

TEST_F(NQSettingsTest, TheDisplaySizeIsKeptInWholePixels) {
    // The fraction is cut off, not rounded: 799.9 becomes 799.
    NQSettings::setDisplayWidth(799.9f);
    NQSettings::setDisplayHeight(480);
    EXPECT_EQ(NQSettings::DisplayWidth(), 799);
    NQSettings::rotateDisplaySize();
    EXPECT_EQ(NQSettings::DisplayWidth(), 480);
    EXPECT_EQ(NQSettings::DisplayHeight(), 799);
}
