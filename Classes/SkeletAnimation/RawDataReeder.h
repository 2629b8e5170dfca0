#pragma once

#include <cstdint>
#include <span>

// Reads the little-endian numbers of one section of a file. Reading beyond the section's end is told on
// standard output and goes on; what lies beyond the file reads as zero.
class RawDataReeder {
public:
    using Bytes = std::span<const std::uint8_t>;

    // The bytes from the section's first one to the end of the file, and the section's length.
    RawDataReeder(Bytes bytes, int length) : bytes_(bytes), length_(length) {}

    int readInt16();
    int readInt32();
    float readFloat();
    // The next bytes, as far as the file has them.
    Bytes readBlock(int count);

private:
    bool isInside(int count) const { return position_ + count <= length_; }
    Bytes take(int count);

    Bytes bytes_;
    std::int64_t length_;
    std::int64_t position_ = 0;
};
