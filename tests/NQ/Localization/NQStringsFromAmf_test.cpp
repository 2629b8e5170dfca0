/*
 * Checks how texts are looked up by id in an AMF table. The table is either handed to init or
 * loaded from a file at the first getString, where the writable folder goes before the package.
 * The outcome of that load stays until clearBuffer or init. phrase reads from the shared instance
 * and fills in values when it gets them.
 */
#include "NQ/Localization/NQStringsFromAmf.h"

#include "NQ/Localization/Phrase.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using NQ::NQAmfCpp;
using testing::ElementsAre;
using testing::IsEmpty;

// Builds the nesting that the lookup expects: the id leads to an entry whose "phrase" member holds
// the text.
static NQAmfCpp table(const std::string& id, const NQAmfCpp& phrase) {
    NQAmfCpp phrases;
    phrases[id]["phrase"] = phrase;
    return phrases;
}

namespace {

// Without a Java layer the device's language is "en".
class NQStringsFromAmfTest : public testing::Test {
protected:
    const std::string name = "AMF_en_phrases.amf";
    const std::string downloaded = table("btn_ok", "Downloaded").serializeAmf();
    const std::string packaged = table("btn_ok", "Packaged").serializeAmf();
    TestFolders folders;
    NQStringsFromAmf strings;
};

}

TEST_F(NQStringsFromAmfTest, AMissingTextIsItsId) {
    auto* const phrases = new NQAmfCpp(table("btn_ok", "OK"));
    (*phrases)["number"]["phrase"] = 5;
    (*phrases)["no phrase"]["text"] = "x";
    strings.init(phrases);

    const ErrorLog errors;
    EXPECT_STREQ(strings.getString("btn_ok"), "OK");
    // A phrase that is a number is not converted and reads as empty text.
    EXPECT_STREQ(strings.getString("number"), "");
    const std::string id = "no phrase";
    // This compares pointers: the id's own characters come back, so the result lives no longer
    // than the id, which is why it has a name here. An entry without a phrase is not reported,
    // unlike the unknown id below.
    EXPECT_EQ(strings.getString(id), id.c_str());
    EXPECT_THAT(errors.messages(), IsEmpty());
    EXPECT_STREQ(strings.getString("btn_cancel"), "btn_cancel");
    EXPECT_THAT(errors.messages(), ElementsAre("String with id btn_cancel not found"));
}

TEST_F(NQStringsFromAmfTest, TheDownloadedTableGoesBeforeThePackagedOneUnlessItIsDamaged) {
    struct Case {
        std::string downloaded;
        std::string packaged;
        const char* shown;
    };
    // A table cut short by one byte counts as damaged, and so does an empty file, so the packaged
    // one is used. With both empty the id itself is shown.
    const Case cases[] = {
        {downloaded, packaged, "Downloaded"},
        {downloaded.substr(0, downloaded.size() - 1), packaged, "Packaged"},
        {"", packaged, "Packaged"},
        {"", "", "btn_ok"},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.shown);
        TestFolders::write(folders.writable + name, example.downloaded);
        TestFolders::write(folders.package + name, example.packaged);
        // Forgets the table of the previous case, so that the next getString reads the files
        // again.
        strings.clearBuffer();
        EXPECT_STREQ(strings.getString("btn_ok"), example.shown);
    }
    // The table is loaded once, however it went.
    TestFolders::write(folders.writable + name, downloaded);
    // The last case found no usable table, and the good file written since is not looked at; only
    // init brings a new one.
    EXPECT_STREQ(strings.getString("btn_ok"), "btn_ok");
    strings.init(new NQAmfCpp(table("btn_ok", "New")));
    EXPECT_STREQ(strings.getString("btn_ok"), "New");
}

TEST_F(NQStringsFromAmfTest, ALanguageThatTheGameDoesNotSpeakReadsAsEnglish) {
    // Only the English file exists, so finding its text shows that "pl" falls back to "en".
    const FakeJava java = FakeJava::speaking("pl");
    TestFolders::write(folders.package + name, packaged);
    EXPECT_STREQ(strings.getString("btn_ok"), "Packaged");
}

TEST(Phrase, IsAPatternOnlyWhenValuesAreGiven) {
    NQStringsFromAmf::instance()->init(new NQAmfCpp(table("sale", "%d%% off %s")));
    EXPECT_EQ(phrase("sale", 20, std::string("eggs")), "20% off eggs");
    // Without values the pattern is not interpreted, so even "%%" stays doubled.
    EXPECT_EQ(phrase("sale"), "%d%% off %s");
}
