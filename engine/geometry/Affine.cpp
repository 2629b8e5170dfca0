/*
 * Bounds a transformed rectangle by its four corners, any of which a rotation can make the
 * outermost, and inverts a transform.
 */
#include "engine/geometry/Affine.h"

#include <algorithm>

namespace engine {

Rect Affine::apply(const Rect& rect) const {
    const Point corners[] = {apply(rect.origin), apply(Point{rect.maxX(), rect.minY()}),
                             apply(Point{rect.minX(), rect.maxY()}), apply(Point{rect.maxX(), rect.maxY()})};
    Point low = corners[0];
    Point high = corners[0];
    for (const Point corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low, {high.x - low.x, high.y - low.y}};
}

Affine Affine::inverted() const {
    const float determinant = a * d - b * c;
    // A transform that flattens the plane has no inverse; this answer sends every point to (0, 0).
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    // With scale 2 and tx 10 the new tx is -5, so 10 goes back to 0.
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

}
