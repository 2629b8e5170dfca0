/*
 * Reads numbers and blocks one after another, all by way of take(), which moves the position and
 * cuts the result at the end of the bytes.
 */
#include "Classes/SkeletAnimation/RawDataReeder.h"

#include <algorithm>
#include <bit>
#include <iostream>

RawDataReeder::Bytes RawDataReeder::take(int count) {
    const auto size = static_cast<std::int64_t>(bytes_.size());
    const std::int64_t begin = std::min(position_, size);
    // Moves by the full count even past the end: with 10 bytes and position 8, take(4) returns 2
    // bytes and leaves the position at 12.
    position_ += count;
    return bytes_.subspan(static_cast<std::size_t>(begin),
                          static_cast<std::size_t>(std::min(position_, size) - begin));
}

int RawDataReeder::readInt16() {
    if (!isInside(2)) std::cout << "ERROR: our of border";
    const Bytes bytes = take(2);
    return bytes.size() < 2 ? 0 : static_cast<std::int16_t>(bytes[0] | bytes[1] << 8);
}

int RawDataReeder::readInt32() {
    // Unsigned, or a low half of 0xFFFF would become -1 and fill the high half with ones.
    const auto low = static_cast<std::uint16_t>(readInt16());
    const auto high = static_cast<std::uint16_t>(readInt16());
    return static_cast<int>(std::uint32_t{high} << 16 | low);
}

float RawDataReeder::readFloat() { return std::bit_cast<float>(readInt32()); }

RawDataReeder::Bytes RawDataReeder::readBlock(int count) {
    if (count < 0 || !isInside(count)) std::cout << "our of border";
    return take(std::max(count, 0));
}
