/*
 * Runs a factory through two lives. While the record has a finish time for the building, a site
 * skeleton hides the factory's own, and a timer watches for the end; a click on the finished site
 * unwraps it. After that updatePhases() shows whether it works or rests, lays out the finished
 * products in front, and calls itself again when the next product is due. The server clock decides
 * every stage, so the same methods serve a fresh start, a click, a harvest and a speed-up.
 */
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ProductionRules.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/MainMap/MapObjects/ReadyHighlight.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/ServerTime.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

using namespace engine;

static constexpr const char* kPath = "Classes/MainMap/MapObjects/ManufactureMapObject";
static constexpr int kMostReadyShown = 8;

// The queue that it shows is out of date.
static void closeFanOf(int objectId) {
    SowingFan* const fan = SowingFan::existing();
    // A fan that belongs to another object, or that is open after a speed-up, stays.
    if (fan && fan->getCurrentObjectId() == objectId && !fan->getIsAfterSpeedup()) fan->hideSowingFan();
}

ManufactureMapObject* ManufactureMapObject::create(const std::string& name) {
    return createMapObject<ManufactureMapObject>(name);
}

void ManufactureMapObject::start() {
    const auto record = getObjectData();
    if (!record) return reportErrorAt(kPath, 40, "start", "objectData == NULL");
    // Takes away the site and timer of an earlier start. Showing the factory has to come before
    // runBuilding(), which hides it again if there is still a site.
    buildingComplete();
    showOriginalObject();
    if (record->getFinishBuildingTime() > 0) runBuilding();
    updatePhases();
    ProductiveMapObject::start();
}

void ManufactureMapObject::onClick(Touch* touch) {
    const auto record = getObjectData();
    if (!record) return;
    // Three states: time left means a site at work, a finish time that has passed means a site to
    // unwrap, and a finish time of 0 means a working factory.
    if (getBuildingTimeLeft() > 0) {
        SoundController::instance()->playSound("BuildingClick");
        playBuildingAnimation("click_1", true,
                              BoundCallCreator::create(this, &ManufactureMapObject::updateBuildingPhases));
        return processClick(1);
    }
    ProductiveMapObject::onClick(touch);
    if (record->getFinishBuildingTime() > 0) return unwrap();
    processClick(1);
    playAnimation("click_1", true, BoundCallCreator::create(this, &ManufactureMapObject::updatePhases));
}

// --- The building site ---

int ManufactureMapObject::getBuildingTimeLeft() const {
    const auto record = getObjectData();
    // Negative once the time has passed, and far below 0 when no finish time is set, so callers
    // ask only whether anything is left.
    return record ? record->getFinishBuildingTime() - serverTime() : 0;
}

void ManufactureMapObject::runBuilding() {
    const auto record = getObjectData();
    if (!record) return reportErrorAt(kPath, 67, "runBuilding", "objectData == NULL");
    // Ends a former site and timer first, so a second call doesn't leave two of them.
    buildingComplete();
    if (SkeletAnimation* const own = getAnimation()) own->setVisible(false);
    buildingAnimation_ =
        MapSkeleton::create(formatString("build_stage_%dx%d", record->getWidth(), record->getHeight()));
    if (buildingAnimation_) addChild(buildingAnimation_);

    if (record->getFinishBuildingTime() < 1) return;
    updateBuildingPhases();
    // A site that is already finished needs no timer; it waits for the click in its last phase.
    if (getBuildingTimeLeft() > 0) buildTimer_ = callEvery(1, this, &ManufactureMapObject::updateBuildTimer);
}

void ManufactureMapObject::playBuildingAnimation(const std::string& name, bool once,
                                                 const BoundCallPtr& callback) {
    if (buildingAnimation_) buildingAnimation_->playAnimation(name, once, callback);
}

void ManufactureMapObject::updateBuildingPhases() {
    getBuildingTimeLeft() > 0 ? playBuildingDefaultAnimation() : playBuildingAnimation("phase_2");
}

void ManufactureMapObject::updateBuildTimer() {
    if (!getObjectData() || getBuildingTimeLeft() > 0) return;
    // The timer ends itself at the first tick without time left, and the site turns to its
    // finished look.
    cancelCall(std::exchange(buildTimer_, nullptr));
    updateBuildingPhases();
}

Money ManufactureMapObject::getSpeedupPrice() const {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    const int left = getBuildingTimeLeft();
    // Nothing left to build, or no settings, costs 0 gold.
    if (left < 1 || !settings) return {0, Money::Gold};
    // A started hour is paid in full: if 90 minutes count as 2 started hours at a price of 5, the
    // speed-up costs 10.
    return {startedHours(left) * settings->at("buildFinishPriceByTime").intValue(),
            settings->at("buildFinishPriceType").intValue()};
}

bool ManufactureMapObject::speedupBuilding() {
    if (!GameLogic::instance()->speedupBuilding(getObjectId())) return false;
    // Called directly, so the site changes at once and not at the next tick.
    updateBuildTimer();
    return true;
}

