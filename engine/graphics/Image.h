#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

// An Image whose pixels belong to somebody else.
struct ImageView {
    int width = 0;
    int height = 0;
    bool premultiplied = true;
    std::span<const std::uint8_t> pixels;
};

// Pixels as read from a file, rows from the top, four bytes each.
struct Image {
    int width = 0;
    int height = 0;
    // Colours are multiplied by their alpha. False for a picture that is opaque all over.
    bool premultiplied = true;
    std::vector<std::uint8_t> pixels;

    operator ImageView() const { return {width, height, premultiplied, pixels}; }
};

// In pixels. Larger pictures fit into no texture.
constexpr unsigned kMaxImageSide = 8192;
// A few bytes from the network must not cost much memory or time.
constexpr unsigned kMaxDownloadedImageSide = 1024;

// Recognises PNG, JPEG, .pvr and .pvr.ccz by their content, whatever the file's name says.
std::optional<Image> decodeImage(const std::vector<std::uint8_t>& file, unsigned maxSide = kMaxImageSide);
// The pixels of a .pvr file, where they lie: these need no decoding. Nothing for any other file.
std::optional<ImageView> viewPvr(std::span<const std::uint8_t> file, unsigned maxSide = kMaxImageSide);

}
