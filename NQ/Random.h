#pragma once

#include <cstdlib>

// In [0, 1), from the process's own sequence.
inline float randomFraction() {
    // A float holds 24 of the 31 bits; more would round up to 1.
    return static_cast<float>(std::rand() >> 7) * 0x1p-24f;
}

// From 0 to 99.
inline int randomPercent() { return static_cast<int>(randomFraction() * 100); }

// Any element of a list that is not empty.
template <class List>
auto randomElement(const List& list) {
    return list[static_cast<std::size_t>(randomFraction() * static_cast<float>(list.size()))];
}
