#pragma once

#include "engine/node/Node.h"

#include <optional>

// Where something goes in its parent: at(x, y).anchor(0, 0.5f).z(11).
struct Placement {
    engine::Point position;
    // Without one the node keeps its own: the centre for labels, pictures, buttons and skins.
    std::optional<engine::Point> anchorPoint;
    int zOrder = 0;

    Placement anchor(float x, float y) const { return {position, engine::Point{x, y}, zOrder}; }
    Placement z(int order) const { return {position, anchorPoint, order}; }
    // The position is cut to whole units.
    Placement whole() const;
};

inline Placement at(engine::Point position) { return {position, std::nullopt, 0}; }
inline Placement at(float x, float y) { return at(engine::Point{x, y}); }

// The places of children in the middle of their parent, or of something so large.
inline engine::Point middleOf(engine::Size size) { return {size.width / 2, size.height / 2}; }
inline engine::Point middleOf(const engine::Node* parent) { return middleOf(parent->getContentSize()); }
inline engine::Point middleOf(const engine::Rect& rect) { return rect.origin + middleOf(rect.size); }

// Towards zero.
inline engine::Point truncated(engine::Point point) { return {std::trunc(point.x), std::trunc(point.y)}; }

// The length that is meant for the device's class.
float byDevice(float big, float medium, float small);
// Halved for the medium class and quartered for the small one; nothing is rounded.
float byDevice(float big);
