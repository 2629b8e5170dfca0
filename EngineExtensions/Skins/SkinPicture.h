#pragma once

#include "engine/sprite/Sprite.h"

#include <string>

// The ways in which a picture goes on when its sprite shows more than there is.
enum class Repeat { None, Horizontal, Vertical, Both };

// A sprite of a picture file. Without the file it is one that shows nothing.
engine::Sprite* skinPicture(const std::string& file, Repeat repeat = Repeat::None);
