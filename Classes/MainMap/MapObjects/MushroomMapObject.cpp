/*
 * Plays the mushroom's life as a chain: rise, growth by a tick each second, closing animation,
 * removal from the map. The end of each one-off animation starts the next link.
 */
#include "Classes/MainMap/MapObjects/MushroomMapObject.h"

#include "Classes/MainMap/MapController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/FormatString.h"

static constexpr int kPhases = 4;
static constexpr int kSecondsAPhase = 3;

void MushroomMapObject::start() {
    playAnimation("up_1", true, BoundCallCreator::create(this, &MushroomMapObject::onAppeared));
}

void MushroomMapObject::onAppeared() {
    playAnimation("phase_1");
    callEvery(1, this, &MushroomMapObject::checkTime);
}

void MushroomMapObject::checkTime() {
    // Ages 1 and 2 give phase 1, age 3 gives 2, and age 12 gives 5, which ends the growth.
    const int phase = 1 + ++age_ / kSecondsAPhase;
    if (phase <= kPhases) return playAnimation(formatString("phase_%d", phase));
    // Otherwise the next tick would start the closing animation again.
    cancelCalls(this);
    onLastPhaseComplete();
}

void MushroomMapObject::onLastPhaseComplete() {
    playAnimation("click_4", true, BoundCallCreator::create(this, &MushroomMapObject::onDisappeared));
}

void MushroomMapObject::onDisappeared() { MapController::instance()->removeObjectFromMap(this); }
