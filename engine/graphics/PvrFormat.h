#pragma once

#include <array>
#include <cstdint>

// The two texture files that the baker writes and the texture loader reads besides PNG and JPEG.
// A .pvr file is a header, then the pixels, row by row from the top, without gaps. A .pvr.ccz file
// is a header of its own, then a whole .pvr file packed by zlib.
namespace engine::pvr {

// All numbers are little-endian.
struct Header {
    std::uint32_t version = 0x03525650; // the letters "PVR" and the number 3
    std::uint32_t flags = 0;
    // Colour channels in the order of their bytes, and how many bits each has.
    std::array<char, 4> channels = {'r', 'g', 'b', 'a'};
    std::array<std::uint8_t, 4> channelBits = {8, 8, 8, 8};
    std::uint32_t colourSpace = 0; // 0 linear
    std::uint32_t channelType = 0; // 0 bytes from 0 to 1
    std::uint32_t height = 0;
    std::uint32_t width = 0;
    std::uint32_t depth = 1;
    std::uint32_t surfaces = 1;
    std::uint32_t faces = 1;
    std::uint32_t mipLevels = 1;
    std::uint32_t metadataSize = 0; // bytes between this header and the pixels
};
static_assert(sizeof(Header) == 52);

// In Header::flags: the colours are already multiplied by their opacity.
constexpr std::uint32_t kPremultiplied = 2;

// Numbers are big-endian here.
struct PackedHeader {
    std::array<char, 4> magic = {'C', 'C', 'Z', '!'};
    std::array<std::uint8_t, 2> compression = {0, 0}; // 0 zlib
    std::array<std::uint8_t, 2> version = {0, 1};
    std::array<std::uint8_t, 4> reserved = {};
    std::array<std::uint8_t, 4> unpackedSize = {};
};
static_assert(sizeof(PackedHeader) == 16);

}
