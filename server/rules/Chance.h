#pragma once

#include <random>

namespace server {

// The game's dice. Nothing secret comes from here.
class Chance {
public:
    explicit Chance(unsigned seed) : generator_(seed) {}

    int between(int least, int most) { return std::uniform_int_distribution(least, most)(generator_); }

private:
    std::mt19937 generator_;
};

}
