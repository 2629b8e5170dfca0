#pragma once

#include "engine/node/Node.h"

#include <unordered_map>
#include <vector>

class SkeletAnimation;

// Moves all skeletal animations on, 24 times a second, as long as the game's root node is in the scene.
class SkeletAnimationTicker : public engine::Node {
public:
    static SkeletAnimationTicker& instance();

    // What comes or goes while the animations are gone through takes part, or leaves, with the next tick.
    void add(SkeletAnimation* animation);
    void remove(const SkeletAnimation* animation);
    const std::vector<SkeletAnimation*>& getRunning() const { return running_; } // with nulls between them

private:
    SkeletAnimationTicker();
    void tick(float);
    void closeGaps();

    // Animations that were removed leave a null behind until they are the majority.
    std::vector<SkeletAnimation*> running_;
    std::unordered_map<const SkeletAnimation*, std::size_t> places_; // in that list
};
