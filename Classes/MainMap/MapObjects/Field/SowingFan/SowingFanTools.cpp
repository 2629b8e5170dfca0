/*
 * Carries out what a tool of the fan does to an object on the map. tryApplyTool is the way in for
 * dragged and clicked tools: it checks that the object is of the same kind as the one the fan was
 * opened for, then passes it to harvest, sow, applyToTree or destroyDecoration. These ask
 * GameLogic first and change the object on the map only if it agrees. Many paths end in
 * hideSowingFan, so loops that may outlive the fan test isClosed() each time. The last three
 * methods serve the buttons shown after a long press and work on currentObjectId_.
 */
#include "Classes/Assistance/AssistanceManager.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/ConfirmDeletion.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/MainMap/MapObjects/TreeMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/Time.h"

#include <algorithm>

static void showOver(const BaseMapObject& object, const std::string& text, MessageType type) {
    MapMessageController::instance()->showOneInTime(text, object.getCellPlaceholder(), type, true);
}

// The object that the map was moving is gone.
static void endMovingOnMap() {
    MainMap::instance()->resetMoving();
    MainMap::instance()->unselectClickedObject();
}

static void postRequestForWater() {
    if (FacebookShareController::hasWall()) {
        FacebookShareController::instance()->share(ShareAskedHelpWatering, "", ShareAsksPlayer);
    } else {
        WindowManager::instance()->addWindow(ChoiceNetworkWindow::instance());
    }
}

void SowingFan::tryApplyTool(int objectId) {
    const RecordPtr target = UserController::instance()->getMapObjectDataForObjectId(objectId);
    if (!target) return;
    // The flag is cleared as it is read, so the arrow fades once and not again at each object the
    // tool passes. An object without a record does not count.
    if (std::exchange(arrowFadePending_, false)) fadeOutPressedArrow();
    if (!pressedItem_) return reportErrorIn(kPath, "clickedSowingButton is NULL");
    const RecordPtr current = getCurrentData();
    if (!current) return reportErrorIn(kPath, "object data not found");
    const std::string& kind = target->typeChoice;
    // A drag that began on a bed passes over trees and yards without effect.
    if (kind != current->typeChoice) return;

    const FanTool tool = pressedItem_->getTool();
    const bool isSown = kind == "bed" || kind == "yard";
    // Stays null for other kinds and when no such object is found. The branches below then do not
    // take harvesting or sowing, and the tool falls through to the later ones.
    auto* const producer = isSown || kind == "tree"
                               ? MapController::instance()->getObject<ProductiveMapObject>(objectId)
                               : nullptr;
    if (tool == ToolChestKey) {
        MapController::instance()->openChest();
        hideSowingFan();
    } else if (tool == ToolHarvest && producer) {
        // Beds and trees need only be of the same kind, but a yard must also have the same
        // artikul: a drag begun on artikul 7 leaves a yard with artikul 8 alone.
        if (kind != "yard" || target->getArtikulId() == current->getArtikulId()) harvest(*producer, *target);
    } else if (tool == ToolSow && producer) {
        // A tree is a producer too, but nothing is sown on it, so this branch ends here without
        // doing anything.
        if (isSown) sow(*producer, *target, pressedItem_->getRecipeId());
    } else if (kind == "tree") {
        // The tools for trees work only on the tree the fan was opened for, not on others met
        // during a drag.
        if (objectId != currentObjectId_) return;
        auto* const tree = MapController::instance()->getObject<TreeMapObject>(objectId);
        tree ? applyToTree(*tree, tool) : reportErrorIn(kPath, "error tree casting ");
    } else if (kind == "decoration" && tool == ToolDestroy) {
        destroyDecoration();
    }
}

// --- Sowing and harvesting ---

void SowingFan::harvest(ProductiveMapObject& object, const MapObjectDataBase& record) {
    for (int slot = 1; slot <= record.getSlotsCount() && !isClosed(); ++slot) {
        if (!record.isSlotReady(slot)) continue;
        // Read before harvesting, while the slot still holds its product; the object needs it
        // afterwards.
        const int recipeId = record.getProductAtSlot(slot)->recipeId;
        if (GameLogic::instance()->harvestProduction(record.objectId, slot)) {
            object.harvest(slot, recipeId);
        } else {
            // A refusal does not end the loop: a later slot may hold goods that go to another
            // storage.
            showFullStorageMessage(record, recipeId);
        }
    }
}

// Fills the empty slots of one object for as long as the stock lasts. Relies on pressedItem_ being
// set, which tryApplyTool has checked.
void SowingFan::sow(const ProductiveMapObject& object, const MapObjectDataBase& record, int recipeId) {
    // An object that cannot make this recipe is passed over without a message.
    if (std::ranges::count(record.getRecipes(), recipeId) == 0) return;
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(recipeId);
    // Asked once and then counted down here, one for each slot that is really started.
    int stock = RecipeData::instance()->getAvailableForSowingItemsCount(recipe);
    int sown = 0;
    int lacking = 0;
    for (int slot = 1; slot <= record.getSlotsCount() && !isClosed(); ++slot) {
        // Time 0 marks an empty slot; both growing and ripe ones are skipped.
        if (record.getProductAtSlot(slot)->hTime != 0) continue;
        if (stock < 1) {
            // Reached only if there was no stock to begin with, because using up the last of it
            // returns at once. With no stock and 3 empty slots lacking becomes 3; with a stock of
            // 2 and 4 empty slots two are filled and the fan closes.
            ++lacking;
        } else if (GameLogic::instance()->startProduction(record.objectId, recipeId, slot)) {
            ++sown;
            if (--stock == 0) return hideSowingFan();
        } else {
            reportErrorIn(kPath, "Cant sowing!!!");
        }
    }
    // Asks for enough to fill all the empty slots found, not just one.
    if (lacking > 0) return offerMissingGoods(&object, recipeId, lacking);
    if (sown == 0) return;
    // Here something was sown and some stock is left, so the fan stays open for the next object
    // and its counter has to follow.
    pressedItem_->setSowingItemsCount(stock, 1);
    displaySowingCosts(recipe.getCosts(), sown);
}

