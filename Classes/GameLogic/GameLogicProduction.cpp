/*
 * Starts, harvests and speeds up production in the slots of map objects. Each action first makes
 * its checks, then changes the player's record and lastly notifies the ActionsProtocol listeners.
 * A product's hTime is the server time at which it ends. Factories work through their slots as a
 * queue and are harvested from a separate store of produced recipes, while other objects keep a
 * product in its slot until the harvest. A harvested tree goes straight on to its next stage.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ProductionRules.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/GameLogic/ActionsProtocol.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

using Listeners = ObserversContainer<ActionsProtocol>;

static constexpr const char* kNoSlots = "object hasn't slots";

static bool isFactory(const MapObjectDataBase& record) { return record.typeChoice == "manufacture"; }

// Null for an id that the tables don't know.
static const Recipe* findRecipe(int id) {
    const Recipe* const recipe = RecipeData::instance()->getRecipeForId(id);
    return recipe->getId() != 0 ? recipe : nullptr;
}

// Starting and harvesting both reckon with this time, so the end set for a product and the later
// step of the production time agree.
static int timeInFactory(const MapObjectDataBase& factory, const Recipe& recipe) {
    return timeInFactory(recipe.getHarvestTime(), factory.getProductionSpeedup());
}

// Looks backwards for the nearest filled slot and starts behind its end, skipping empty ones: for
// slot 4, with slot 3 empty and slot 2 filled, the end of slot 2 counts. With nothing before it,
// as for slot 1, production starts at the current server time.
static int startInQueue(const MapObjectDataBase& factory, int slot) {
    for (int before = slot - 1; before >= 1; --before) {
        if (!factory.isSlotEmpty(before))
            return startBehind(factory.getProductAtSlot(before)->hTime, serverTime(),
                               settingIn(&DataHolder::settings, "quickReloadPeriod"));
    }
    return serverTime();
}

// The one that would be harvested, or 0. A factory gives only what has left its queue.
static int finishedRecipeId(const MapObjectDataBase& record, int slot) {
    // For a factory, a slot below 1 means the store of produced recipes. Slots from 1 up are still
    // in the queue and give 0.
    if (isFactory(record)) return slot < 1 ? record.getProducedRecipe() : 0;
    return record.isSlotReady(slot) ? record.getProductAtSlot(slot)->recipeId : 0;
}

// The recipe with which a tree goes on by itself. 0 after its last stage, and for other objects.
static int nextStageId(const MapObjectDataBase& record) {
    if (record.typeChoice != "tree") return 0;
    const std::vector<int> stages = record.getRecipes();
    const int stage = record.getCurrentStage();
    // The current stage serves as the index of the next recipe: with three recipes, stage 1 gives
    // the second one and stage 3 gives 0.
    return stage < std::ssize(stages) ? stages[stage] : 0;
}

bool GameLogic::startProduction(int objectId, int recipeId, int slot) {
    UserController& user = *UserController::instance();
    const auto record = user.getMapObjectDataForObjectId(objectId);
    if (!record || !record->haveSlots()) {
        reportError(kNoSlots);
        return false;
    }
    // Null stands for a slot that the object doesn't have; the lines below rely on this check.
    if (!record->getProductAtSlot(slot)) return false;
    // Any hTime other than 0 keeps the slot taken, even one that has passed, so a finished product
    // has to be harvested first.
    if (record->getProductAtSlot(slot)->hTime != 0) {
        reportError("slot not emply");
        return false;
    }
    const Recipe* const recipe = findRecipe(recipeId);
    if (!recipe) return false;
    const MapController& map = *MapController::instance();
    // This comes last among the checks because it takes the goods: a refusal further up costs the
    // player nothing.
    if (!user.takeResources(recipe->getCosts())) {
        NotEnoughRes::show({map.getObjectFromContainer(objectId), recipeId, 1, NotEnoughToProduce});
        return false;
    }

    // A factory counts from the end of the queue and uses its own speed: a start at 1000 and 60
    // seconds of work give 1060. Other objects start now, with a time that may depend on the
    // tutorial step.
    const int end = isFactory(*record) ? startInQueue(*record, slot) + timeInFactory(*record, *recipe)
                                       : serverTime() + lesson::secondsInYard(user.getTutorialStep(),
                                                                              recipe->getHarvestTime());
    *record->changeProductAtSlot(slot) = {end, recipeId};
    Listeners::notify(&ActionsProtocol::startProduction, objectId, recipeId, slot);
    // The record is complete by now. The object on the map may be missing or of another kind, and
    // then only the record changes.
    if (auto* const producer = map.getObject<ProductiveMapObject>(objectId)) producer->addRecipe(slot);
    StatisticsManager::instance()->addStatistics("RECIPE_START", recipeId, 1);
    return true;
}

bool GameLogic::harvestProduction(int objectId, int slot) {
    UserController& user = *UserController::instance();
    const auto record = user.getMapObjectDataForObjectId(objectId);
    const Recipe* const recipe = record ? findRecipe(finishedRecipeId(*record, slot)) : nullptr;
    if (!recipe) return false;
    // The next stage has to be read before the slot is overwritten further down.
    const int nextId = nextStageId(*record);
    const Recipe* const next = findRecipe(nextId);
    // An id of 0 just means that no stage follows. Any other id without a recipe stops the
    // harvest, before the goods are handed out.
    if (nextId != 0 && !next) return false;
    // If the goods can't be added, the record is still untouched and the product remains to be
    // harvested.
    if (!user.addResources(recipe->getProduction(), false)) return false;

    StatisticsManager::instance()->addStatistics("RESOURCE_COLLECTED", recipe->getProduction());
    if (isFactory(*record)) {
        record->takeProducedRecipe();
        // Moves the factory's production time on by the work of the harvested recipe: 500 becomes
        // 560 for a recipe that takes 60 seconds there.
        record->setProductionTime(record->getProductionTime() + timeInFactory(*record, *recipe));
    } else {
        *record->changeProductAtSlot(slot) =
            next ? productInfo{serverTime() + next->getHarvestTime(), nextId} : productInfo();
    }
    Listeners::notify(&ActionsProtocol::harvestProduction, objectId, slot);
    return true;
}

bool GameLogic::speedupProduction(int objectId, int slot) {
    UserController& user = *UserController::instance();
    const auto record = user.getMapObjectDataForObjectId(objectId);
    if (!record) return false;
    if (!record->haveSlots()) {
        reportError(kNoSlots);
        return false;
    }
    productInfo* const product = record->changeProductAtSlot(slot);
    const Recipe* const recipe = product ? findRecipe(product->recipeId) : nullptr;
    // A product whose time is up, even in this very second, has nothing left to speed up and costs
    // nothing.
    if (!recipe || product->hTime <= serverTime()) return false;
    const Money price(recipe->getHarvestPrice(), Money::Brilliants);
    if (!ConfirmGoToBank::canPayElseOffer(price)) return false;

    // Slots further back in a factory were timed by the end of this one, see startInQueue().
    // Setting hTime alone, as for other objects, would leave them with their old times.
    if (isFactory(*record)) {
        record->speedupProduct(slot);
    } else {
        product->hTime = serverTime();
    }
    // Paid only after the product has changed; canPayElseOffer() has made sure of the money
    // before.
    user.takeMoney(price);
    Listeners::notify(&ActionsProtocol::speedupProduction, objectId, slot);
    return true;
}
