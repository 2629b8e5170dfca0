#pragma once

#include "engine/geometry/Geometry.h"

namespace engine {
class Sprite;
}

namespace driver {

// Whether the sprite hides what lies below it at that point of the scene: its shadows and shines don't.
bool isOpaqueAt(const engine::Sprite& sprite, engine::Point point);

}
