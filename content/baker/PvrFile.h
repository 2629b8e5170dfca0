#pragma once

#include "content/baker/Image.h"

// Colours are stored as they are in the image, or as they were before the opacity was applied.
enum class Colours { Premultiplied, Plain };

std::string encodePvr(const Image& image, Colours colours = Colours::Premultiplied);
// The same file packed.
std::string packPvr(const std::string& pvr);
