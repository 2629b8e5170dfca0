#pragma once

#include "engine/geometry/Geometry.h"

#include <memory>
#include <optional>

class MapObjectDataBase;

namespace NQ {
class NQAmfCpp;
}

// Where things go on the farmer's land.
namespace driver::farmer {

// The cells of an entry of the table "expansions", all of which are rectangles.
engine::Rect cellsOfArea(const NQ::NQAmfCpp& area);
bool isOwnLand(engine::Point cell);
int countFreeCells();
// The cell for an item of the shop: for an animal in its yard, for a bed beside the others, and for the rest
// where it wastes the least room.
std::optional<engine::Point> findPlaceFor(int artikulId);

struct Move {
    std::shared_ptr<MapObjectDataBase> object;
    engine::Point to;
};
// The first small thing to carry away from the place where the item would need the fewest of them gone.
std::optional<Move> findMoveFor(int artikulId);

}
