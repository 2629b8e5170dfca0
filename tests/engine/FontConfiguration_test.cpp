/*
 * Writes a font description in the text format to a temporary file, loads it through
 * FontConfiguration::get and checks the parsed fields; other content and a missing file must give
 * null. Loaded fonts are cached, so a second get with the same path returns the same object.
 */
#include "engine/text/FontConfiguration.h"

#include "tests/support/ImageFiles.h"

#include <gmock/gmock.h>

using namespace engine;
using ::testing::ElementsAre;

TEST(FontConfiguration, ReadsTheTextFormat) {
    const std::string text =
        "info face=\"My font\" size=20 padding=1,2,3,4 spacing=1,1 ink=90,60,30\n"
        "common lineHeight=24 base=19 scaleW=64 scaleH=64 pages=1 packed=0\r\n"
        "page id=0 file=\"my font-med.png\"\n"
        "chars count=2\n"
        "char id=65 x=2 y=3 width=10 height=12 xoffset=-1 yoffset=4 xadvance=11 page=0 chnl=15\n"
        "char id=1078   x=14 y=3 width=9 height=8 xoffset=0 yoffset=8 xadvance=10 page=0\n"
        "kernings count=1\n"
        "kerning first=65 second=1078 amount=-2\n";
    const std::string path = testing::TempDir() + "my font-med.fnt";
    saveFile({text.begin(), text.end()}, path);
    const FontConfiguration* font = FontConfiguration::get(path);
    ASSERT_NE(font, nullptr);
    EXPECT_EQ(font, FontConfiguration::get(path));
    EXPECT_EQ(font->commonHeight, 24);
    // The four numbers run clockwise from the top, so right is the second and left the fourth.
    EXPECT_EQ(font->padding.right, 2);
    EXPECT_EQ(font->padding.left, 4);
    EXPECT_EQ(font->ink, (Color{90, 60, 30}));
    // The page name is taken relative to the folder of the .fnt file.
    EXPECT_EQ(font->atlasName, testing::TempDir() + "my font-med.png");
    EXPECT_THAT(font->characterSet, ElementsAre(65, 1078));
    const FontCharacter& character = font->characters.at(65);
    EXPECT_EQ(character.rect, Rect(2, 3, 10, 12));
    EXPECT_EQ(character.xOffset, -1);
    EXPECT_EQ(character.yOffset, 4);
    EXPECT_EQ(character.xAdvance, 11);
    // The key packs the pair as first * 65536 + second, here 4260918.
    EXPECT_EQ(font->kerning.at(65 * 65536 + 1078), -2);
    FontConfiguration::purgeCache();
}

TEST(FontConfiguration, IsNullForAnythingElse) {
    const std::string path = testing::TempDir() + "no font.fnt";
    saveFile({'x', '\n'}, path);
    EXPECT_EQ(FontConfiguration::get(path), nullptr);
    EXPECT_EQ(FontConfiguration::get("missing.fnt"), nullptr);
}