void ManufactureMapObject::unwrap() {
    // A last tick would break off the animation, and the site would stay.
    cancelCall(std::exchange(buildTimer_, nullptr));
    playBuildingAnimation("click_2", true,
                          BoundCallCreator::create(this, &ManufactureMapObject::buildingComplete));
    // The factory appears while the site is still playing its end; the site itself goes only with
    // the callback above, so there is no moment without either.
    callLater(0.3f, this, &ManufactureMapObject::showOriginalObject);
    GameLogic::instance()->completeBuilding(getObjectId());
    FacebookShareController::instance()->share(ShareBuildingIsBuilt, "", ShareAsksPlayer);
}

void ManufactureMapObject::buildingComplete() {
    cancelCall(std::exchange(buildTimer_, nullptr));
    // Cleared before the removal, so a further call finds nothing to remove.
    if (SkeletAnimation* const site = std::exchange(buildingAnimation_, nullptr)) site->removeFromParent();
}

void ManufactureMapObject::showOriginalObject() {
    if (SkeletAnimation* const own = getAnimation()) own->setVisible(true);
}

// --- At work ---

void ManufactureMapObject::harvest(int slot, int recipeId) {
    showDrop(slot, recipeId, 0);
    // Takes the harvested product out of the row of icons and sets the next call anew.
    updatePhases();
}

ProductiveMapObject::Phase ManufactureMapObject::getCurrentPhase(int) {
    if (const auto record = getObjectData()) {
        // The first unfinished product in the queue decides; the slot asked for doesn't matter.
        // With a finish at 1030 and a clock at 1000 the result is phase 2 with 30 seconds to go.
        for (const productInfo& product : record->getProducts())
            if (product.recipeId != 0 && product.hTime > serverTime())
                return {2, product.hTime - serverTime()};
    }
    // Idle: the -1 keeps updatePhases() from planning another call.
    return {1, -1};
}

void ManufactureMapObject::updatePhases() {
    const auto record = getObjectData();
    if (!record) return reportErrorAt(kPath, 200, "updatePhases", "data == NULL");
    const Phase phase = getCurrentPhase(1);
    playAnimation("phase_" + std::to_string(phase.number));
    updateReadyProducts(*record);

    // Clicks and harvests come here too, so the former call is dropped to leave one at most. With
    // 30 seconds to go the next one comes after 31, when the product is surely done.
    cancelCall(std::exchange(updateCall_, nullptr));
    if (phase.secondsToNext < 1) return;
    updateCall_ =
        callLater(static_cast<float>(phase.secondsToNext + 1), this, &ManufactureMapObject::updatePhases);
}

void ManufactureMapObject::updateReadyProducts(const MapObjectDataBase& record) {
    // Products already taken out of the queue come first, then the finished slots in their order.
    std::vector<int> ready = record.getProduced();
    for (int slot = 1; slot <= record.getSlotsCount(); ++slot) {
        const productInfo& product = *record.getProductAtSlot(slot);
        // A finish time equal to the clock counts as ready, just where getCurrentPhase() stops
        // counting it as work.
        if (product.recipeId == 0 || product.hTime > serverTime()) continue;
        ready.push_back(product.recipeId);
        closeFanOf(record.objectId);
    }

    // The holders stay and are only emptied, so each index keeps its node and its depth.
    for (Node* const holder : readyHolders_) holder->removeAllChildren();
    for (int index = 0; index < std::ssize(ready) && index < kMostReadyShown; ++index) {
        // Holders are added one by one as needed. The first gets z 7 and the eighth 0, so earlier
        // products lie in front; any beyond eight are not shown.
        if (index == std::ssize(readyHolders_))
            readyHolders_.push_back(addTo(this, Node::create(), at(0, 0).z(kMostReadyShown - 1 - index)));
        updateFinishedProduct(ready[index], index);
    }
}

// In two rows that part from the door.
void ManufactureMapObject::updateFinishedProduct(int recipeId, int index) {
    const std::string picture = recipeIcon(recipeId);
    if (picture.empty()) return;
    if (!glowBatch_) glowBatch_ = addBatch(this, "Interface");
    if (!iconBatch_) iconBatch_ = addBatch(this, "Icons");
    Node* const holder = readyHolders_[index];
    // Only the foremost product gets the highlight.
    if (index == 0) addReadyHighlight(holder, glowBatch_);
    Sprite* const icon = addPicture(holder, iconBatch_, picture, at(0, 0).z(100));
    const auto [width, height] = icon->getContentSize();
    // Brings icons of different sizes to one width for the device: with a target of 100, an icon
    // 200 wide is scaled by 0.5. An empty picture would divide by zero.
    if (width > 0) icon->setScale(byDevice(100, 60, 30) / width);

    // Even indices go right and odd ones left, each pair a step higher. For an icon of 120 by 110
    // and a frame 200 high, index 5 is in row 2, at x = -30 - 60 = -90 and y = 40 - 60 = -20;
    // index 4 is at x = 30 + 80 = 110.
    const auto row = static_cast<float>(index / 2);
    holder->setPosition({index % 2 == 0 ? width / 4 + row * width / 3 : -width / 4 - row * width / 4,
                         row * height / 5.5f - 0.3f * visibleFrame().size.height});
}
