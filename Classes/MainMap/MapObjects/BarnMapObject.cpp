/*
 * Runs the barn's picture and the marker that shows its fill. initialization fetches the marker
 * from the current animation and clears limiterPlaced_, setBarnFillPercent moves it, and
 * playWithGauge carries it over to the animation about to be played. The barn is a singleton, so
 * create on an existing one swaps its picture and sets the marker up afresh.
 */
#include "Classes/MainMap/MapObjects/BarnMapObject.h"

#include "Classes/Barn/BarnSilo.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "engine/action/Motion.h"

static constexpr engine::Point kEmpty{38, 32};
static constexpr engine::Point kFull{38, 98};
static constexpr float kGlideSeconds = 0.5f;

static engine::Point limiterPosition(int stage, float fill) {
    // A fill of 0 gives kEmpty, 1 gives kFull and 0.5 gives {38, 65}. Nothing is clamped here.
    if (stage >= 1 && stage <= 4) return kEmpty + (kFull - kEmpty) * fill;
    reportError("Unknown barn level!");
    return {};
}

BarnMapObject* BarnMapObject::create(const std::string& animationName, int stage) {
    auto* const barn = createSingletonMapObject<BarnMapObject>(animationName);
    if (barn) barn->initialization(stage);
    return barn;
}

BarnMapObject::BarnMapObject() : StorageMapObject("barn") {}

BarnMapObject::~BarnMapObject() = default;

void BarnMapObject::initialization(int stage) {
    stage_ = stage;
    getAnimation()->setAllowToDestroyLazySpites(false);
    limiter_ = getAnimation()->getBatch()->getSprite(formatString("depot_%d_progress_limiter.png", stage));
    limiterPlaced_ = false;
    updateFilledBarn();
}

void BarnMapObject::setBarnFillPercent(float fill) {
    if (!limiter_) return;
    const engine::Point position = limiterPosition(stage_, fill);
    // The first placement after initialization jumps; later ones glide from wherever the marker
    // is.
    if (!std::exchange(limiterPlaced_, true)) return limiter_->setPosition(position);
    limiter_->stopAllActions();
    limiter_->runAction(engine::MoveTo::create(kGlideSeconds, position));
}

void BarnMapObject::playWithGauge(const std::string& name, bool once, const BoundCallPtr& callback) {
    if (limiter_) {
        // Without clean-up, so that a glide goes on.
        limiter_->removeFromParent(false);
        // With no parent for this animation the marker stays detached, kept alive by limiter_
        // until a later call.
        if (Node* const parent = getGaugeParent(name)) parent->addChild(limiter_.get());
    }
    playAnimation(name, once, callback);
}

void BarnMapObject::presentTo(BarnSilo& window) { window.setCurrentBarn(this); }
