/*
 * Checks the packaged bitmap fonts, each in its two sizes, by loading them as the engine does: the
 * description through FontConfiguration, then the picture that it names. The tests ask whether the
 * characters of the phrases in six languages are there, whether the ink is right and whether
 * letters stand in the middle of their advance.
 */
#include "NQ/AMF/NQAmfCpp.h"
#include "engine/file/Files.h"
#include "engine/text/FontConfiguration.h"
#include "engine/text/Utf8.h"
#include "tests/content/Workshop.h"

#include <gtest/gtest.h>

using engine::FontCharacter;
using engine::FontConfiguration;

static const std::string package = PACKAGE "/";

namespace {

// The game's own fonts.
class Fonts : public testing::TestWithParam<std::string> {
protected:
    const FontConfiguration& font() const {
        const FontConfiguration* const font = FontConfiguration::get(package + GetParam() + ".fnt");
        // Ends the test with the font's name instead of going on with a null pointer.
        if (!font) throw std::runtime_error(GetParam() + " is missing");
        return *font;
    }
    engine::Image picture() const { return *engine::decodeImage(*engine::files::read(font().atlasName)); }
};

}

INSTANTIATE_TEST_SUITE_P(All, Fonts,
                         testing::Values("font_default", "font_default-med", "font_caption",
                                         "font_caption-med", "font_description", "font_description-med"),
                         [](auto& font) {
                             std::string name = font.param;
                             // GoogleTest refuses a hyphen in the name of a test, so
                             // "font_default-med" becomes "fontdefaultmed".
                             std::erase_if(name, [](char c) { return !std::isalpha(c); });
                             return name;
                         });

TEST_P(Fonts, HaveTheLettersOfAllPhrases) {
    std::string texts = "0123456789/x.-:+%,!?()' ¿¡«»„“”’…áéíóúüñàèìòùâêîôûëïçœäöüßÄÖÜÉÈÀÇЁёЙйЩщЫыЮюЯя";
    for (const char* const language : {"ru", "en", "es", "it", "fr", "de"}) {
        NQ::NQAmfCpp phrases;
        ASSERT_TRUE(phrases.load(package + "AMF_" + language + "_phrases.amf")) << language;
        for (const auto& [id, phrase] : phrases) texts += phrase.at("phrase").toStr();
    }
    for (std::size_t at = 0; at < texts.size();) {
        // next() moves on by a whole character, which may be several bytes; the start is kept to
        // show those bytes in the message.
        const std::size_t start = at;
        const unsigned character = engine::utf8::next(texts, at);
        const auto found = font().characters.find(character);
        ASSERT_NE(found, font().characters.end()) << texts.substr(start, at - start);
        // The game skips a character without an area.
        EXPECT_FALSE(found->second.rect == engine::Rect()) << texts.substr(start, at - start);
    }
}

// On cream, where descriptions stand, white ones could not be read.
TEST_P(Fonts, AreBrownWithoutAnOutline) {
    const bool isPlain = GetParam().starts_with("font_description");
    EXPECT_EQ(font().ink, isPlain ? engine::Color(0x5b, 0x3a, 0x1e) : engine::Color());
}

// The game puts the middle of a letter's area on the middle of its advance.
TEST_P(Fonts, LettersStandOnWholePixelsInTheMiddleOfTheirRoom) {
    const engine::Image image = picture();
    for (const auto& [id, letter] : font().characters) {
        // The game halves the difference between advance and width. With 12 and 9 the letter would
        // start at 1.5 and be blurred; an even sum keeps the half whole.
        EXPECT_EQ((int(letter.rect.size.width) + letter.xAdvance) % 2, 0) << id;
    }
    const FontCharacter& letter = font().characters.at('H');
    // The box starts inside out, so the first solid pixel sets all four sides. Pixels of less than
    // half opacity are passed over, and right and bottom lie one past the last pixel.
    int left = 1000, right = 0, top = 1000, bottom = 0;
    for (int y = 0; y < letter.rect.size.height; ++y) {
        for (int x = 0; x < letter.rect.size.width; ++x) {
            if ((pixel(image, int(letter.rect.origin.x) + x, int(letter.rect.origin.y) + y) & 0xff) < 0x80)
                continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    // An advance of 20, a width of 16 and no offset put the area at 2. The ink's distance to both
    // ends of the advance may then differ by 2 pixels at most.
    const float start = letter.xOffset + (letter.xAdvance - letter.rect.size.width) / 2;
    EXPECT_NEAR(start + left, letter.xAdvance - (start + right), 2);
    EXPECT_GE(start + left, -2);
    EXPECT_NEAR(letter.yOffset + top, font().commonHeight - (letter.yOffset + bottom), 1.5);
}
