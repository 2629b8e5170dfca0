#pragma once

#include "engine/geometry/Geometry.h"

// Where the view is drawn on the surface, in pixels from its lower left corner. Until it is told otherwise,
// the view fills the surface pixel for pixel.
namespace engine::viewport {

// A new GL context must be told again.
void set(Rect pixels);
// Where a point of the scene comes to lie.
Point toSurface(Point point);

}
