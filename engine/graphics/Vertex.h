#pragma once

#include "engine/geometry/Color.h"

namespace engine {

// One corner as the GPU reads it.
struct Vertex {
    float x = 0;
    float y = 0;
    float z = 0;
    ColorAlpha color;
    float u = 0;
    float v = 0;
};
static_assert(sizeof(Vertex) == 24);

// In the order of a triangle strip.
struct Quad {
    Vertex topLeft;
    Vertex bottomLeft;
    Vertex topRight;
    Vertex bottomRight;
};
static_assert(sizeof(Quad) == 96);

}
