#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>
#include <vector>

// The sequence from which game and server draw the same rocks and chests. Each draw moves the seed one step
// on.
namespace seeded {

// From 0 up to this seed the sequence never turns negative.
constexpr int kLargestSeed = 127772;

// From 0 to 1 for such a seed.
inline double nextFraction(int& seed) {
    constexpr int modulus = kLargestSeed + 1;
    seed = static_cast<std::int32_t>(static_cast<std::uint32_t>(seed) * 16807u + 16807u) % modulus;
    return seed / static_cast<double>(modulus);
}

inline int drawBetween(int& seed, int from, int to) {
    const auto range =
        static_cast<std::int32_t>(static_cast<std::uint32_t>(to) - static_cast<std::uint32_t>(from));
    return static_cast<int>(std::llround(from + range * nextFraction(seed)));
}

inline int totalOf(const std::vector<int>& weights) {
    return static_cast<std::int32_t>(std::accumulate(weights.begin(), weights.end(), 0u));
}

// The index of the weight that covers that point, from 1 to the total; 0 when none does.
inline int indexAt(int point, const std::vector<int>& weights) {
    for (std::size_t i = 0; i < weights.size(); ++i) {
        point -= std::max(weights[i], 0);
        if (point <= 0) return static_cast<int>(i);
    }
    return 0;
}

inline int drawIndex(int& seed, const std::vector<int>& weights) {
    const double point = (totalOf(weights) - 1.0) * nextFraction(seed) + 1;
    return indexAt(static_cast<int>(std::llround(point)), weights);
}

}