void SowingFan::offerMissingGoods(const BaseMapObject* object, int recipeId, int times) {
    NotEnoughRes::show(NotEnoughResInfo(object, recipeId, times, NotEnoughToProduce));
    // The dialog may not exist even after show(). It is given the place where the fan was opened,
    // before the fan closes.
    if (NotEnoughRes* const dialog = NotEnoughRes::existing())
        dialog->setSowingFantouchInScreenCoordsAtOpenTime(touchInScreenCoordsAtOpenTime_);
    hideSowingFan();
}

void SowingFan::displaySowingCosts(const std::map<int, int>& costs, int times) {
    // The costs fly from the pressed item, which has a place on the screen only while the fan is
    // open.
    if (isClosed()) return;
    const engine::Point from = MainMap::instance()->getScreenCoordsOfNodeInWindow(pressedItem_);
    DropController::instance()->displayCostAnimation(costs, times, from, nullptr);
}

void SowingFan::showFullStorageMessage(const MapObjectDataBase& record, int recipeId) {
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(recipeId);
    const std::string storage = UserController::instance()->getFullStorageName(recipe.getProduction());
    const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(record.objectId);
    // An empty name means that no storage is full, so the harvest failed for some other reason and
    // nothing is said.
    if (!object || storage.empty()) return;
    if (storage == "silo") showOver(*object, phrase("silo_is_full"), MessageSiloFull);
    if (storage == "barn") showOver(*object, phrase("barn_is_full"), MessageBarnFull);
    // Any name other than "silo" is treated as the barn here.
    AssistanceManager::instance()->processAction(storage == "silo" ? AssistanceSilo : AssistanceBarn,
                                                 NQTime());
}

// --- Trees and decorations ---

void SowingFan::applyToTree(TreeMapObject& tree, FanTool tool) {
    GameLogic& logic = *GameLogic::instance();
    switch (tool) {
    case ToolAskWater:
        // The tree shows its request only if the game accepted it; the fan closes either way.
        if (logic.askHelpForTree(currentObjectId_)) tree.askWater();
        return hideSowingFan();
    case ToolPostHelp:
        // Leaves the fan open; handlePressedButton closes it after a click, and handleEnd after a
        // drag.
        return postRequestForWater();
    case ToolRestoreTree:
        // Closes the fan only when the restoring is refused.
        return logic.restoreTree(currentObjectId_) ? tree.restore() : hideSowingFan();
    case ToolDestroy:
        if (logic.destroyObject(currentObjectId_)) tree.removeTree();
        return hideSowingFan();
    default:
        return;
    }
}

void SowingFan::destroyDecoration() {
    auto* const decoration = MapController::instance()->getObject<DecorMapObject>(currentObjectId_);
    if (!decoration) return;
    const int levelMin = settingIn(&DataHolder::settings, "destroyObjectLevelMin");
    // The level itself is enough: with a minimum of 10, a player of level 10 may clear and one of
    // level 9 is told the level needed.
    if (UserController::instance()->getLevel() < levelMin) {
        showOver(*decoration, phrase("available_by_level", phrase("locked_clearing"), levelMin),
                 MessageFanTool);
    } else if (GameLogic::instance()->destroyObject(currentObjectId_)) {
        decoration->removeDecor();
    }
    // Closes the fan whether the decoration was removed, refused or still locked.
    hideSowingFan();
}

// --- After a long press ---

void SowingFan::rotateCurrentObject() {
    auto* const object = MapController::instance()->getObject<AnimatedMapObject>(currentObjectId_);
    const CellPlaceholder* const lifted = object ? object->getMainMovingPlaceholder() : nullptr;
    // Only an object that is lifted for moving can be turned. The fan stays open, so it can be
    // turned again.
    if (!lifted) return;
    object->rotateObject();
    MainMap& map = *MainMap::instance();
    // Turning may change which cells are covered, so the map has to show anew whether the object
    // fits where it hangs.
    map.showCanPlaceMovingObject(map.getCellAtPos(lifted->getPosition()));
}

void SowingFan::putAwayCurrentObject() {
    const RecordPtr record = getCurrentData();
    auto* const object = MapController::instance()->getObject<AnimatedMapObject>(currentObjectId_);
    // If either is missing nothing is stored or sent, and the fan just closes.
    if (record && object) {
        UserController::instance()->addToObjectsStorage(record->getArtikulId());
        ServerConnection::instance()->moveToStorage(currentObjectId_);
        MapController::instance()->removeObjectFromMap(object);
        // Comes after the removal, so that the map does not go on holding an object that is no
        // longer there.
        endMovingOnMap();
    }
    hideSowingFan();
}

void SowingFan::deleteCurrentObject() {
    // hideSowingFan has to leave currentObjectId_ as it is, because the question below still needs
    // it. The object is set down before the player is asked, so it is not left hanging if the
    // answer is no.
    hideSowingFan();
    MainMap::instance()->settleMovingObject();
    ConfirmDeletion::show(currentObjectId_);
}
