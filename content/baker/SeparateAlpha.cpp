/*
 * Splits a picture into one that has its colours and one that has its opacity, both of the
 * picture's size.
 */
#include "content/baker/SeparateAlpha.h"

#include <utility>

// How far the colours go on: as far as pictures on a texture are apart.
constexpr int rounds = 2;

Image coloursOnly(const Image& image) {
    Image colours = image;
    for (int round = 0; round < rounds; ++round) {
        // Neighbours are read from the state before the round. Read from the image being changed,
        // a colour would run along a whole row at once.
        Image before = colours;
        for (int y = 0; y < image.height(); ++y) {
            for (int x = 0; x < image.width(); ++x) {
                if (before.at(x, y).opacity) continue;
                for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
                    int nx = x + dx, ny = y + dy;
                    if (nx < 0 || ny < 0 || nx >= image.width() || ny >= image.height()) continue;
                    // The opacity is copied too, which makes this pixel a source in the next
                    // round. Of several coloured neighbours the last in the list wins.
                    if (before.at(nx, ny).opacity) colours.at(x, y) = before.at(nx, ny);
                }
            }
        }
    }
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            colours.at(x, y) = withoutOpacity(colours.at(x, y));
            // Set only now, as withoutOpacity must still see the pixel's own opacity.
            colours.at(x, y).opacity = 255;
        }
    }
    return colours;
}

Image opacityOnly(const Image& image) {
    Image opacity = image;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            std::uint8_t value = image.at(x, y).opacity;
            opacity.at(x, y) = {value, value, value, value};
        }
    }
    return opacity;
}
