/*
 * Checks file access, property lists and UTF-8 decoding. The fixture holds the test folders, and
 * write() puts files into the package folder, from which the engine then reads them by relative
 * path. Property lists go from XML text to nested dictionaries, or to null as a whole when the
 * text is malformed.
 */
#include "engine/file/Dictionary.h"
#include "engine/file/Files.h"
#include "engine/text/Utf8.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct Files : testing::Test {
    // This body runs before the folders member is destroyed, so pooled objects go first.
    ~Files() override { drainAutoreleasePool(); }
    void write(const std::string& name, const std::string& content) const {
        TestFolders::write(folders.package + name, content);
    }
    const TestFolders folders;
};

}

TEST_F(Files, RelativePathsLieInThePackage) {
    // The explicit length keeps the zero byte, at which a plain literal would end.
    write("sub/data", std::string("a\0b", 3));
    EXPECT_TRUE(files::exists("sub/data"));
    EXPECT_TRUE(files::exists(folders.package + "sub/data"));
    EXPECT_THAT(files::read("sub/data").value(), testing::ElementsAre('a', 0, 'b'));
    EXPECT_TRUE(std::ranges::equal(files::MappedFile("sub/data").bytes(), files::read("sub/data").value()));
    // An empty name and a folder count as missing, just like an absent file.
    for (const char* const missing : {"", "sub", "other"}) {
        EXPECT_FALSE(files::exists(missing)) << missing;
        EXPECT_FALSE(files::read(missing)) << missing;
        EXPECT_TRUE(files::MappedFile(missing).bytes().empty()) << missing;
    }
    files::setReadFromPackage(false);
    EXPECT_FALSE(files::exists("sub/data"));
}

TEST_F(Files, PropertyListsBecomeNestedDictionaries) {
    write("atlas.plist", R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
    <key>frames</key>
    <dict>
        <key>a &amp; b.png</key>
        <dict>
            <key>frame</key><string>{{2,2},{30,40}}</string>
            <key>rotated</key><true/>
            <key>scale</key><real>0.5</real>
        </dict>
    </dict>
    <key>sizes</key><array><integer>12</integer><string></string></array>
</dict>
</plist>)");
    const Dictionary* const list = Dictionary::createFromFile("atlas.plist");
    ASSERT_NE(list, nullptr);
    const Dictionary* const frame = list->dictionary("frames")->dictionary("a & b.png");
    ASSERT_NE(frame, nullptr);
    EXPECT_EQ(frame->text("frame"), "{{2,2},{30,40}}");
    EXPECT_EQ(frame->integer("rotated"), 1);
    EXPECT_EQ(frame->number("scale"), 0.5f);
    ASSERT_EQ(list->array("sizes")->count(), 2);
    EXPECT_EQ(dynamic_cast<String*>(list->array("sizes")->at(0))->value, "12");
    // Asking for a dictionary where an array lies gives null.
    EXPECT_EQ(list->dictionary("sizes"), nullptr);
    EXPECT_EQ(list->integer("missing"), 0);
}

TEST_F(Files, BrokenPropertyListsAreNull) {
    // In order: nothing, no XML, cut off inside a dictionary, a root that is no dictionary, and a
    // closing tag too many.
    const char* const broken[] = {"", "text", "<plist><dict><key>a</key>",
                                  "<plist><string>a</string></plist>", "<plist></plist></dict>"};
    for (const char* const content : broken) {
        write("broken.plist", content);
        EXPECT_EQ(Dictionary::createFromFile("broken.plist"), nullptr) << content;
    }
    EXPECT_EQ(Dictionary::createFromFile("missing.plist"), nullptr);
}

TEST(Utf8, StepsThroughCharactersAndBrokenBytes) {
    const std::string text = "aя€😀\xFF\xD0";
    std::vector<unsigned> characters;
    // next() moves the position on and gives 0 at the end, which stops the loop. The six
    // characters take 1, 2, 3, 4, 1 and 1 bytes: 0xFF cannot start a character and 0xD0 lacks its
    // second byte, so both come out as they are.
    std::size_t position = 0;
    while (const unsigned character = utf8::next(text, position)) characters.push_back(character);
    EXPECT_THAT(characters, testing::ElementsAre('a', 0x44F, 0x20AC, 0x1F600, 0xFF, 0xD0));
    EXPECT_EQ(position, text.size());
    EXPECT_EQ(utf8::length(text), 6u);
}
