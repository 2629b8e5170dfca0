/*
 * Draws a sector of a sprite as a fan of triangles around its middle. draw() collects points along
 * the border, from the top through the corners passed to the end of the sector, and hands the
 * triangles to the Renderer in pairs. The sprite is not made a child: it lends its quad, texture,
 * program and blend, and takes on the timer's colour, while the place comes from the timer's own
 * transform.
 */
#include "engine/sprite/RadialTimer.h"

#include "engine/graphics/Renderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

RadialTimer* RadialTimer::create(Sprite* sprite) {
    if (!sprite) return nullptr;
    auto* timer = autoreleased(new RadialTimer);
    timer->setAnchorPoint({0.5f, 0.5f});
    timer->setSprite(sprite);
    return timer;
}

void RadialTimer::setSprite(Sprite* sprite) {
    sprite_ = sprite;
    // The sprite must not be null here; create() turns null away beforehand.
    setContentSize(sprite->getContentSize());
}

void RadialTimer::setPercentage(float percentage) { percentage_ = std::clamp(percentage, 0.0f, 100.0f); }

void RadialTimer::displayedColorChanged() {
    // The colour may change before a sprite is set. Later the sprite's quad carries the colour,
    // and draw() copies it into each vertex.
    if (!sprite_) return;
    sprite_->setColor(getDisplayedColor());
    sprite_->setOpacity(getDisplayedOpacity());
}

static float clockwiseAngle(Point direction) {
    // With x passed first, the angle starts at the top and grows clockwise: right gives pi/2, and
    // left gives -pi/2, which becomes 3pi/2.
    const float angle = std::atan2(direction.x, direction.y);
    return angle < 0 ? angle + 2 * std::numbers::pi_v<float> : angle;
}

// Where a line from the middle meets one side of the rectangle. Sides count clockwise from the top one.
static Point borderPoint(const Rect& rect, Point middle, float angle, std::size_t side) {
    Point point;
    // Odd sides are the right (1) and left (3) ones. Side 4 is the top again, reached when all
    // four corners are passed.
    if (side % 2 == 1) {
        point.x = side == 1 ? rect.maxX() : rect.minX();
        point.y = middle.y + (point.x - middle.x) * std::cos(angle) / std::sin(angle);
    } else {
        point.y = side == 2 ? rect.minY() : rect.maxY();
        point.x = middle.x + (point.y - middle.y) * std::sin(angle) / std::cos(angle);
    }
    // Rounding may push the point slightly past a corner.
    return {std::clamp(point.x, rect.minX(), rect.maxX()), std::clamp(point.y, rect.minY(), rect.maxY())};
}

void RadialTimer::draw() {
    if (!sprite_->getTexture() || percentage_ == 0) return;
    const Quad& picture = sprite_->getQuad();
    const Rect rect(picture.bottomLeft.x, picture.bottomLeft.y, picture.topRight.x - picture.bottomLeft.x,
                    picture.topRight.y - picture.bottomLeft.y);
    // The texture coordinates below are divided by these sizes.
    if (rect.size.width == 0 || rect.size.height == 0) return;
    // A trimmed picture need not lie around the middle.
    const Size size = sprite_->getContentSize();
    const Point middle{std::clamp(size.width / 2, rect.minX(), rect.maxX()),
                       std::clamp(size.height / 2, rect.minY(), rect.maxY())};

    // The border from the top to the end of the sector, with the corners between them.
    const float end = percentage_ / 100 * 2 * std::numbers::pi_v<float>;
    const Point corners[] = {{rect.maxX(), rect.maxY()},
                             {rect.maxX(), rect.minY()},
                             {rect.minX(), rect.minY()},
                             {rect.minX(), rect.maxY()}};
    // Six points at most: the start, four corners and the end. At 25 percent of a centred square
    // only the top right corner is passed, so the end lies halfway down the right side and last is
    // 2.
    std::array<Point, 6> border{Point{middle.x, rect.maxY()}};
    std::size_t passed = 0;
    for (; passed < 4 && clockwiseAngle(corners[passed] - middle) < end; ++passed) {
        border[passed + 1] = corners[passed];
    }
    const std::size_t last = passed + 1;
    border[last] = borderPoint(rect, middle, end, passed);

    const Affine transform = getWorldTransform();
    // Interpolates between the texture corners of the sprite's quad, so flips and rotation carry
    // over. Both axes add to u and v because a rotated picture swaps them.
    const auto vertex = [&](Point point) {
        const float right = (point.x - rect.minX()) / rect.size.width;
        const float down = (rect.maxY() - point.y) / rect.size.height;
        Vertex result = picture.topLeft;
        result.u += right * (picture.topRight.u - picture.topLeft.u) +
                    down * (picture.bottomLeft.u - picture.topLeft.u);
        result.v += right * (picture.topRight.v - picture.topLeft.v) +
                    down * (picture.bottomLeft.v - picture.topLeft.v);
        const Point place = transform.apply(point);
        result.x = place.x;
        result.y = place.y;
        return result;
    };
    // Two triangles of the fan in each quad.
    for (std::size_t i = 0; i < last; i += 2) {
        // When the count of triangles is odd, the last point is used twice and the second triangle
        // has no area. At 100 percent last is 5, and the third quad takes points 4, 5 and 5.
        const Quad quad{vertex(border[i]), vertex(middle), vertex(border[i + 1]),
                        vertex(border[std::min(i + 2, last)])};
        Renderer::instance().addQuad(quad, sprite_->getShaderProgram(), sprite_->getTexture(),
                                     sprite_->getBlend());
    }
}

}
