/*
 * Draws marked-up labels on a screen of 8 x 3 pixels and compares the picture with rows of
 * letters, top row first. The fixture writes a font and an atlas into test folders before it
 * creates the label, since both are looked up there. Tests then change the text or the settings of
 * that one label, or replace it by a label with a font of their own, and draw again. Settings
 * outlast a change of text, so the order of calls within a test matters.
 */
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

#include "EngineExtensions/Batch/CustomShaders.h"
#include "EngineExtensions/ColoredChildren.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/graphics/ShaderCache.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Each character is one pixel, and so is each line.
class HtmlLabelTest : public testing::Test {
protected:
    HtmlLabelTest() {
        writeFont("pixels.fnt");
        writeAtlas("Icons", {"RGB"}, {{"red.png", {0, 0, 1, 1}}, {"flag.png", {0, 0, 3, 1}}});
        label = HtmlLabel::create("", "pixels.fnt");
        label->setAnchorPoint({0, 0});
    }
    // Members are destroyed only after this body. Letting go of the label and draining the pool
    // here frees the nodes while the screen and the folders still exist.
    ~HtmlLabelTest() override {
        label = nullptr;
        drainAutoreleasePool();
    }

    // The screen, from the top. Its lower left corner is the label's.
    Letters drawn() {
        screen.draw(label.get());
        return lettersOf(screen.picture());
    }
    Letters drawn(const char* text) {
        label->setString(text);
        return drawn();
    }

    TestFolders folders;
    GlScreen screen{8, 3};
    Ref<HtmlLabel> label;
};

}

TEST_F(HtmlLabelTest, DrawsColouredLinesFromItsCorner) {
    // Two lines of three pixels on three rows leave the top row empty. The blank is a dot, and the
    // colour ends with its tag, so that "e" is white again.
    EXPECT_THAT(drawn("a b\n<font color=#FF0000>cd</font>e"),
                ElementsAre("........", "W.W.....", "RRW....."));
    EXPECT_EQ(label->getContentSize(), (Size{3, 2}));
    EXPECT_EQ(label->getRealLabelWidth(), 3);
    EXPECT_EQ(label->getRealLabelHeight(), 2);
    // What the font lacks takes no room.
    EXPECT_THAT(drawn("a我b~c—"), ElementsAre("........", "........", "WWWW...."));
    // The long dash is replaced by a hyphen, which the font has: it is the fourth W above. The
    // other two characters stay in the string though nothing is drawn for them.
    EXPECT_STREQ(label->getString(), "a我b~c-");
    EXPECT_THAT(drawn("a"), ElementsAre("........", "........", "W......."));
}

TEST_F(HtmlLabelTest, PlacesCharactersAsTheirFontSays) {
    // With a line height of 3, a yoffset of 1 puts "a" into the middle row and one of 2 puts "b"
    // into the bottom row. The last "a" fills column 5, counted from 0, hence the width of 6.
    TestFolders::write(folders.package + NQFile::fileNameForDevice("spaced.fnt"),
                       "info padding=0,1,0,0\ncommon lineHeight=3\npage id=0 file=\"pixels.pvr\"\n"
                       "char id=97 x=0 y=0 width=1 height=1 xoffset=1 yoffset=1 xadvance=1\n"
                       "char id=98 x=0 y=0 width=1 height=1 xoffset=0 yoffset=2 xadvance=1\n"
                       "kerning first=97 second=98 amount=1\n");
    label = HtmlLabel::create("aba", "spaced.fnt");
    label->setAnchorPoint({0, 0});
    EXPECT_THAT(drawn(), ElementsAre("........", ".W...W..", "...W...."));
    EXPECT_EQ(label->getRealLabelWidth(), 6);
}

