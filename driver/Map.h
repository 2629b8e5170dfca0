#pragma once

#include "engine/geometry/Geometry.h"

#include <vector>

class MapObjectDataBase;

namespace driver {
class Game;
}

// The player's finger on the map. Cells are given by their x and y. The map is scrolled to what is not well
// within the screen.
namespace driver::map {

// Brings the cell to the middle of the screen, as far as the field's edges allow.
void lookAt(Game& game, engine::Point cell);
// Where the cell is on the screen then, in pixels.
engine::Point reach(Game& game, engine::Point cell);
// The same for the middle of what is seen of the N-th object of that artikul. Fails for what is hidden.
engine::Point reachObject(Game& game, int artikulId, int number);
engine::Point reachObject(Game& game, const MapObjectDataBase& record);
// Moves the finger, which is down and stays so, over the cells.
void dragOver(Game& game, const std::vector<engine::Point>& cells);
// Grabs the rain cloud, holds it over the cell for so long, and lets go.
void carryCloud(Game& game, engine::Point cell, double seconds);

}
