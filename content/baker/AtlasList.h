#pragma once

#include "content/baker/Image.h"

#include <map>
#include <string>
#include <vector>

// Clear pixels between two frames, so that neither shows at the other's edge.
constexpr int gapBetweenFrames = 2;

// Copies that part of the picture. A whole one gets a rim, as it may have to meet its like without a seam.
void putOnTexture(Image& texture, const Area& place, const Image& picture, const Area& part);

struct AtlasFrame {
    std::string name;
    Area place;                // on the texture
    Area trimmed;              // where the visible part lies in the whole picture
    int width = 0, height = 0; // of the whole picture
    std::vector<std::string> aliases;
};

// The property list that goes with an atlas texture.
struct AtlasList {
    int format = 3;
    std::map<std::string, std::string> metadata;
    std::vector<AtlasFrame> frames;

    std::string text() const;
};
