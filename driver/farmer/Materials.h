#pragma once

#include "driver/farmer/Survey.h"
#include "engine/geometry/Geometry.h"

#include <optional>
#include <string>

// Fence posts, planks, axes and the like, of which the farmer finds too few.
namespace driver::farmer {

struct Area {
    int id = 0;
    engine::Rect cells;
    Goods parts;
};

// The next one to buy, if his level allows it. They are offered in the order of their ids.
std::optional<Area> nextArea();
// For the next stage of "silo" or "barn"; empty after the last.
Goods partsToEnlarge(const std::string& storage);

// Which clears it away.
int toolFor(const MapObjectDataBase& object);

// For the next area, the next stage of both storages, and to clear his land.
Goods materialsWanted();
// The materials among them that he doesn't have.
Goods materialsLacking();
// He has these beyond all that.
bool hasLeftOver(const Goods& parts);

}
