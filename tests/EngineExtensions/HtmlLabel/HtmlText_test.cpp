/*
 * Parses markup into plain text, a colour for its characters, pictures with their positions, and
 * an alignment. Most tests flatten that result into one string with describe(), so that a table
 * can hold markup and expectation side by side. The cases also fix what happens to broken tags:
 * some stay in the text as they are, others go or turn into blanks.
 */
#include "EngineExtensions/HtmlLabel/HtmlText.h"

#include "EngineExtensions/HtmlLabel/Markup.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <sstream>

namespace {

// The text, with the colour in front of each run and the pictures behind it.
std::string describe(const HtmlText& html) {
    // For "ab" in red and "cd" without a colour this gives "[ff0000]ab[]cd": a bracket stands
    // where the colour changes, and an empty one ends it. The text is read by the index of the
    // colour, so there must be no more colours than bytes.
    std::ostringstream out;
    std::optional<engine::Color> last;
    for (std::size_t i = 0; i < html.colors.size(); ++i) {
        if (html.colors[i] != last) {
            last = html.colors[i];
            char name[8] = "";
            if (last) std::snprintf(name, sizeof name, "%02x%02x%02x", last->r, last->g, last->b);
            out << '[' << name << ']';
        }
        out << html.text[i];
    }
    // A text without colours has an empty list, so the loop above wrote nothing.
    if (html.colors.empty()) out << html.text;
    for (const HtmlText::Picture& picture : html.pictures) {
        out << " {" << picture.position << ' ' << picture.batch << '/' << picture.image << " x"
            << picture.scale << ' ' << picture.width << ',' << picture.height << '}';
    }
    return out.str();
}

std::string repeated(const std::string& text, int times) {
    std::string result;
    for (int i = 0; i < times; ++i) result += text;
    return result;
}

}

TEST(HtmlText, LeavesTheTextAndWhatItsTagsSay) {
    struct Case {
        const char* markup;
        const char* result;
    };
    const Case cases[] = {
        {"a<br>b\\nc<br\\>d&nbsp;e&lt;", "a\nb\nc\nd e&lt;"},

        {"<font color=\"#FF0000\">ab</font>cd", "[ff0000]ab[]cd"},
        {"a<font color=#00ff00>b c", "a[00ff00]b c"},
        {"a<br><font color=#00ff00>b</font>", "a\n[00ff00]b"},
        {"<font color=#0000ff>a<font color=\"#ff0000\">b</font>c</font>d", "[0000ff]a[ff0000]bc[]d"},
        // The tags have one length.
        {"<font color=#f00>abcdef", "[000f00]def"},
        {"a<font color=red>", "a"},
        {"a</font>", "a</font>"},

        {"5 <img=coin.png batch=Icons>", "5   {2 Icons/coin.png x1 0,0}"},
        {"<img=a width=7 scale=0.5 height=9><img=b scale=0>", "   {0 /a x0.5 7,9} {1 /b x1 0,0}"},
        {"<img=a scale=nan width=99999999999>", "  {0 /a x1 0,0}"},
        {"<b>a</b><img=c>d</i>", " a  d</i> {3 /c x1 0,0}"},
        {"a<img=b", "a<img=b"},
        {"<img=a><img=b", " <img=b {0 /a x1 0,0}"},

        // A colour stays with its characters when tags behind it or in it go.
        {"<b>x<font color=#ff0000>a<img=c>b</font>d", " x[ff0000]a b[]d {3 /c x1 0,0}"},
    };
    for (const Case& example : cases) EXPECT_EQ(describe(parseHtml(example.markup)), example.result);
}

// The name holds a backslash followed by "n", which would be a line break if it were parsed as
// markup. A real line break in a plain text becomes a blank. Tags take effect only when they are
// put around or between texts that went through plainText() already, as the <br> here.
TEST(HtmlText, PlainTextsHoldNoMarkup) {
    const std::string name = "Tom\\news&nbsp;<br><img=a></font>";
    EXPECT_EQ(describe(parseHtml(plainText(name + "\nb"))), name + " b");
    EXPECT_EQ(describe(parseHtml(inRed(plainText(name)) + "<br>" + plainText("</center>"))),
              "[aa0000]" + name + "[]\n</center>");
}

// Both tags of a pair must be there, but their order doesn't matter. Just one pair is used and
// removed: with <right> inside <center>, the outer tags stay in the text.
TEST(HtmlText, TakesTheFirstCompletePairOfAlignments) {
    struct Case {
        const char* markup;
        const char* text;
        std::optional<TextJustierung> justierung;
    };
    const Case cases[] = {
        {"a", "a", {}},
        {"<center>a</center>", "a", JustifyCenterOnOrigin},
        {"</left>a<left>", "a", JustifyLeftInBox},
        {"<center>a", "<center>a", {}},
        {"<center><right>a</right></center>", "<center>a</center>", JustifyRightInBox},
    };
    for (const Case& example : cases) {
        const HtmlText html = parseHtml(example.markup);
        EXPECT_EQ(html.text, example.text);
        EXPECT_EQ(html.justierung, example.justierung) << example.markup;
    }
}

// The limit is 40 tags in a text; the next one stays in it as it was written.
TEST(HtmlText, HandlesFortyTags) {
    const HtmlText html = parseHtml(repeated("<img=a>", 41));
    EXPECT_EQ(html.pictures.size(), 40u);
    EXPECT_EQ(html.text, repeated(" ", 40) + "<img=a>");
}
