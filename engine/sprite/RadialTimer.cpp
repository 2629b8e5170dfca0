#include "engine/sprite/RadialTimer.h"

#include "engine/graphics/Renderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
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
    setContentSize(sprite->getContentSize());
}

void RadialTimer::setPercentage(float percentage) { percentage_ = std::clamp(percentage, 0.0f, 100.0f); }

void RadialTimer::displayedColorChanged() {
    if (!sprite_) return;
    sprite_->setColor(getDisplayedColor());
    sprite_->setOpacity(getDisplayedOpacity());
}

static float clockwiseAngle(Point direction) {
    const float angle = std::atan2(direction.x, direction.y);
    return angle < 0 ? angle + 2 * std::numbers::pi_v<float> : angle;
}

// Where a line from a point inside meets the border.
static Point borderPoint(const Rect& rect, Point from, float clockwiseAngle) {
    const Point direction{std::sin(clockwiseAngle), std::cos(clockwiseAngle)};
    float reach = std::numeric_limits<float>::max();
    if (direction.x != 0) reach = ((direction.x > 0 ? rect.maxX() : rect.minX()) - from.x) / direction.x;
    if (direction.y != 0) {
        reach = std::min(reach, ((direction.y > 0 ? rect.maxY() : rect.minY()) - from.y) / direction.y);
    }
    return from + direction * reach;
}

void RadialTimer::draw() {
    if (!sprite_->getTexture() || percentage_ == 0) return;
    const Quad& picture = sprite_->getQuad();
    const Rect rect(picture.bottomLeft.x, picture.bottomLeft.y, picture.topRight.x - picture.bottomLeft.x,
                    picture.topRight.y - picture.bottomLeft.y);
    if (rect.size.width == 0 || rect.size.height == 0) return;
    // A trimmed picture need not lie around the middle.
    const Size size = sprite_->getContentSize();
    const Point centre{std::clamp(size.width / 2, rect.minX(), rect.maxX()),
                       std::clamp(size.height / 2, rect.minY(), rect.maxY())};

    // The border from the top to the end of the sector.
    const float end = percentage_ / 100 * 2 * std::numbers::pi_v<float>;
    std::array<Point, 6> border;
    std::size_t points = 0;
    border[points++] = {centre.x, rect.maxY()};
    for (const Point corner : {Point{rect.maxX(), rect.maxY()}, Point{rect.maxX(), rect.minY()},
                               Point{rect.minX(), rect.minY()}, Point{rect.minX(), rect.maxY()}}) {
        if (clockwiseAngle(corner - centre) < end) border[points++] = corner;
    }
    border[points++] = percentage_ == 100 ? border[0] : borderPoint(rect, centre, end);

    const Affine transform = getWorldTransform();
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
    for (std::size_t i = 0; i + 1 < points; i += 2) {
        const Point last = border[std::min(i + 2, points - 1)];
        const Quad quad{vertex(border[i]), vertex(centre), vertex(border[i + 1]), vertex(last)};
        Renderer::instance().addQuad(quad, sprite_->getShaderProgram(), sprite_->getTexture(),
                                     sprite_->getBlend());
    }
}

}
