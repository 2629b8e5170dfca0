#pragma once

#include "engine/geometry/Geometry.h"

namespace engine {

// x' = a x + c y + tx, y' = b x + d y + ty
struct Affine {
    float a = 1;
    float b = 0;
    float c = 0;
    float d = 1;
    float tx = 0;
    float ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The box around the transformed rectangle.
    Rect apply(const Rect& rect) const;
    // This after the inner one.
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Affine inverted() const;
};

}
