/*
 * Packs a picture's alpha into one bit per sampled pixel and answers look-ups from it. The
 * constructor and hidesAt have to agree on the layout: rows of whole bytes, with the leftmost
 * sample in the lowest bit.
 */
#include "engine/graphics/AlphaMask.h"

#include <algorithm>

namespace engine {

static constexpr int kStep = 2;

static int bytesOf(int bits) { return (bits + 7) / 8; }

// Sizes round up, so that 5 pixels give 3 samples, from columns 0, 2 and 4.
AlphaMask::AlphaMask(const ImageView& image)
    : width_((image.width + kStep - 1) / kStep), height_((image.height + kStep - 1) / kStep) {
    bits_.reserve(static_cast<std::size_t>(bytesOf(width_)) * static_cast<std::size_t>(height_));
    for (int row = 0; row < height_; ++row) {
        const std::uint8_t* const alphas =
            image.pixels.data() + std::size_t(row) * kStep * static_cast<std::size_t>(image.width) * 4 + 3;
        for (int first = 0; first < width_; first += 8) {
            // Alpha from 128 up has its top bit set and counts as hiding.
            unsigned byte = 0;
            for (int bit = first; bit < std::min(first + 8, width_); ++bit)
                byte |= static_cast<unsigned>(alphas[bit * kStep * 4] >> 7) << (bit - first);
            bits_.push_back(static_cast<std::uint8_t>(byte));
        }
    }
}

bool AlphaMask::hidesAt(float x, float y) const {
    // Put as a negation so that NaN, which fails every comparison, is refused too.
    if (!(x >= 0 && x < 1 && y >= 0 && y < 1)) return false;
    const int column = static_cast<int>(x * static_cast<float>(width_));
    const int row = static_cast<int>(y * static_cast<float>(height_));
    return bits_[static_cast<std::size_t>(row * bytesOf(width_) + column / 8)] >> column % 8 & 1;
}

}