TEST_F(HtmlLabelTest, WrapsAndAlignsInABox) {
    label->setLabelContentWidth(6);
    // "ab cd" takes 5 of the 6 pixels and " ef" would need 8, so the line breaks there. Centred,
    // the first line has (6 - 5) / 2 = 0.5 pixels to its left and lands on column 1; the second
    // has (6 - 2) / 2 = 2.
    EXPECT_THAT(drawn("ab cd ef"), ElementsAre("........", "WW.WW...", "WW......"));
    EXPECT_THAT(drawn("<right>ab cd ef</right>"), ElementsAre("........", ".WW.WW..", "....WW.."));
    EXPECT_THAT(drawn("<center>ab cd ef</center>"), ElementsAre("........", ".WW.WW..", "..WW...."));
    // A word is never split, and a blank at the very beginning breaks nothing.
    EXPECT_THAT(drawn(" abcdefg h"), ElementsAre("........", ".WWWWWWW", "W......."));
    // The two measures differ for this text: the content size has no width, while the real width
    // is that of the longest line, one blank and seven letters.
    EXPECT_EQ(label->getContentSize(), (Size{0, 2}));
    EXPECT_EQ(label->getRealLabelWidth(), 8);
}

// Seven pixels hold "abc def" but not " !", so the word moves down together with its sign. An
// opening quotation mark goes with the word behind it, which leaves its blank at the start of the
// last line. A hyphen between blanks stays with "def", but "-1" is a number and moves down alone.
TEST_F(HtmlLabelTest, SignsStayOnTheLineOfTheirWord) {
    label->setLabelContentWidth(7);
    // The font lacks the quotation marks and the currency, so that they take no room.
    const std::pair<const char*, const char*> lastLines[] = {
        {"abc def !", "WWW.W..."},   {"ab cdef »", "WWWW...."},  {"abcd « ef", ".WW....."},
        {"abc def - g", "WWW.W.W."}, {"abc def -1", "WW......"}, {"abc def ¤", "WWW....."},
    };
    for (const auto& [text, lastLine] : lastLines) EXPECT_EQ(drawn(text).back(), lastLine) << text;
}

TEST_F(HtmlLabelTest, ShowsAsManyLinesAsItMay) {
    label->setString("a\nb\n<img=red.png batch=Icons>");
    EXPECT_THAT(drawn(), ElementsAre("W.......", "W.......", "R......."));
    // A height of 2.5 holds two whole lines of one unit; the third is left out, not cut.
    label->setLabelContentHeight(2.5f);
    EXPECT_THAT(drawn(), ElementsAre("........", "W.......", "W......."));
    EXPECT_EQ(label->getRealLabelHeight(), 2);
    // A count of lines takes the place of the height: the single line stands in the top row, with
    // room for two more below it.
    label->setMaxLinesCount(3);
    EXPECT_THAT(drawn("abc"), ElementsAre("WWW.....", "........", "........"));
}

TEST_F(HtmlLabelTest, PutsPicturesIntoTheText) {
    // The flag takes its own three pixels. The second picture is one pixel wide but asks for a
    // width of 3, so it stands in the middle of three: ".R.".
    EXPECT_THAT(drawn("<img=flag.png batch=Icons>b<img=red.png batch=Icons width=3>c"),
                ElementsAre("........", "........", "RGBW.R.W"));
    EXPECT_THAT(label->getInsertedSprites(), SizeIs(2));
    // The blank that stands for a picture is no place to break the line.
    label->setLabelContentWidth(4);
    EXPECT_THAT(drawn("a b<img=red.png batch=Icons>cd"), ElementsAre("........", "W.......", "WRWW...."));
    // A picture that can't be found, by its own name or by its batch, leaves just its blank: the
    // dot between "a" and "b".
    EXPECT_THAT(drawn("a<img=none.png batch=Icons>b<img=red.png batch=None>"),
                ElementsAre("........", "........", "W.W....."));
    EXPECT_THAT(label->getInsertedSprites(), IsEmpty());
    // Only the letters are left.
    EXPECT_EQ(label->getChildren().count(), 1);
}

TEST_F(HtmlLabelTest, KeepsColoursAndOpacityApart) {
    // The two ways to set a colour differ. Three numbers give the basic colour, which later texts
    // keep and font tags override. A Color paints over the letters that are there, tagged ones
    // too, and is gone with the next text: "cd" is yellow again.
    label->setColor(255, 255, 0);
    label->setString("a<font color=#0000FF>b</font>");
    EXPECT_EQ(drawn().back(), "YB......");
    label->setColor(Color{255, 0, 0});
    EXPECT_EQ(drawn().back(), "RR......");
    EXPECT_EQ(drawn("cd").back(), "YY......");
    // No layout brings a hidden label back.
    label->setOpacity(0);
    label->setLabelContentWidth(8);
    EXPECT_EQ(drawn("a<img=red.png batch=Icons>").back(), "........");
    label->setOpacity(255);
    EXPECT_EQ(drawn().back(), "YR......");
}

