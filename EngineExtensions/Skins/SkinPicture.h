#pragma once

#include "engine/sprite/Sprite.h"

#include <string>

// The ways in which a picture goes on when its sprite shows more than there is.
enum class Tiling { None, Horizontal, Vertical, Both };

// A sprite of a picture file.
engine::Sprite* skinPicture(const std::string& file, Tiling tiling = Tiling::None);

// For pictures that may be missing: the sprite itself, or for null one that shows nothing.
engine::Sprite* orEmptySprite(engine::Sprite* sprite);
