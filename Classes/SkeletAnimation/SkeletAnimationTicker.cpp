#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"

#include <algorithm>

static constexpr float kFrameTime = 1.0f / 24;

SkeletAnimationTicker& SkeletAnimationTicker::instance() {
    // Holds the reference that creation gave, for as long as the process lives.
    static SkeletAnimationTicker* const ticker = [] {
        auto* const created = new SkeletAnimationTicker;
        BaseGameNode::instance()->addChild(created);
        return created;
    }();
    return *ticker;
}

SkeletAnimationTicker::SkeletAnimationTicker() { schedule(&SkeletAnimationTicker::tick, kFrameTime); }

void SkeletAnimationTicker::remove(const SkeletAnimation* animation) {
    std::erase(added_, animation);
    std::ranges::replace(running_, animation, nullptr);
}

void SkeletAnimationTicker::tick(float) {
    std::erase(running_, nullptr);
    running_.insert(running_.end(), added_.begin(), added_.end());
    added_.clear();
    for (SkeletAnimation* const& animation : running_)
        if (animation) animation->animate();
}
