/*
 * Runs the cloud's life from its making to its removal. Once the appearing animation ends, timers
 * make drops and check the time left, which picks the phase. When no time is left, the timers are
 * cancelled, and the cloud leaves its holder after the closing animation.
 */
#include "Classes/MainMap/Rain/Rain.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/Rain/RainShower.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "engine/input/TouchDispatcher.h"

#include <algorithm>
#include <cstdint>
#include <limits>

// From its appearing to its end.

static constexpr int kPhases = 3;
static constexpr float kBurstSeconds = 0.3f;
static constexpr float kFarOff = 100000; // points

Rain* Rain::create(int duration, int endTime) {
    auto* const cloud = createMapObject<Rain>("cloud");
    if (cloud) cloud->initialize(duration, endTime);
    return cloud;
}

void Rain::initialize(int duration, int endTime) {
    duration_ = duration;
    endTime_ = endTime;
    // That is how the holder finds it.
    setIsPlaceholderOwner(true);
    // Keeps the cloud drawn over its own shower.
    reorderChild(getAnimation(), std::numeric_limits<int>::max());
    shower_ = engine::autoreleased(new RainShower);
    addChild(shower_);
}

void Rain::clearSky() {
    CellPlaceholder& holder = *MainMap::instance()->getRainHolder();
    // The reference keeps the cloud alive through both calls. The second takes it out even if
    // removeFromMap returned early, so the loop can go on.
    while (const engine::Ref<BaseMapObject> cloud = holder.getPlaceholderOwner()) {
        cloud->removeFromMap();
        holder.removeMapObject(cloud.get());
    }
}

engine::Rect Rain::getSelfRect() const { return {-kFarOff, -kFarOff, 2 * kFarOff, 2 * kFarOff}; }

CellPlaceholder* Rain::getHolder(const std::source_location& caller) const {
    if (!getCellPlaceholder()) reportError("ph == NULL", caller);
    return getCellPlaceholder();
}

void Rain::start() { playAnimation("appear", true, BoundCallCreator::create(this, &Rain::appear)); }

void Rain::appear() {
    startRain();
    isRoaming_ = true;
    callLater(0.1f, this, &Rain::addToTouchDispather);
    moveToNextPoint();
    callEvery(1, this, &Rain::checkPhase);
    checkPhase();
}

void Rain::startRain() { callEvery(kBurstSeconds, this, &Rain::createRain); }

void Rain::createRain() {
    // Passes 4, 3 and 2 in phases 1 to 3.
    if (phase_ >= 1) shower_->createRain(5 - phase_, tilt_);
}

void Rain::setPhase(int phase) {
    // The check each second mostly repeats the current phase, which must not restart its
    // animation.
    if (phase == phase_ || phase <= 0 || phase > kPhases) return;
    phase_ = phase;
    playAnimation(formatString("phase_%d", phase));
}

void Rain::checkPhase() {
    const std::int64_t left = std::min(secondsUntil(endTime_), duration_);
    // With a duration of 60, 59 to 40 seconds left give phase 1, 39 to 20 phase 2, and 19 to 1
    // phase 3. A full 60 gives 0, which setPhase ignores. Time left above 0 implies a duration
    // above 0, so the division holds.
    if (left > 0) return setPhase(kPhases - static_cast<int>(left * kPhases / duration_));
    phase_ = 0;
    stopAffect();
    cancelCalls(this);
    playAnimation("disappear", true, BoundCallCreator::create(this, &Rain::disappear));
}

void Rain::disappear() { callLater(0.1f, this, &Rain::removeFromMap); }

void Rain::removeFromMap() {
    engine::TouchDispatcher::instance().removeReceiver(this);
    CellPlaceholder* const holder = getCellPlaceholder();
    if (!holder) return;
    MainMap::instance()->setLockMapScrolling(this, false);
    stopWateringBeds();
    shower_->stopDrops();
    Utils::stopAllForTraget(this, this);
    // Comes last, so that no member is used after the cloud has left its holder.
    holder->removeMapObject(this);
}
