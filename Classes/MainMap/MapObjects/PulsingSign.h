#pragma once

#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

// How a sign moves over a building where something waits for the player: it swells and shrinks around that
// scale.
inline void pulse(engine::Node* sign, float scale) {
    using namespace engine;
    sign->setScale(scale);
    sign->runAction(RepeatForever::create(
        Sequence::create({ScaleTo::create(0.4f, scale + 0.1f), ScaleTo::create(0.4f, scale - 0.1f)})));
}
