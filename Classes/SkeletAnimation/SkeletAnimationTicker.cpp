/*
 * Calls animate on the registered animations from one scheduled tick. The list gives their order
 * and the map the index of each, so a removal is a lookup that nulls one slot and shifts nothing,
 * which keeps the indices of a loop in progress valid. Gaps are closed only before that loop
 * starts.
 */
#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"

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

void SkeletAnimationTicker::add(SkeletAnimation* animation) {
    // Adding the same animation twice has no effect.
    if (places_.try_emplace(animation, running_.size()).second) running_.push_back(animation);
}

void SkeletAnimationTicker::remove(const SkeletAnimation* animation) {
    if (const auto place = places_.extract(animation)) running_[place.mapped()] = nullptr;
}

void SkeletAnimationTicker::closeGaps() {
    std::erase(running_, nullptr);
    for (std::size_t i = 0; i < running_.size(); ++i) places_[running_[i]] = i;
}

void SkeletAnimationTicker::tick(float) {
    // With 3 animations left, 6 slots stay as they are and 7 are closed up.
    if (running_.size() > 2 * places_.size()) closeGaps();
    for (std::size_t i = 0, count = running_.size(); i < count; ++i)
        if (running_[i]) running_[i]->animate();
}
