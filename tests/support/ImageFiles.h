#pragma once

#include "engine/graphics/Image.h"

#include <cstdint>
#include <string>
#include <vector>

using Bytes = std::vector<std::uint8_t>;

// The colours are written as they stand.
Bytes encodePng(const engine::Image& image);
// Without loss worth mentioning for a picture of one colour. Alpha is left out.
Bytes encodeJpeg(const engine::Image& image);
void saveFile(const Bytes& bytes, const std::string& path);
