/*
 * Puts a glow and a star at the origin of a holder and leaves both moving without end, the glow
 * between 1.2 and 0.8 of its scale.
 */
#pragma once

#include "EngineExtensions/Layout/Widgets.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

// How "ready_glow.png" and "ready_star.png" move behind what waits to be taken.

inline engine::Action* pulsingGlow(float scale) {
    return engine::RepeatForever::create(engine::Sequence::create(
        {engine::ScaleTo::create(0.7f, 1.2f * scale), engine::ScaleTo::create(0.7f, 0.8f * scale)}));
}

// At 70 degrees a second, a full turn takes a little over 5 seconds.
inline engine::Action* turningStar() {
    return engine::RepeatForever::create(engine::RotateBy::create(1, 70));
}

inline void addReadyHighlight(engine::Node* holder, Batch* batch) {
    addPicture(holder, batch, "ready_glow.png", at(0, 0))->runAction(pulsingGlow(1));
    addPicture(holder, batch, "ready_star.png", at(0, 0))->runAction(turningStar());
}
