#pragma once

#include "content/baker/Skeleton.h"

// What the description of a skeleton must know of a picture.
struct Graphic {
    int width = 1, height = 1;
    Area visible;
    Anchor anchor = {0, 0};
};

// The bytes of "lib.bin". The graphics are those of all its layers, by the names that the game knows.
std::string encodeSkeleton(const Skeleton& skeleton, const std::map<std::string, Graphic>& graphics);
