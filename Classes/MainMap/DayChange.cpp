#include "Classes/MainMap/DayChange.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/MainMap/MapScenery.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "engine/graphics/TextureCache.h"

using engine::Node;

static constexpr float kStepSeconds = 1 / 60.0f;
// In a step.
static constexpr int kNewPictures = 2;
static constexpr int kFollowers = 50;

static std::string takeLast(std::vector<std::string>& names) {
    std::string last = std::move(names.back());
    names.pop_back();
    return last;
}

bool DayChange::prepare() {
    if (!std::exchange(isPreparing_, true)) {
        const bool isNightAhead = !UserController::instance()->getIsNight();
        skeletons_ = SkeletAnimation::twinsOfThoseInUse(isNightAhead);
        atlases_ = MapScenery::atlasesFor(isNightAhead);
        goOn();
    }
    return skeletons_.empty() && atlases_.empty();
}

void DayChange::putOff() {
    if (isPreparing_) finish();
}

void DayChange::follow(const MapObjects& farm) {
    isPreparing_ = false;
    followerIds_.clear();
    for (const auto& [id, record] : farm) followerIds_.push_back(id);
    goOn();
}

void DayChange::goOn() {
    cancelCalls(this);
    callEvery(kStepSeconds, this, &DayChange::step);
}

void DayChange::step() {
    if (isPreparing_) {
        loadSome();
        if (prepare()) cancelCalls(this);
        return;
    }
    for (int i = 0; i < kFollowers && !followerIds_.empty(); ++i) {
        auto* const decoration = MapController::instance()->getObject<DecorMapObject>(followerIds_.back());
        if (decoration) decoration->followTimeOfDay();
        followerIds_.pop_back();
    }
    if (followerIds_.empty()) finish();
}

void DayChange::loadSome() {
    for (int i = 0; i < kNewPictures; ++i) {
        if (!skeletons_.empty()) {
            pictures_.emplace_back(SkeletAnimation::create(takeLast(skeletons_)));
        } else if (!atlases_.empty()) {
            pictures_.emplace_back(Node::create());
            Batch::create(pictures_.back().get(), takeLast(atlases_));
        }
    }
}

void DayChange::finish() {
    cancelCalls(this);
    isPreparing_ = false;
    skeletons_.clear();
    atlases_.clear();
    pictures_.clear();
    engine::TextureCache::instance().removeUnused();
}
