/*
 * Handles a tap on a factory, the buttons of its queue, and recipes that are dragged into it. The
 * tap first tries to collect a finished product, and only if there is none to take does it build
 * the queue and the ring of recipes. A dragged recipe puts a preview in the first empty slot; on
 * release that preview is what tells that production shall start. Actions ask the game logic or
 * the player's purse first, and change the view only after a yes. Since such calls may close the
 * fan, isClosed() is checked before the view is touched again.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingSlotButton.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/ManufactureUpgrade/ManufactureUpgradeWindow.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

#include <algorithm>

using engine::Point;

// An empty preview picture also means that a release here sows nothing, see checkToSowPreview().
static void clearPreview(SowingSlotButton& slot) {
    slot.setPreviewSlotImg(nullptr);
    slot.showEmptyLabel();
}

// It flies from a point of the button, which is given in parts of its size from its anchor.
static void showPayment(const Money& price, const AButton& button, Point from) {
    // For a button of 80 by 40, {0.5, -0.5} is 40 to the right of the anchor and 20 below it.
    const engine::Size size = button.getContentSize();
    const Point point = MainMap::instance()->getScreenCoordsOfNodeInWindow(&button) +
                        Point{from.x * size.width, from.y * size.height};
    DropController::instance()->displayCostAnimationMoney(price, point, nullptr);
}

void SowingFan::processManufactureClick(MapObjectDataBase& record) {
    // Still being built, so there is no queue to show yet.
    if (record.getFinishBuildingTime() > 0) {
        GrowProgress::instance()->showForMapObject(currentObjectId_, 1);
        return hideSowingFan();
    }
    // One tap does one thing: what was collected ends it. With nothing finished or the storage
    // full, the queue is shown after all, unless the fan was closed meanwhile.
    if (collectProduct(record, 0) || isClosed()) return hideSowingFan();
    // The queue and the ring both add to the edges from which present() works out the place, so
    // present() comes last.
    checkForSpecialSlots(record);
    showUpgrades(record);
    showSowMode(record);
    present();
}

// True only if a product was really taken. The slot goes to the factory's own harvest alone; the
// game logic is called with 0 in any case.
bool SowingFan::collectProduct(MapObjectDataBase& record, int slot) {
    // Brings the queue up to date first, so that the recipe asked for next counts what has just
    // been finished.
    record.removeFinishedProductsFromQueue();
    const int recipeId = record.getProducedRecipe();
    auto* const factory = MapController::instance()->getObject<ProductiveMapObject>(record.objectId);
    // Nothing is finished, or the factory is not on the map.
    if (recipeId < 1 || !factory) return false;
    if (!GameLogic::instance()->harvestProduction(record.objectId, 0)) {
        showFullStorageMessage(record, recipeId);
        return false;
    }
    factory->harvest(slot, recipeId);
    return true;
}

// --- Its buttons ---

bool SowingFan::isPriceAt(Point point) const {
    return (speedupButton_ && speedupButton_->covers(point)) ||
           (buySlotButton_ && buySlotButton_->covers(point));
}

void SowingFan::handleQueueButton(const AButton* button) {
    // Needed for the comparisons below: the members are null while their button is not shown, and
    // a null button would match them.
    if (!button) return;
    const RecordPtr record = getCurrentData();
    if (!record) return hideSowingFan();
    if (button == speedupButton_) return speedup(*record);
    if (button == buySlotButton_) return buyMoreSlots(*record);
    if (button == upgradeButton_) showUpgradeWindow();
}

// Works on slot 1 alone, the head of the queue.
void SowingFan::speedup(MapObjectDataBase& record) {
    auto* const factory = MapController::instance()->getObject<ProductiveMapObject>(record.objectId);
    if (!factory || record.isSlotEmpty(1)) {
        const NQ::NQAmfCpp* const artikul = record.getArtikulData();
        return reportErrorIn(kPath,
                             "Cant sppedup: product == NULL! artikul: " + (artikul ? artikul->dump() : ""));
    }
    // On a refusal nothing has changed, and the queue stays as it is.
    if (!GameLogic::instance()->speedupProduction(record.objectId, 1)) return;
    factory->speedup(1);
    // Read before collectProduct(), which clears finished products from the queue. The payment
    // also needs the speed-up button, which goes with the old queue view.
    const Recipe& recipe = *RecipeData::instance()->getRecipeForId(record.getProductAtSlot(1)->recipeId);
    showPayment({recipe.getHarvestPrice(), Money::Brilliants}, *speedupButton_, {0.5f, -0.5f});

    // The flag must be on while the harvest and the new phases run, and off again before anything
    // else can read it.
    isAfterSpeedup_ = true;
    collectProduct(record, 1);
    factory->updatePhases();
    isAfterSpeedup_ = false;
    if (isClosed()) return;
    // The queue is built anew whether the product was collected or found the storage full, as slot
    // 1 has changed either way.
    removeSpecialSlots(record);
    checkForSpecialSlots(record);
}

void SowingFan::buyMoreSlots(MapObjectDataBase& record) {
    // The entry of the price lives in the button, so it is read before the button is removed.
    const Money price(buySlotButton_->buttonData);
    if (!ConfirmGoToBank::canPayElseOffer(price)) return;
    // From here on getSlotsCount() includes the new slot: with 3 before, the button added below
    // gets number 4.
    record.addSlot();
    ServerConnection::instance()->buyArtikulManufactureSlot(record.objectId);
    showPayment(price, *buySlotButton_, {0, -1});
    UserController::instance()->takeMoney(price);

    // The member is cleared in the same step, so isPriceAt() can't ask a removed button.
    // showBuyMoreSlotsButton() then deals with the next slot.
    std::exchange(buySlotButton_, nullptr)->removeFromParent();
    addProductionButton(record.getSlotsCount(), {});
    showBuyMoreSlotsButton(record);
}

void SowingFan::showUpgradeWindow() {
    auto* const window = new ManufactureUpgradeWindow;
    // The window gets the object's id and not the fan, which closes right after.
    window->initForObject(currentObjectId_);
    WindowManager::instance()->addWindow(window);
    hideSowingFan();
}

// --- A recipe is dragged into the queue ---

SowingSlotButton* SowingFan::firstEmptySlotButton() const {
    // The buttons carry their slot number as tag. Null comes back for a missing record, for a
    // number without a button, and for a button of another kind.
    const RecordPtr record = getCurrentData();
    return record ? dynamic_cast<SowingSlotButton*>(slotButtons_->getButtonByTag(record->getEmptySlotNum()))
                  : nullptr;
}

void SowingFan::checkShowPreviewPlacingRecipe(Point point) {
    SowingSlotButton* const slot = firstEmptySlotButton();
    if (!slot) return;
    const BaseMapObject* const factory = MapController::instance()->getObjectFromContainer(currentObjectId_);
    // The factory itself counts as a target only during a drag; the area of the fan counts in any
    // case.
    const bool isOnFactory = dragging_ && factory && factory->isHitAt(point);
    // The rectangle is relative to the fan, whose position counts from the screen's centre. With
    // the centre at (400, 300) and the fan at (50, 20), a touch at (470, 340) is tested as (20,
    // 20).
    if (!isOnFactory && !fanRect_.contains(point - NQDefine::getScreenCenter() - getPosition()))
        return clearPreview(*slot);
    // One picture is enough while the finger moves on inside. There must be a pressed item here.
    if (!slot->getPreviewSlotImg()) slot->setPreviewSlotImg(addRecipePicture(pressedItem_->getRecipeId()));
}

// Without a preview the finger was let go outside, and nothing happens. The preview goes first,
// since the recipe may still be refused or need a question.
void SowingFan::checkToSowPreview() {
    SowingSlotButton* const slot = firstEmptySlotButton();
    if (!slot || !slot->getPreviewSlotImg()) return;
    clearPreview(*slot);
    if (pressedItem_) checkAddProductToSlot(*slot, pressedItem_->getRecipeId());
}

void SowingFan::checkAddProductToSlot(SowingSlotButton& button, int recipeId) {
    // Not checked for null: the caller has a slot button, and firstEmptySlotButton() gives one
    // only if there is a record.
    const RecordPtr record = getCurrentData();
    // Turns away whatever is no recipe of this factory, such as the item that turns the page.
    if (std::ranges::count(record->getRecipes(), recipeId) == 0) return;
    RecipeData& recipes = *RecipeData::instance();
    const Recipe& recipe = *recipes.getRecipeForId(recipeId);
    const int slot = button.getTag();
    if (recipes.getAvailableForSowingItemsCount(recipe) == 0)
        return offerMissingGoods(MapController::instance()->getObjectFromContainer(currentObjectId_),
                                 recipeId, 1);
    // If this would use up the last of a crop, the player is asked, and production is left to the
    // answer; hence the object, recipe and slot go along.
    if (const int crop = recipes.getResourceIfLastCrop(recipe); crop >= 1)
        return LastCrop::ask(crop, &LastCrop::setManufactureAccept, currentObjectId_, recipeId, slot);
    // A "fabric" opens in the same mode, but nothing is started for it here.
    if (record->typeChoice != "manufacture") return;
    if (!GameLogic::instance()->startProduction(currentObjectId_, recipeId, slot))
        return reportErrorIn(kPath, "Cant sowing!!!");
    // The product before it may have been finished in this very second.
    if (isClosed()) return;

    // Only now, after the start has succeeded, does the record hold the finishing time that the
    // slot shows.
    button.setSlotImg(addRecipePicture(recipeId));
    button.updateSlotDoneTimer(record->getProductAtSlot(slot)->hTime);
    button.changeRecipe(recipeId);
    // Only the head of the queue can be sped up, and one button is enough.
    if (slot == 1 && !speedupButton_) showSpeedupButton(button, recipe);
    // The run has used up goods, so the counts in the ring must follow.
    updateItemCounts();
    displaySowingCosts(recipe.getCosts(), 1);
}
