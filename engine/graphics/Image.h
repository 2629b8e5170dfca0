#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

// Pixels as read from a file, rows from the top, four bytes each.
struct Image {
    int width = 0;
    int height = 0;
    // Colours are multiplied by their alpha. False for a picture that is opaque all over.
    bool premultiplied = true;
    std::vector<std::uint8_t> pixels;
};

// Recognises PNG, JPEG, .pvr and .pvr.ccz by their content, whatever the file's name says.
std::optional<Image> decodeImage(const std::vector<std::uint8_t>& file);

}
