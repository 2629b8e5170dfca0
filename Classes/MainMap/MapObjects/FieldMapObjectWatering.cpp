/*
 * Lets rain bring the finish time of the crop forward, one tick a second. startWater() decides
 * between a demonstration, a real watering and none; waterTimer() counts the seconds, and
 * processWatering() applies them and, at the end, reports them in a single message. All of it
 * shares watering_, which forgetWatering() resets together with the timer. The product's remaining
 * rain effect is lowered only at that end, so during a watering it stands for the whole allowance.
 */
#include "Classes/MainMap/MapObjects/FieldMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapObjects/WaterClock.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"

#include <algorithm>

static constexpr int kClockZ = 101;
static constexpr int kDemonstrationSeconds = 3;

productInfo* FieldMapObject::getProduct() const {
    const auto record = getObjectData();
    return record ? record->changeProductAtSlot(kSlot) : nullptr;
}

void FieldMapObject::startWater() {
    const AButton* const button = getButtons()->getButtonByTag(getObjectId());
    if (!button || !button->getIsEnabled() || !crop_ || watering_.isOn) return;
    // Resets the whole state, so it has to come before isOn is set.
    forgetWatering();
    // Also when the rain can do nothing for the crop: it isn't asked again until the cloud has left.
    watering_.isOn = true;
    UserController& user = *UserController::instance();
    if (TutorialManager::instance()->isActive() && !user.getIsRainShown()) return startDemonstration();

    productInfo* const product = getProduct();
    if (!product || getObjectData()->isSlotReady(kSlot)) return;
    const EnvConfig& weather = user.getEnvConfig();
    const int harvestTime = RecipeData::instance()->getRecipeForId(product->recipeId)->getHarvestTime();
    watering_.finishTimeBefore = product->hTime;
    // The effect is a percentage of the growing time: 600 seconds at 0.5 give 3 seconds of growth
    // for each second of rain.
    watering_.growth.perSecond = static_cast<float>(harvestTime) * weather.rainEffectPerSecond / 100;
    if (watering_.growth.perSecond <= 0 || user.getRainData().growSeconds == 0) return;

    const int allowed = weather.getMaxWaterTime();
    // A negative rest means that no rain has been counted for this product yet, so it gets the
    // full amount.
    if (product->rainGrowEffectLeft < 0) product->rainGrowEffectLeft = watering_.growth.of(allowed);
    // The clock goes on where earlier rain left off: with 60 seconds allowed and a rest worth 45,
    // it starts at 15.
    const int used = allowed - watering_.growth.secondsFor(product->rainGrowEffectLeft);
    if (used < 0 || product->rainGrowEffectLeft == 0) return;
    startWaterTimer(&FieldMapObject::waterTimer, used, allowed);
}

void FieldMapObject::waterTimer() {
    ++watering_.seconds;
    processWatering();
}

void FieldMapObject::processWatering() {
    productInfo* const product = getProduct();
    if (watering_.seconds == 0 || !product) return;
    const int now = serverTime();
    RainData& rain = UserController::instance()->getRainData();
    const int allowance = watering_.growth.secondsFor(product->rainGrowEffectLeft);
    const int seconds = std::min(allowance, watering_.seconds);
    if (rain.growSeconds >= 1 && watering_.growth.of(seconds) >= 1 && product->hTime > now) {
        watering_.effectiveSeconds = seconds;
        // Counted from the finish time before the watering and from all seconds so far, so
        // roundings don't add up from tick to tick. If 5 seconds are worth 15, the crop is ripe 15
        // seconds earlier than at the start.
        product->hTime = watering_.finishTimeBefore - watering_.growth.of(seconds);
        updatePhases();
        rain.setGrowSeconds(rain.growSeconds - 1);
    }
    // As soon as one condition fails, the watering is settled below in the same tick. The last
    // grow second, spent just above, ends it this way.
    if (watering_.isOn && allowance >= 1 && rain.growSeconds >= 1 && product->hTime > now && rain.till >= now)
        return;

    // Only seconds that have moved the finish time are reported and taken from the rest.
    if (const int effective = watering_.effectiveSeconds; effective >= 1) {
        ServerConnection::instance()->rainWaterBed(getObjectId(), effective);
        product->rainGrowEffectLeft =
            std::max(0, product->rainGrowEffectLeft - watering_.growth.of(effective));
    }
    forgetWatering();
}

void FieldMapObject::stopWater() {
    // Has to be off before processWatering(), which would otherwise return without reporting while
    // the rain could still go on.
    watering_.isOn = false;
    // A demonstration that has only just begun is ended by its first tick.
    if (watering_.isDemonstration && watering_.seconds == 0) return;
    if (crop_ && !watering_.isDemonstration) processWatering();
    forgetWatering();
}

void FieldMapObject::tellServer() {
    if (!watering_.isDemonstration) stopWater();
}

void FieldMapObject::startDemonstration() {
    watering_.isDemonstration = true;
    TutorialManager::instance()->onStartWatering();
    startWaterTimer(&FieldMapObject::demoWatering, 0, kDemonstrationSeconds);
}

void FieldMapObject::demoWatering() {
    if (++watering_.seconds < kDemonstrationSeconds && watering_.isOn) return;
    // Only the timer ends. The state remains a demonstration until it is forgotten, so nothing of
    // it is sent to the server.
    stopWaterTimer();
    TutorialManager::instance()->onStopWatering();
}

void FieldMapObject::restorePlant(int finishTime) {
    if (productInfo* const product = getProduct()) {
        product->hTime = finishTime;
        updatePhases();
    }
    forgetWatering();
}

void FieldMapObject::startWaterTimer(void (FieldMapObject::*tick)(), int secondsGone, int secondsInAll) {
    if (!waterClock_) {
        waterClock_ = WaterClock::create();
        addChild(waterClock_, kClockZ);
    }
    waterClock_->show(secondsGone, secondsInAll);
    waterTimer_ = callEvery(1, this, tick);
}

void FieldMapObject::stopWaterTimer() {
    if (!waterTimer_) return;
    cancelCall(std::exchange(waterTimer_, nullptr));
    // The clock exists here, because the timer is set only after startWaterTimer() has made it.
    waterClock_->hide();
}

void FieldMapObject::forgetWatering() {
    stopWaterTimer();
    watering_ = {};
}