TEST_F(HtmlLabelTest, DeepColoursAreLighterWithinAnOutline) {
    TestFolders::write(folders.package + NQFile::fileNameForDevice("outlined.fnt"),
                       "info outline=2\ncommon lineHeight=1\npage id=0 file=\"pixels.pvr\"\n"
                       "char id=97 x=0 y=0 width=1 height=1 xadvance=1\n");
    label = HtmlLabel::create("<font color=#AA0000>a</font><font color=#404040>a</font>", "outlined.fnt");
    label->setAnchorPoint({0, 0});
    screen.draw(label.get());
    // Each channel is 68 higher than in the tag: 170 becomes 238 and 0 becomes 68. The grey of the
    // second letter stays as it is.
    EXPECT_EQ(screen.pixel(0, 0), (ColorAlpha{238, 68, 68, 255}));
    EXPECT_EQ(screen.pixel(1, 0), (ColorAlpha{64, 64, 64, 255}));
}

TEST_F(HtmlLabelTest, WritesInTheInkOfItsFont) {
    TestFolders::write(folders.package + NQFile::fileNameForDevice("brown.fnt"),
                       "info ink=90,60,30\ncommon lineHeight=1\npage id=0 file=\"pixels.pvr\"\n"
                       "char id=97 x=0 y=0 width=1 height=1 xadvance=1\n");
    label = HtmlLabel::create("a<font color=#AA0000>a</font>", "brown.fnt");
    label->setAnchorPoint({0, 0});
    // Draws anew for each reading, so that the change made just before it shows.
    const auto colorAt = [this](int x) {
        screen.draw(label.get());
        const ColorAlpha pixel = screen.pixel(x, 0);
        return Color{pixel.r, pixel.g, pixel.b};
    };
    const Color ink{90, 60, 30};
    EXPECT_EQ(colorAt(0), ink);
    EXPECT_EQ(colorAt(1), (Color{170, 0, 0}));
    // The colour is multiplied with the ink and rounded down: 90 * 127 / 255 = 44.8 gives 44.
    label->setColor(Color{127, 127, 127});
    EXPECT_EQ(colorAt(0), (Color{44, 29, 14})) << "darker, as all else that is made grey";
    setColorBelow(label.get(), Color());
    EXPECT_EQ(colorAt(0), ink) << "as before";
    // The shaders must be loaded before the cache is asked for one. This one raises red to 255 and
    // leaves the ink's green and blue.
    loadCustomShaders();
    label->setShaderProgram(ShaderCache::instance().get("redFontShader"));
    EXPECT_EQ(colorAt(0), (Color{255, 60, 30}));
}

TEST_F(HtmlLabelTest, StandsOnWholeUnitsByItsAnchor) {
    label->setString("abc");
    // The expected places are those of the lower left corner rounded down. For "abc" it is 2.9 -
    // 1.5 = 1.4, so column 1. For a box of 4 with its anchor at the right it is 2.9 - 4 = -1.1, so
    // -2, and the letter in its last column lands on column 1.
    label->setAnchorPoint({0.5f, 0.5f});
    label->setPosition({2.9f, 1.9f});
    EXPECT_THAT(drawn(), ElementsAre("........", ".WWW....", "........"));
    EXPECT_THAT(drawn("a\nb\nc"), ElementsAre("..W.....", "..W.....", "..W....."));
    label->setLabelContentWidth(4);
    EXPECT_THAT(drawn("<right>a</right>"), ElementsAre("........", "...W....", "........"));
    label->setAnchorPoint({1, 1});
    EXPECT_THAT(drawn("<right>a</right>"), ElementsAre("........", "........", ".W......"));
}

TEST_F(HtmlLabelTest, NeedsAFontForTheDevice) {
    // A font that can't be found gives no label at all, so callers must check for null. A null
    // text counts as an empty one.
    EXPECT_EQ(HtmlLabel::create("a", "none.fnt"), nullptr);
    EXPECT_STREQ(HtmlLabel::create(nullptr, "pixels.fnt")->getString(), "");
    EXPECT_EQ(drawn("<center></center>").back(), "........");
    EXPECT_STREQ(label->getString(), "");
}
