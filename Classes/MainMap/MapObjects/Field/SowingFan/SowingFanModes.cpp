/*
 * Decides what the ring offers, from the state of the object's record: tools for destroying,
 * harvesting, help or moving, or the recipes that can be sown. Everything offered goes through
 * addFanSlot(), and the order of the calls is the order in the ring. Growth under way is no item
 * but a popup of its own; if nothing else was added, present() then closes the fan. Long lists of
 * recipes are cut into pages: showSowMode() sets the page size and the angles, and showNextPage()
 * relies on them.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

static constexpr const char* kNextPagePicture = "button_more_items.png";

// NoTool stands for no restriction here, not for a ban on all tools.
static bool isOffered(FanTool tool) {
    return SowingFan::uniqueTool == NoTool || SowingFan::uniqueTool == tool;
}

// The settings hold the id of a graphic, while the ring wants the name of the picture.
static std::string pictureNamedBy(const NQAmfCpp& graphicId) {
    return DataHolder::instance()->getGraphicNameById(graphicId.toStr());
}

static std::vector<int> recipesFor(const MapObjectDataBase& record) {
    return record.getAvailableRecipes(UserController::instance()->getLevel());
}

// Slots are numbered from 1, and an hTime of 0 marks one as empty.
static int countEmptySlots(const MapObjectDataBase& record) {
    int count = 0;
    for (int slot = 1; slot <= record.getSlotsCount(); ++slot)
        count += record.getProductAtSlot(slot)->hTime == 0;
    return count;
}

void SowingFan::addTool(FanTool tool, const std::string& picture, bool animated) {
    addFanSlot(tool, SowingButton::kNone, SowingButton::kNone, picture, animated);
}

// The cases don't exclude each other: an object with one slot ready and two empty gets the harvest
// tool first and then the recipes.
void SowingFan::showObjectMode(const MapObjectDataBase& record, int slot) {
    if (record.typeChoice == "chest") showChestMode();
    if (record.canDestroyWithResources()) showDestroyMode(record);
    // showChestMode() closes the fan when it fails, and nothing may be added after that.
    if (isClosed() || !record.haveSlots()) return;
    if (record.getReadySlotNum() > 0 && isOffered(ToolHarvest)) showHarvestMode(record);
    if (record.isSomeSlotEmpty() && isOffered(ToolSow)) showSowMode(record);

    // Without a tapped slot the growing one is meant; if that is negative too, no popup comes. A
    // slot that is neither empty nor ready is still growing.
    const int shownSlot = slot < 0 ? record.getGrowingSlotNum() : slot;
    if (isOffered(ToolSpeedup) && shownSlot >= 0 && !record.isSlotEmpty(shownSlot) &&
        !record.isSlotReady(shownSlot))
        GrowProgress::instance()->showForMapObject(currentObjectId_, shownSlot);
}

// A tree has its fruit in slot 1. On a farm that is not the player's nothing is added, so the fan
// closes.
void SowingFan::showTreeMode(const MapObjectDataBase& record) {
    const UserController& user = *UserController::instance();
    const productInfo* const fruit = record.getProductAtSlot(1);
    const NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!fruit || !settings || !user.getIsUserFarm()) return;

    if (record.isWithered()) {
        showDestroyMode(record);
        // A tree that needs help and has no helper yet gets the post tool. With a helper, or with
        // no need, it gets the water tool as long as helpUsed is false. Otherwise the destroying
        // tool stands alone.
        if (record.needsHelp && record.helperUid == 0) {
            addTool(ToolPostHelp, pictureNamedBy(settings->at("notify_icon")));
        } else if (!record.helpUsed) {
            addTool(ToolAskWater, pictureNamedBy(settings->at("water_icon")));
        }
    } else if (record.isSlotReady(1)) {
        showHarvestMode(record);
    } else {
        GrowProgress::instance()->showForMapObject(currentObjectId_, 1);
    }
}

void SowingFan::showChestMode() {
    const NQAmfCpp* const settings = DataHolder::instance()->chestSettings;
    // Missing settings give key 0 and an empty picture, so both failures end in the one branch
    // below.
    const int key = settings ? settings->at("keyResourceId").intValue() : 0;
    const std::string picture = settings ? resourceIcon(key) : "";
    if (picture.empty()) {
        reportErrorIn(kPath, settings ? "key icon not found!" : "Chest settings not loaded!");
        return hideSowingFan();
    }
    addFanSlot(ToolChestKey, key, UserController::instance()->getResourceCount(key), picture, true);
}

void SowingFan::showDestroyMode(const MapObjectDataBase& record) {
    const NQAmfCpp* const artikul = record.getArtikulData();
    if (!artikul) return reportErrorIn(kPath, "artikul is NULL!");
    const int tool = artikul->at("destructResourceId").intValue();
    // Checked here again because showTreeMode() comes without having asked. A tool id of 0 means
    // that none is set.
    if (!record.canDestroyWithResources() || tool == 0) return;
    addFanSlot(ToolDestroy, tool, UserController::instance()->getResourceCount(tool), resourceIcon(tool),
               true);
}

void SowingFan::showHarvestMode(const MapObjectDataBase& record) {
    const NQAmfCpp* const artikul = record.getArtikulData();
    if (!artikul) return reportErrorIn(kPath, "artikul is NULL!");
    addTool(ToolHarvest, pictureNamedBy(artikul->at("tool_icon")));
}

// The three checks are independent, so there may be none to three tools. These pictures are given
// by name and need no lookup.
void SowingFan::showLongPressTools(const MapObjectDataBase& record) {
    if (record.canMoveToStorage() && isOffered(ToolPutAway)) addTool(ToolPutAway, "btn_move_to_storage.png");
    if (record.canDestroyToTrash() && isOffered(ToolDelete)) addTool(ToolDelete, "btn_delete.png");
    if (record.canMove() && isOffered(ToolRotate)) addTool(ToolRotate, "btn_rotate.png");
}

// --- Recipes, by pages ---

void SowingFan::showSowMode(const MapObjectDataBase& record) {
    const std::vector<int> recipeIds = recipesFor(record);
    const bool isFactory = record.typeChoice == "manufacture";
    // In other rings 9 recipes and the page item fill the circle: 10 places of 36 degrees are 360.
    // So 10 recipes still fit without pages, and 11 don't.
    recipesPerPage_ = isFactory ? 5 : 9;
    // A factory's ring leaves room for its queue; any other may go all the way round.
    const bool hasPages = recipeIds.size() > (isFactory ? 5 : 10);
    if (hasPages) {
        // For a factory calcAngle() then gives 172, 142, 112, 82, 52 and 22 for the page item and
        // 5 recipes. The angles are set before anything is added, as the places follow from them.
        startAngle_ = isFactory ? 172 : 180;
        sectorAngle_ = isFactory ? 30 : kSectorAngle;
        addTool(ToolNextPage, kNextPagePicture);
    } else if (isFactory && recipeIds.size() == 5) {
        // Five recipes at 36 degrees: 160, 124, 88, 52 and 16. Fewer keep the default start at
        // 144.
        startAngle_ = 160;
    }
    // In a yard the price is for filling all empty slots: with 3 empty it is that of 3 runs. The
    // lower limit keeps it from falling to 0.
    const int feedings = record.typeChoice == "yard" ? std::max(countEmptySlots(record), 1) : 1;
    addRecipes(recipeIds, 0, hasPages ? recipesPerPage_ : recipeIds.size(), feedings, true);
}

// It only adds to the ring and takes nothing out. showSowMode() must have run before, for the page
// size.
void SowingFan::showNextPage() {
    const RecordPtr record = getCurrentData();
    if (!record) return hideSowingFan();
    const std::vector<int> recipeIds = recipesFor(*record);
    // With 12 recipes, 9 to a page, page 1 starts at 9. Page 2 would start at 18, past the end, so
    // it goes back to page 0.
    if (++page_ * recipesPerPage_ >= recipeIds.size()) page_ = 0;
    addTool(ToolNextPage, kNextPagePicture, false);
    addRecipes(recipeIds, page_ * recipesPerPage_, recipesPerPage_, 1, false);
}

// One that the player can't afford shows the price of so many runs.
void SowingFan::addRecipes(const std::vector<int>& recipeIds, std::size_t first, std::size_t count, int runs,
                           bool animated) {
    RecipeData& recipes = *RecipeData::instance();
    // The last page may be short: from 9, with 9 wanted and 12 there, it stops after index 11.
    for (std::size_t i = first; i < std::min(first + count, recipeIds.size()); ++i) {
        const Recipe& recipe = *recipes.getRecipeForId(recipeIds[i]);
        const int stock = recipes.getAvailableForSowingItemsCount(recipe);
        SowingButton* const item =
            addFanSlot(ToolSow, recipeIds[i], stock, recipeIcon(recipeIds[i]), animated);
        // addFanSlot() takes no number of runs, so the count is set once more with it. The item
        // can be null.
        if (item && runs > 1) item->setSowingItemsCount(stock, runs);
    }
}
