#pragma once

#include "engine/base/Object.h"
#include "engine/geometry/Color.h"
#include "engine/geometry/Geometry.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <unordered_map>

namespace engine {

struct FontCharacter {
    unsigned id = 0;
    // In the font's picture, in pixels.
    Rect rect;
    std::int16_t xOffset = 0;
    std::int16_t yOffset = 0;
    std::int16_t xAdvance = 0;
};

// A bitmap font's description in the BMFont text format.
class FontConfiguration : public Object {
public:
    // From the cache, read on first use by its bare file name; null when it can't be read.
    static FontConfiguration* get(const std::string& fileName);
    static void purgeCache();

    int commonHeight = 0;
    struct {
        int left = 0;
        int top = 0;
        int right = 0;
        int bottom = 0;
    } padding;
    // The width of the line around the letters.
    int outline = 0;
    // How white text is to look; an addition of ours to the format.
    Color ink;
    // The path of the font's picture.
    std::string atlasName;
    std::set<unsigned> characterSet;
    std::unordered_map<unsigned, FontCharacter> characters;
    // By first x 65536 + second.
    std::unordered_map<unsigned, int> kerning;

private:
    bool parse(const std::string& text, const std::string& directory);
};

}
