/*
 * Spreads the cost of a day change over many short steps of one repeated call. While preparing, a
 * step loads atlases into pictures_; after follow, a step moves running skeletons over to the new
 * time of day. The flag isPreparing_ decides which of the two a step does. Both end in finish,
 * which lets go of the pictures.
 */
#include "Classes/MainMap/DayChange.h"

#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/MainMap/MapScenery.h"
#include "Classes/SkeletAnimation/SkeletAnimationTicker.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "engine/graphics/TextureCache.h"

static constexpr float kStepSeconds = 1 / 60.0f;
// In a step.
static constexpr int kNewAtlases = 2;
static constexpr int kFollowers = 50;

bool DayChange::prepare() {
    // Only the first call gathers the atlases; later ones just report whether the list is used up.
    if (!std::exchange(isPreparing_, true)) {
        const bool isNightAhead = !UserController::instance()->getIsNight();
        atlases_ = MapSkeleton::atlasesFor(isNightAhead);
        for (std::string& atlas : MapScenery::atlasesFor(isNightAhead)) atlases_.push_back(std::move(atlas));
        goOn();
    }
    return atlases_.empty();
}

void DayChange::putOff() {
    // Once follow has cleared the flag, a call here leaves the skeletons' steps running.
    if (isPreparing_) finish();
}

void DayChange::follow() {
    isPreparing_ = false;
    followersLeft_ = SkeletAnimationTicker::instance().getRunning().size();
    goOn();
}

const Batch* DayChange::picturesOf(const std::string& atlas) {
    engine::Ref<Batch>& pictures = pictures_[atlas];
    // A missing atlas leaves null in the map, so the next request tries again.
    if (!pictures) pictures = Batch::create(engine::Node::create(), atlas);
    return pictures.get();
}

void DayChange::goOn() {
    cancelCalls(this);
    callEvery(kStepSeconds, this, &DayChange::step);
}

void DayChange::step() {
    if (isPreparing_) {
        for (int i = 0; i < kNewAtlases && !atlases_.empty(); ++i) {
            picturesOf(atlases_.back());
            atlases_.pop_back();
        }
        // The steps stop but the flag stays, so prepare goes on answering true without loading
        // anew.
        if (atlases_.empty()) cancelCalls(this);
        return;
    }
    // From the last one on, as those that are left move up when others go.
    const std::vector<SkeletAnimation*>& running = SkeletAnimationTicker::instance().getRunning();
    // Skeletons may have gone since the last step, and the index must stay within the list.
    followersLeft_ = std::min(followersLeft_, running.size());
    // With 120 running, three steps handle 50, 50 and 20.
    for (int i = 0; i < kFollowers && followersLeft_ > 0; ++i) {
        if (auto* const skeleton = dynamic_cast<MapSkeleton*>(running[--followersLeft_]))
            skeleton->followTimeOfDay();
    }
    if (followersLeft_ == 0) finish();
}

void DayChange::finish() {
    cancelCalls(this);
    isPreparing_ = false;
    atlases_.clear();
    // The batches must go first, as textures that they still hold would count as used.
    pictures_.clear();
    engine::TextureCache::instance().removeUnused();
}
