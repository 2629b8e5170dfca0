#pragma once

#include "engine/geometry/Geometry.h"

#include <vector>

namespace engine {
class Node;
}

// What the visible nodes of that branch cover, in the scene.
engine::Rect frameOf(const engine::Node& branch);

// What moves the first rectangle into the second. One that is too large keeps its left and lower edges there.
engine::Point offsetToFit(const engine::Rect& rect, const engine::Rect& area);
// What moves it onto the screen, clear of these, of the player's money and of the buttons at the lower
// corners.
engine::Point offsetToFreePlace(const engine::Rect& rect, std::vector<engine::Rect> taken = {});
