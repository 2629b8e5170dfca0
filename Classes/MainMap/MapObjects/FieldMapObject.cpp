/*
 * Shows a bed whose crop is a skeleton of its own above the soil. onRecipeAdded() makes the crop,
 * getCurrentPhase() derives its stage from the product's finish time, and showPhase() plays that
 * stage or removes the crop. harvest() hands the crop over to harvestedCrop_ for its last
 * animation, and onHarvestComplete() gets rid of it later. Whatever ends the life of the crop or
 * of the bed also drops the watering state, whose timer would otherwise go on ticking.
 */
#include "Classes/MainMap/MapObjects/FieldMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/ServerTime.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"

#include <algorithm>

static constexpr int kCropZ = 100;

static int wholeSecondsOf(const SkeletAnimation& animation) {
    constexpr int framesPerSecond = 24;
    // Rounds down: 60 frames give 2 seconds.
    return animation.getLongestLayerFramesCount() / framesPerSecond;
}

static void playIfNamed(const std::string& sound) {
    if (!sound.empty()) SoundController::instance()->playSound(sound);
}

FieldMapObject* FieldMapObject::create(const std::string& name) {
    return createMapObject<FieldMapObject>(name);
}

FieldMapObject::FieldMapObject() { AnimatedMapObject::setFrameUsing(false); }

void FieldMapObject::start() {
    playAnimation("default");
    forgetWatering();
    // The crop that it finds was not sown just now.
    sowingSound_.clear();
    ProductiveMapObject::start();
    loadSounds();
}

void FieldMapObject::loadSounds() {
    const auto record = getObjectData();
    const NQ::NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    if (!artikul) return;
    const DataHolder& data = *DataHolder::instance();
    sowingSound_ = data.getSoundNameById(artikul->at("typeInfo").at("sowingSound").toStr());
    collectingSound_ = data.getSoundNameById(artikul->at("typeInfo").at("collectingSound").toStr());
}

void FieldMapObject::removeFromMap() {
    // Reports the watering so far to the server. It returns early for a demonstration without a
    // tick, so the state still has to be dropped below.
    stopWater();
    // Its calls end here.
    forgetWatering();
    ProductiveMapObject::removeFromMap();
}

void FieldMapObject::onClick(engine::Touch* touch) {
    ProductiveMapObject::onClick(touch);
    processClick(kSlot);
}

void FieldMapObject::onRecipeAdded(int slot) {
    const auto record = getObjectData();
    if (!record) {
        return reportErrorAt("Classes/MainMap/MapObjects/FieldMapObject", 77, "onRecipeAdded",
                             "object data is NULL");
    }
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(record->getProductAtSlot(slot)->recipeId);
    const std::string name = DataHolder::instance()->getGraphicNameById(recipe.getModel());
    if (name.empty()) return;
    // From here on crop_ is null or new, also when no skeleton can be made. Without a graphic name
    // the old crop has stayed.
    removeCrop();
    crop_ = MapSkeleton::create(name);
    if (!crop_) return;
    addChild(crop_, kCropZ);
    crop_->setFlipX(record->isFlipped);
    crop_->setIsUpdateAnimationSprites(getIsOnScreen());
    playIfNamed(sowingSound_);
}

void FieldMapObject::removeCrop() {
    if (crop_) std::exchange(crop_, nullptr)->removeFromParent();
}

ProductiveMapObject::Phase FieldMapObject::getCurrentPhase(int slot) {
    const auto record = getObjectData();
    const productInfo* const product = record ? record->getProductAtSlot(slot) : nullptr;
    if (!product || record->isSlotEmpty(slot)) return {};
    const int timeLeft = secondsUntil(product->hTime);
    // At the finish time itself, with 0 seconds left, the crop already counts as ripe.
    if (timeLeft < 1) return {kRipePhase};
    const auto phase = findGrowingPhase(slot, timeLeft);
    // A second more, so that the server clock has surely crossed by then.
    return phase ? Phase{phase->number, phase->secondsToNext + 1} : Phase();
}

void FieldMapObject::showPhase(int, int phase) {
    if (!crop_) return;
    if (phase == 0) {
        removeCrop();
    } else {
        // Must be read before playAnimation(), which gives the crop an animation. Only a crop that
        // has not played yet starts at a random frame; later phases start normally.
        const bool isNew = crop_->getAnimationId().empty();
        crop_->playAnimation("phase_" + std::to_string(phase), false);
        // Neighbours don't sway in step.
        if (isNew)
            crop_->seekToFrame(static_cast<int>(randomFraction() * crop_->getShortestLayerFramesCount()));
    }
    updateSelfRect();
}

void FieldMapObject::harvest(int slot, int recipeId) {
    // Pending calls and the watering go first, so that no tick works on a crop that is being taken
    // away.
    cancelCalls(this);
    forgetWatering();
    if (!crop_) return;
    // The weak reference leaves crop_ free, so a new crop can be sown while the old one still
    // plays its end.
    harvestedCrop_ = crop_;
    std::exchange(crop_, nullptr)->playAnimation("phase_5", true);
    // The delay is the length of the bed's own animation, not of the crop's, or 0 without one.
    showDrop(slot, recipeId, getAnimation() ? wholeSecondsOf(*getAnimation()) : 0);
    playIfNamed(collectingSound_);
}

void FieldMapObject::onHarvestComplete() {
    SkeletAnimation* const crop = harvestedCrop_.get();
    if (!crop) return;
    // It has hidden itself well before, also on a slow device.
    const auto lifetime = static_cast<float>(wholeSecondsOf(*crop) + 2);
    // A crop of 48 frames lasts 2 whole seconds and is removed after 4. The action runs on the
    // crop itself, so a crop that goes earlier takes it along.
    crop->runAction(
        engine::Sequence::create({engine::Delay::create(lifetime), engine::RemoveSelf::create()}));
}

void FieldMapObject::setFlipX(bool flip) {
    if (crop_) crop_->setFlipX(flip);
    // The harvested crop may still be playing next to a new one, so both are turned.
    if (harvestedCrop_) harvestedCrop_.get()->setFlipX(flip);
    ProductiveMapObject::setFlipX(flip);
}

engine::Rect FieldMapObject::visibleFrame() {
    engine::Rect frame = ProductiveMapObject::visibleFrame();
    if (!crop_) return frame;
    const engine::Rect crop = crop_->frame();
    // With the origin kept, this height puts the middle of the frame at the middle of the crop,
    // but it never falls below that of the soil. Soil from -50 with height 100 and a crop from -20
    // with height 120 give 120 + 2 * 30 = 180, so both middles are at 40.
    frame.size.height = std::max(frame.size.height, crop.size.height + 2 * (crop.origin.y - frame.origin.y));
    return frame;
}

void FieldMapObject::drawBranch() {
    ProductiveMapObject::drawBranch();
    if (crop_) crop_->setIsUpdateAnimationSprites(getIsOnScreen());
}
