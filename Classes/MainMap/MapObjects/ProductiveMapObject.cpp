/*
 * Takes the goods in an object's slots through their growing phases and shows what a harvest
 * brings. Adding a recipe turns its harvest time into a list of thresholds for the slot, in which
 * findGrowingPhase looks up a time left. updatePhase shows what getCurrentPhase reports and books
 * a call to itself for the moment that phase ends, so nothing is polled in between. A subclass
 * brings phases to life by overriding getCurrentPhase, showPhase and getGrowPhasesCount. Harvests
 * go their own way through showDrop, which credits league eggs and sends each gain flying.
 */
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/Resource.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/RatingController.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

using engine::Point;

static constexpr const char* kPath = "Classes/MainMap/MapObjects/ProductiveMapObject";
static constexpr float kDropInterval = 0.5f; // seconds

// Empty when there is none.
static std::string ratingEggIcon() {
    const DataHolder& data = *DataHolder::instance();
    if (!data.ratingEggSettings) return "";
    if (!data.resources) {
        reportErrorAt(kPath, 158, "showDrop", "resources is NULL");
        return "";
    }
    return resourceIcon(data.ratingEggSettings->at("resourceId").intValue());
}

void ProductiveMapObject::start() {
    // The thresholds must exist before phases are looked up. updatePhases then also reaches the
    // empty slots, which addRecipe leaves without an update.
    setProducts();
    updatePhases();
    AnimatedMapObject::start();
}

void ProductiveMapObject::processClick(int slot) {
    SowingFan::instance()->showForObject(getObjectId(), slot);
}

int ProductiveMapObject::getSlotsCount() const {
    const auto record = getObjectData();
    // Without a record there are no slots, so the loops over them do nothing.
    return record ? record->getSlotsCount() : 0;
}

void ProductiveMapObject::setProducts() {
    for (int slot = 1; slot <= getSlotsCount(); ++slot) addRecipe(slot);
}

void ProductiveMapObject::addRecipe(int slot) {
    const auto record = getObjectData();
    const productInfo* const product = record ? record->getProductAtSlot(slot) : nullptr;
    if (!product) return;
    // Nothing is growing here. The old thresholds go, so that findGrowingPhase finds no phase for
    // this slot.
    if (product->recipeId < 1 || product->hTime < 1) {
        thresholds_.erase(slot);
    } else {
        const Recipe& recipe = *RecipeData::instance()->getRecipeForId(product->recipeId);
        // There is one change fewer than there are phases, as the last phase, the ripe one, does
        // not end by itself.
        createPhaseIntervals(slot, recipe.getHarvestTime(), getGrowPhasesCount() - 1);
        onRecipeAdded(slot);
    }
    updatePhase(slot);
}

// For 100 seconds and 3 changes the step is 100 / 3 = 33 and the thresholds are 67, 34 and 0, so
// the phases last 33, 33 and 34 seconds.
void ProductiveMapObject::createPhaseIntervals(int slot, int harvestTime, int changes) {
    // Stops a class with a single phase before the division by zero below.
    if (changes == 0) return reportErrorAt(kPath, 70, "createPhaseIntervals", "numPhases == 0");
    std::vector<int>& thresholds = thresholds_[slot];
    thresholds.clear();
    // The last phase gets the seconds that the division leaves over.
    for (int change = 1; change <= changes; ++change)
        thresholds.push_back(change == changes ? 0 : harvestTime - change * (harvestTime / changes));
}

std::optional<ProductiveMapObject::Phase> ProductiveMapObject::findGrowingPhase(int slot,
                                                                                int timeLeft) const {
    const auto found = thresholds_.find(slot);
    if (found == thresholds_.end()) return {};
    int number = 1;
    for (const int threshold : found->second) {
        // With thresholds 67, 34 and 0 and 50 seconds left, 34 is the first one below, which gives
        // phase 2 with 16 seconds to go. Exactly 67 left is already phase 2, and 0 left matches
        // none.
        if (threshold < timeLeft) return Phase{number, timeLeft - threshold};
        ++number;
    }
    return {};
}

void ProductiveMapObject::updatePhases() {
    for (int slot = 1; slot <= getSlotsCount(); ++slot) updatePhase(slot);
}

void ProductiveMapObject::updatePhase(int slot) {
    // At most one call is booked per slot. An update from elsewhere, such as a speedup or a
    // reconnect, replaces the one that is still waiting.
    if (const auto pending = phaseCalls_.extract(slot)) cancelCall(pending.mapped());
    const Phase phase = getCurrentPhase(slot);
    showPhase(slot, phase.number);
    if (phase.secondsToNext < 1) return;
    phaseCalls_[slot] =
        callLater(static_cast<float>(phase.secondsToNext), this, &ProductiveMapObject::updatePhase, slot);
}

Point ProductiveMapObject::getPosOfDrop(int) {
    return MainMap::instance()->getScreenCoordsOfObject(this) - NQDefine::getScreenCenter();
}

void ProductiveMapObject::dropResources(const std::map<int, int>& resources, float& offset, Point from,
                                        float base) {
    // The gap is per kind of goods, whatever the count. Three kinds with base 2 and offset 0 start
    // at 2, 2.5 and 3 seconds and leave the offset at 1.5.
    for (const auto& [id, count] : resources) {
        DropController::instance()->displayDropResource({id, count}, from, base + offset);
        offset += kDropInterval;
    }
}

void ProductiveMapObject::showDrop(int slot, int recipeId, int delay) {
    if (!getCellPlaceholder()) return;
    UserController& user = *UserController::instance();
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(recipeId);
    const Point point = getPosOfDrop(slot);
    const auto wait = static_cast<float>(delay);
    // Shared by both calls of dropResources, so the extra goods queue up behind those of the
    // recipe.
    float offset = 0;
    const auto drop = [&](_DropType type, const std::string& icon, int count) {
        // Lets the calls below pass a zero count or a missing icon without checks of their own.
        if (count < 1 || icon.empty()) return;
        DropController::instance()->displayDropAnimation(type, point, icon, count, wait, 1, {});
    };

    // Taken from the handler before the league's time is checked. When none is left, the eggs are
    // neither added nor shown.
    const int eggs = RatingEggHandler::instance()->takeEggs(getObjectId(), slot);
    if (eggs >= 1 && LeagueUtils::getEggLeagueRemainTime() >= 1) {
        user.getLeagueData(RatingType::Eggs).addValue(eggs);
        drop(DropEggLeague, ratingEggIcon(), eggs);
    }
    drop(DropRating, "icon_rating.png", RatingController::action(RatingAction::Harvest, recipeId));
    dropResources(recipe.getProduction(), offset, point, wait);
    drop(DropExp, "exp_star.png", recipe.getHarvestExp());

    if (user.haveResourceDrop()) {
        dropResources(user.getDropResourceInfo(), offset, point, wait);
        // Only after the goods have been read for display. The local record and the server are
        // both told, so that the same drop is not handed out twice.
        user.takeResourceDrop();
        ServerConnection::instance()->takeResourceDrop();
    }
    user.takeCollectionItemsDrops(point);
    onHarvestComplete();
}
