#pragma once

#include "server/Value.h"

#include <set>

namespace server {

class FarmObject;

using Cell = std::pair<int, int>; // x and y

// The cells that something covers: from its own toward larger x and smaller y.
struct Footprint {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool operator==(const Footprint&) const = default;
    bool overlaps(const Footprint& other) const;
    std::set<Cell> cells() const;
};

Footprint footprintOf(const Value& artikul, int x, int y, bool isMirrored);
Footprint footprintOf(const FarmObject& object);
// The ground of an entry of "expansions".
Footprint boundsOfArea(const Value& area);

}
