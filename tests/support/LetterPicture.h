#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"

#include <string>
#include <vector>

// A picture as rows of letters, from the top: R, G, B, C (cyan), M (magenta), Y (yellow), W (white) and
// "." for nothing or black. Any other colour reads as "?".
using Letters = std::vector<std::string>;

engine::Image imageOf(const Letters& rows);
Letters lettersOf(const engine::Image& image);
engine::Ref<engine::Texture> textureOf(const Letters& rows);
