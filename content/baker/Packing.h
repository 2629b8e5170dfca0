#pragma once

#include "content/baker/Image.h"

#include <vector>

struct Sheet {
    int width = 0;
    int height = 0;
    // In the order of the given sizes.
    std::vector<Area> places;
};

// Finds the smallest sheet with power-of-two sides on which areas of these sizes fit with some room
// between them. Throws when that needs a side above 2048.
Sheet pack(const std::vector<Area>& sizes, int gap);
bool fitOnOneSheet(const std::vector<Area>& sizes, int gap);
