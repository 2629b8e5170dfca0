#pragma once

#include "content/baker/Image.h"

#include <map>
#include <string>
#include <vector>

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
