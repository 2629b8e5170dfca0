/*
 * Converts between rows of letters and RGBA pixels through one table, so a picture made by imageOf
 * reads back through lettersOf as the same letters. textureOf builds on imageOf to give a texture.
 */
#include "tests/support/LetterPicture.h"

#include "engine/geometry/Color.h"

#include <map>

using namespace engine;

static const std::map<char, Color> colors = {
    {'R', {255, 0, 0}},   {'G', {0, 255, 0}},   {'B', {0, 0, 255}},     {'Y', {255, 255, 0}},
    {'C', {0, 255, 255}}, {'M', {255, 0, 255}}, {'W', {255, 255, 255}}, {'.', {0, 0, 0}}};

Image imageOf(const Letters& rows) {
    // The first row sets the width, so there must be at least one row and the others must be as
    // long.
    Image image{static_cast<int>(rows.front().size()), static_cast<int>(rows.size()), true, {}};
    for (const std::string& row : rows) {
        for (const char letter : row) {
            // A letter outside the table makes at() throw std::out_of_range.
            const Color color = colors.at(letter);
            const std::uint8_t alpha = letter == '.' ? 0 : 255;
            image.pixels.insert(image.pixels.end(), {color.r, color.g, color.b, alpha});
        }
    }
    return image;
}

static char letterOf(const std::uint8_t* pixel) {
    for (const auto& [letter, color] : colors) {
        // Alpha is not compared, so opaque black reads as "." too.
        if (color == Color{pixel[0], pixel[1], pixel[2]}) return letter;
    }
    return '?';
}

Letters lettersOf(const Image& image) {
    Letters rows;
    const std::uint8_t* pixel = image.pixels.data();
    for (int y = 0; y < image.height; ++y) {
        std::string& row = rows.emplace_back();
        for (int x = 0; x < image.width; ++x, pixel += 4) row += letterOf(pixel);
    }
    return rows;
}

Ref<Texture> textureOf(const Letters& rows) {
    auto texture = makeRef<Texture>();
    texture->init(imageOf(rows));
    return texture;
}
