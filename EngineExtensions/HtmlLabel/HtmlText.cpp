/*
 * Turns text with simple tags into bare characters, with colours and picture places kept beside
 * them. parseHtml first replaces line breaks and blanks, then takes out the justifying tags, then
 * works through font and image tags. The colours run parallel to the text, so once they exist,
 * characters may be removed only through cut.
 */
#include "EngineExtensions/HtmlLabel/HtmlText.h"

#include "EngineExtensions/HtmlLabel/Markup.h"
#include "NQ/Text.h"
#include "engine/text/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string_view>
#include <utility>

static constexpr std::size_t npos = std::string::npos;

static void preparseTags(std::string& text) {
    // Each becomes a single byte and shifts what follows, so this has to come before colours and
    // picture positions exist.
    for (const char* const lineBreak : {"<br>", "\\n", "<br\\>"})
        replaceAllOccurrences(text, lineBreak, '\n');
    replaceAllOccurrences(text, "&nbsp;", ' ');
}

// The first pair whose tags both occur, in any order, holds for the whole text; others stay in it.
static std::optional<TextJustierung> parseJustifierung(std::string& text) {
    struct Pair {
        std::string_view opening;
        std::string_view closing;
        TextJustierung justierung;
    };
    // When several pairs occur, the order decides: right before left, left before centre.
    static constexpr Pair pairs[] = {{"<right>", "</right>", JustifyRightInBox},
                                     {"<left>", "</left>", JustifyLeftInBox},
                                     {"<center>", "</center>", JustifyCenterOnOrigin}};
    for (const Pair& pair : pairs) {
        if (text.find(pair.opening) == npos || text.find(pair.closing) == npos) continue;
        text.erase(text.find(pair.opening), pair.opening.size());
        text.erase(text.find(pair.closing), pair.closing.size());
        return pair.justierung;
    }
    return std::nullopt;
}

// Removes the characters together with their colours.
static void cut(HtmlText& html, std::size_t position, std::size_t length) {
    html.text.erase(position, length);
    if (html.colors.empty()) return;
    const auto first = html.colors.begin() + static_cast<std::ptrdiff_t>(position);
    // The string clamps a length that runs past its end, so the colours go by what was really
    // removed: cutting 5 bytes at 8 out of 10 takes 2 of each.
    html.colors.erase(first, first + static_cast<std::ptrdiff_t>(html.colors.size() - html.text.size()));
}

static engine::Color readColor(std::string_view digits) {
    unsigned value = 0;
    // Stops at the first character that is no hexadecimal digit: AA0000 gives 170, 0, 0, and a
    // text that begins with none gives black.
    std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    const auto channel = [value](int shift) { return static_cast<std::uint8_t>(value >> shift); };
    return {channel(16), channel(8), channel(0)};
}

// A font tag of that fixed length. Its colour goes up to the next closing tag: font tags don't nest.
static void pcBY(HtmlText& html, std::size_t position, std::size_t length) {
    static constexpr std::string_view closing = "</font>";
    // Without a "#" this reads the beginning of the text.
    const std::size_t digits = html.text.find('#', position) + 1;
    const engine::Color color = readColor(std::string_view(html.text).substr(digits, 6));
    // New entries are empty, which colorAt reads as the text's colour; those of earlier tags are
    // kept.
    html.colors.resize(html.text.size());
    cut(html, position, length);
    const std::size_t end = html.text.find(closing, position);
    if (end != npos) cut(html, end, closing.size());
    // Taken only after the cuts, since erasing invalidates iterators.
    const auto colors = html.colors.begin();
    std::fill(colors + static_cast<std::ptrdiff_t>(position),
              colors + static_cast<std::ptrdiff_t>(std::min(end, html.text.size())), color);
}

// Takes "name=value" out of the tag and gives the value, which ends at a blank.
static std::string getParamValue(const std::string& name, std::string& body) {
    const std::size_t start = body.find(name + "=");
    if (start == npos) return {};
    const std::size_t valueStart = start + name.size() + 1;
    // With batch in "img=star batch=Interface", the value goes from 15 to the end at 24, and
    // "img=star " remains.
    const std::size_t end = std::min(body.find(' ', valueStart), body.size());
    const std::string value = body.substr(valueStart, end - valueStart);
    body.erase(start, end - start);
    return value;
}

static int readInteger(const std::string& text) {
    // Stays 0, which means the picture's own size, when the text is empty, no number or too large.
    int value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

static float readScale(std::string_view text) {
    const float scale = engine::readNumber(text).value_or(1);
    return std::isfinite(scale) && scale != 0 ? scale : 1;
}

// Makes a blank of the first tag in the text, whatever that is. False when it never ends.
static bool parseImage(HtmlText& html) {
    const std::size_t start = html.text.find('<');
    const std::size_t end = html.text.find('>', start);
    // parseTags has to stop then, or it would find the same tag in each round.
    if (end == npos) return false;
    std::string body = html.text.substr(start + 1, end - start - 1);
    // A tag from 1 to 7 leaves its blank at 1 and loses the 6 bytes behind that.
    html.text[start] = ' ';
    cut(html, start + 1, end - start);

    HtmlText::Picture picture;
    // This stays right, because no tag is left before it and later cuts lie behind it.
    picture.position = start;
    picture.scale = readScale(getParamValue("scale", body));
    picture.width = readInteger(getParamValue("width", body));
    picture.height = readInteger(getParamValue("height", body));
    picture.batch = getParamValue("batch", body);
    picture.image = getParamValue("img", body);
    if (!picture.image.empty()) html.pictures.push_back(picture);
    return true;
}

static void parseTags(HtmlText& html) {
    // The colour is six digits behind a "#".
    static constexpr std::string_view quotedFont = "<font color=\"", font = "<font color=", image = "<img=";
    // After the opening come the sign, six digits, perhaps a quote, and the bracket: 13 + 9 = 22
    // bytes, or 12 + 8 = 20.
    static constexpr std::size_t quotedFontLength = quotedFont.size() + 9, fontLength = font.size() + 8;
    static constexpr int maxTags = 40;
    for (int i = 0; i < maxTags; ++i) {
        const std::size_t fontStart = html.text.find(font);
        // npos is the largest value, so the minimum is whichever tag comes first, and npos only
        // when there is neither.
        const std::size_t start = std::min(fontStart, html.text.find(image));
        if (start == npos) return;
        if (start == fontStart) {
            const bool quoted = html.text.compare(start, quotedFont.size(), quotedFont) == 0;
            pcBY(html, start, quoted ? quotedFontLength : fontLength);
        } else if (!parseImage(html)) {
            return;
        }
    }
}

HtmlText parseHtml(const std::string& markup) {
    HtmlText html;
    html.text = markup;
    if (markup.find_first_of("<\\&") != npos) {
        preparseTags(html.text);
        html.justierung = parseJustifierung(html.text);
        parseTags(html);
    }
    // Comes last, or a sign brought back would be read as a tag. It swaps byte for byte, so
    // colours and positions still fit.
    html.text = withPlainSigns(std::move(html.text));
    return html;
}
