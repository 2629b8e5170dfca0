/*
 * Colours of one byte per channel, with and without alpha, opaque white by default and compared
 * channel by channel.
 */
#pragma once

#include <cstdint>

namespace engine {

struct Color {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;

    bool operator==(const Color&) const = default;
};

struct ColorAlpha {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    bool operator==(const ColorAlpha&) const = default;
};

}
