/*
 * Lays twelve copies of one ray on a wheel node and turns the wheel, so that a single endless
 * action moves them all.
 */
#include "Classes/FarmWindow/Sunbeams.h"

#include "EngineExtensions/Layout/Widgets.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

static constexpr int kSunbeams = 12;

void addSunbeams(engine::Node* window, int z) {
    Batch* const batch = addBatch(window, "Transparent");
    auto* const wheel = addTo(window, engine::ColorNode::create(), at(0, 0).z(z));
    wheel->setCascadeOpacityEnabled(true);
    for (int i = 0; i < kSunbeams; ++i) {
        // Anchored at its foot, each ray pivots on the centre, 30 degrees after the one before.
        addPicture(wheel, batch, "achiv_notify_sunbeam.png", at(0, 0).anchor(0.5f, 0))
            ->setRotation(360.0f / kSunbeams * static_cast<float>(i));
    }
    wheel->runAction(engine::RepeatForever::create(engine::RotateBy::create(1, 20)));
}
