/*
 * Reads bitmap font descriptions line by line and caches the results by file name. get looks in
 * the cache, then reads the file and lets parse fill a new object; each line's first word decides
 * which fields it fills, and Line picks single values out by key. What the lines don't mention
 * keeps its default.
 */
#include "engine/text/FontConfiguration.h"

#include "engine/base/Ref.h"
#include "engine/file/Files.h"

#include <cstdio>
#include <cstdlib>
#include <sstream>
#include <string_view>

namespace engine {

static std::map<std::string, Ref<FontConfiguration>> cache;

FontConfiguration* FontConfiguration::get(const std::string& fileName) {
    if (const auto found = cache.find(fileName); found != cache.end()) return found->second.get();
    const auto file = files::read(fileName);
    if (!file) return nullptr;
    const auto font = makeRef<FontConfiguration>();
    // The directory keeps its slash: fonts/big.fnt gives fonts/. Without a slash rfind returns
    // npos, which plus 1 wraps to 0, and the directory is empty.
    if (!font->parse({file->begin(), file->end()}, fileName.substr(0, fileName.rfind('/') + 1)))
        return nullptr;
    // Only fonts that parsed get here, so a failed file is tried again at the next call.
    cache[fileName] = font;
    return font.get();
}

void FontConfiguration::purgeCache() { cache.clear(); }

namespace {

// A line such as: char id=32 x=0 width=10
class Line {
public:
    explicit Line(const std::string& text) : text_(text) {}

    // With the blank, char doesn't match a line that begins with chars, nor kerning one with
    // kernings.
    bool startsWith(std::string_view word) const { return text_.starts_with(std::string(word) + ' '); }

    // As it stands, up to the next blank or the closing quotation mark; empty when it is missing.
    std::string value(const std::string& key) const {
        const std::string mark = ' ' + key + '=';
        std::size_t start = text_.find(mark);
        if (start == std::string::npos) return {};
        start += mark.size();
        // A carriage return ends the value too, as getline leaves it in files with CRLF. When
        // neither is found, the count becomes huge and substr stops at the end of the line.
        if (text_[start] != '"') return text_.substr(start, text_.find_first_of(" \r", start) - start);
        return text_.substr(start + 1, text_.find('"', start + 1) - start - 1);
    }

    int number(const std::string& key) const { return std::atoi(value(key).c_str()); }

private:
    // Only a reference: the text must outlive the Line, as lineText does within one round of
    // parse.
    const std::string& text_;
};

}

static FontCharacter readCharacter(const Line& line) {
    FontCharacter character;
    character.id = static_cast<unsigned>(line.number("id"));
    character.rect =
        Rect(static_cast<float>(line.number("x")), static_cast<float>(line.number("y")),
             static_cast<float>(line.number("width")), static_cast<float>(line.number("height")));
    character.xOffset = static_cast<std::int16_t>(line.number("xoffset"));
    character.yOffset = static_cast<std::int16_t>(line.number("yoffset"));
    character.xAdvance = static_cast<std::int16_t>(line.number("xadvance"));
    return character;
}

bool FontConfiguration::parse(const std::string& text, const std::string& directory) {
    std::istringstream lines(text);
    for (std::string lineText; std::getline(lines, lineText);) {
        const Line line(lineText);
        if (line.startsWith("info")) {
            std::sscanf(line.value("padding").c_str(), "%d,%d,%d,%d", &padding.top, &padding.right,
                        &padding.bottom, &padding.left);
            outline = line.number("outline");
            std::sscanf(line.value("ink").c_str(), "%hhu,%hhu,%hhu", &ink.r, &ink.g, &ink.b);
        } else if (line.startsWith("common")) {
            commonHeight = line.number("lineHeight");
        } else if (line.startsWith("page")) {
            atlasName = directory + line.value("file");
        } else if (line.startsWith("char")) {
            const FontCharacter character = readCharacter(line);
            characters[character.id] = character;
            characterSet.insert(character.id);
        } else if (line.startsWith("kerning")) {
            const auto first = static_cast<unsigned>(line.number("first"));
            const auto second = static_cast<unsigned>(line.number("second"));
            // 65 and 86 give the key 65 x 65536 + 86 = 4259926.
            kerning[first << 16 | (second & 0xFFFF)] = line.number("amount");
        }
    }
    return commonHeight > 0 && !atlasName.empty();
}

}
