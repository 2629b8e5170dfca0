/*
 * Ties a falling rock's picture to the rectangle used for hit tests. create() reads the size from
 * the default animation, setPosition() moves both together, and hide() drops the picture but
 * leaves the rectangle.
 */
#include "Classes/Minigames/Mine/Drop.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Layout/Placement.h"

#include <cmath>

using engine::Point;

Drop* Drop::create(SkeletAnimation* animation, const MineDrop* data) {
    Drop* const drop = engine::autoreleased(new Drop);
    drop->init(animation);
    drop->setData(data);
    return drop;
}

Drop::~Drop() = default;

void Drop::init(SkeletAnimation* animation) {
    animation_ = animation;
    animation->playAnimation("default", false);
    const float scale = animation->getScale();
    yOffset_ = static_cast<int>(byDevice(64) * scale);
    const engine::Rect frame = animation->frame();
    // The origin holds the frame's own offset only until the first setPosition().
    rect_ = {frame.origin * scale,
             {std::trunc(frame.size.width * scale), std::trunc(frame.size.height * scale)}};
}

void Drop::setPosition(Point position) {
    rect_.origin = position;
    // The rectangle moves even after hide(), when there is no picture left to move.
    if (animation_) animation_->setPosition({position.x, position.y + yOffset_});
}

bool Drop::contains(Point point) const {
    const Point distance = point - getPosition();
    // Edges count as inside: a rock 80 wide reaches 40 to each side.
    return std::abs(distance.x) <= rect_.size.width / 2 && std::abs(distance.y) <= rect_.size.height / 2;
}

void Drop::hide() {
    if (animation_) animation_->removeFromParent();
    animation_ = nullptr;
}
