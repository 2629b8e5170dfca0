/*
 * Works out which cells an object or an area of ground covers. A footprint starts at the corner
 * with the smallest x and the largest y.
 */
#include "server/rules/Footprint.h"

#include "Classes/GameData/Flags.h"
#include "server/rules/FarmObject.h"

#include <algorithm>

namespace server {

// Footprints that merely touch don't overlap: one at x 3 with width 2 covers 3 and 4, and one at x
// 5 is clear of it.
bool Footprint::overlaps(const Footprint& other) const {
    return x < other.x + other.width && other.x < x + width && y > other.y - other.height &&
           other.y > y - height;
}

std::set<Cell> Footprint::cells() const {
    std::set<Cell> covered;
    for (int i = 0; i < width; ++i) {
        for (int j = 0; j < height; ++j) covered.emplace(x + i, y - j);
    }
    return covered;
}

// Mirroring swaps the sides: 2 by 3 becomes 3 by 2 from the same corner.
Footprint footprintOf(const Value& artikul, int x, int y, bool isMirrored) {
    const int width = artikul.at("size").at("width").intValue();
    const int height = artikul.at("size").at("height").intValue();
    return isMirrored ? Footprint{x, y, height, width} : Footprint{x, y, width, height};
}

Footprint footprintOf(const FarmObject& object) {
    const Value& record = object.record;
    return footprintOf(object.artikul, record.at("x").intValue(), record.at("y").intValue(),
                       record.at("flags").intValue() & ObjectIsMirrored);
}

Footprint boundsOfArea(const Value& area) {
    std::set<int> xs, ys;
    for (const Value& corner : elementsOf(area.at("polygon"))) {
        xs.insert(corner.at("x").intValue());
        ys.insert(corner.at("y").intValue());
    }
    if (xs.empty()) return {};
    // The corners belong to the area, hence the 1: from x 4 to x 9 the width is 6.
    return {*xs.begin(), *ys.rbegin(), *xs.rbegin() - *xs.begin() + 1, *ys.rbegin() - *ys.begin() + 1};
}

}
