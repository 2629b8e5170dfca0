#pragma once

#include "engine/graphics/Image.h"

#include <cstdint>
#include <vector>

namespace engine {

// Where a picture hides most of what is behind it. It knows that for each second pixel of each second row, in
// one bit.
class AlphaMask {
public:
    AlphaMask() = default;
    explicit AlphaMask(const ImageView& image);

    // From the upper left corner, in parts of the picture's size. Outside it nothing is hidden.
    bool hidesAt(float x, float y) const;

private:
    int width_ = 0; // in bits
    int height_ = 0;
    std::vector<std::uint8_t> bits_; // each row begins with a byte of its own
};

}
