#pragma once

#include "engine/geometry/Geometry.h"

#include <string>

class GroupSprite3x;
class ScaleButton;
namespace engine {
class ColorLayer;
}

// What several windows of the minigames show.

// A button that can't be used is pale.
void setUsable(ScaleButton& button, bool usable);
// Lies over what can't be chosen. Its position is its lower left corner.
engine::ColorLayer* makeVeil(engine::Size size);
// The orange strip behind a time. It is drawn around its lower edge.
GroupSprite3x* makeTimeBubble(float length);
// What the strip says so many seconds before the next free game.
std::string timeUntilFreeGame(int seconds);
