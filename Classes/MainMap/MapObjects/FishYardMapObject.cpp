/*
 * Keeps the animals of a yard on the water cells of a fixed map, which is read mirrored when the
 * yard is.
 */
#include "Classes/MainMap/MapObjects/FishYardMapObject.h"

#include <string_view>

static constexpr int kSide = 10;
// A line for each y.
static constexpr std::string_view kWater[kSide] = {
    "..........", //
    "...~~~~...", //
    "...~~~~...", //
    ".~~~~~~~..", //
    ".~~~~~~~..", //
    ".~~~~~~~..", //
    "..~~~~~~..", //
    "...~~~....", //
    "..........", //
    "..........",
};

bool FishYardMapObject::isCellForbidden(int x, int y) const {
    if (x >= kSide || y >= kSide) return true;
    // Mirrored, x = 1 reads column 8: at y = 3 that turns water into land.
    return kWater[y][isMirrored() ? kSide - 1 - x : x] != '~';
}

void FishYardMapObject::rotateObject() {
    YardMapObject::rotateObject();
    mirrorAnimalPositions();
    initAvailableCells();
}
