/*
 * Shows a fruit tree through growth, ripeness and withering, and handles its harvest, its watering
 * by a friend and its removal. A tap on the player's own farm thanks a waiting helper or goes on
 * to the usual processing; on another farm it waters the tree. Harvest, watering and removal play
 * an animation through playToEnd, with taps shut off until its callback. The drop of a harvest
 * waits in awaitedDrop_ meanwhile, and whatever cuts the animation short must show or forget it.
 */
#include "Classes/MainMap/MapObjects/TreeMapObject.h"

#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ProductionRules.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/Remains.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/Localization/Phrase.h"

#include <utility>

using engine::Node;
using engine::Point;

// True from the moment a friend has watered the withered tree until the owner has thanked him,
// which sets helpUsed.
static bool awaitsThanks(const MapObjectDataBase& tree) {
    return tree.isWithered() && tree.needsHelp && tree.helperUid != 0 && !tree.helpUsed;
}

TreeMapObject* TreeMapObject::create(const std::string& name) { return createMapObject<TreeMapObject>(name); }

// --- Its look ---

std::string TreeMapObject::getFullAnimationName(const std::string& name) const {
    const auto record = getObjectData();
    if (!record) return "";
    // Art may be missing for the current stage, so the one before it is tried, then the plain
    // name: at stage 2 "harvest" looks for stage_2_harvest, then stage_1_harvest, and ends as
    // harvest.
    for (const int stage : {record->getCurrentStage(), record->getCurrentStage() - 1}) {
        const std::string staged = formatString("stage_%d_%s", stage, name);
        if (haveAnimation(staged)) return staged;
    }
    return name;
}

// Asking for the phase has side effects: it adds or removes the helper's picture, and on a visit
// it may start the stage and add a recipe. Without a record or a fruit the answer is phase 1.
ProductiveMapObject::Phase TreeMapObject::getCurrentPhase(int slot) {
    const UserController& user = *UserController::instance();
    const auto record = getObjectData();
    const productInfo* const fruit = record ? record->getProductAtSlot(slot) : nullptr;
    if (!fruit) return {1, -1};
    updateHelpedUserNode(*record);

    if (!record->isWithered()) {
        const int timeLeft = fruit->hTime - user.getServerTime();
        // hTime is when the fruit is ripe: at 1000 for an hTime of 1000 nothing is left and the
        // tree is Ripe, while at 999 one second is left and a growing phase is looked up.
        return timeLeft < 1 ? Phase{Ripe, -1} : findGrowingPhase(slot, timeLeft).value_or(Phase{1, -1});
    }
    // A visitor finds the tree that he has watered alive, though its owner has not come by yet.
    if (awaitsThanks(*record) && record->helperUid == user.getSelfUid() && !user.getIsUserFarm() &&
        record->startStage(record->getCurrentStage()))
        addRecipe(slot);
    // A helperUid of 0 means that nobody has watered it yet, so it still asks.
    return {record->needsHelp && record->helperUid == 0 ? AskingForHelp : Withered, -1};
}

void TreeMapObject::showPhase(int, int phase) { playAnimation("phase_" + std::to_string(phase)); }

void TreeMapObject::addHelpedUserNode(const MapObjectDataBase& record) {
    helpedUserNode_ = addTo(this, Node::create(), at(0, 0));
    helpedUserNode_->setScale(0.5f);
    Batch* const batch = addBatch(helpedUserNode_, "Interface");
    NQ::NQAmfCpp helper;
    helper["uid"] = record.helperUid;
    helper["socialid"] = record.getHelperSocialDescription();
    FriendIcon* const avatar = FriendIcon::create(helper, batch, nullptr);
    const engine::Size size = avatar->getContentSize();
    // An avatar of 90 by 60 is placed at 30, 20, before the node's scale halves it. The frame
    // shares the place but lies above it.
    const Point place{size.width / 3, size.height / 3};
    addTo(helpedUserNode_, avatar, at(place));
    addPicture(helpedUserNode_, batch, "friends_avatar_frame.png", at(place).z(10));
}

// May be called at any time: it adds the picture only if there is none, and takes it away once no
// thanks are due or the farm is not the player's.
void TreeMapObject::updateHelpedUserNode(const MapObjectDataBase& record) {
    if (awaitsThanks(record) && UserController::instance()->getIsUserFarm()) {
        if (!helpedUserNode_) addHelpedUserNode(record);
    } else if (helpedUserNode_) {
        std::exchange(helpedUserNode_, nullptr)->removeFromParent();
    }
}

// --- Taps ---

bool TreeMapObject::ignoreClickIfNotUsersObject() const {
    const auto record = getObjectData();
    // A visitor's tap counts only if the tree asks for help, its record reports slot 1 as empty,
    // no help was used and no helper is named.
    return !record || !record->needsHelp || !record->isSlotEmpty(1) || record->helpUsed ||
           !record->getHelperSocialDescription().isUndef();
}

void TreeMapObject::onClick(engine::Touch* touch) {
    ProductiveMapObject::onClick(touch);
    UserController& user = *UserController::instance();
    const auto record = getObjectData();
    if (!record) return;

    if (user.getIsUserFarm()) {
        // While the helper's picture hangs there, a tap is spent on the thanks and does not reach
        // the harvest.
        if (helpedUserNode_) return friendHelpThankYouClick(*record);
        const int phase = getCurrentPhase(1).number;
        playAnimation(getFullAnimationName("click_" + std::to_string(phase)), true,
                      BoundCallCreator::create(this, &TreeMapObject::showPhase, 1, phase));
        return processClick(-1);
    }
    const int levelMin = settingIn(&DataHolder::settings, "helpFriendTreeLevel");
    if (user.getLevel() >= levelMin) return friendHelpClick(*record);
    MapMessageController::instance()->showOneInTime(
        phrase("available_by_level", phrase("locked_watering"), levelMin), getCellPlaceholder(), MessageTree,
        true);
}

void TreeMapObject::friendHelpClick(MapObjectDataBase& record) {
    // If the stage can't be started, nothing is marked, played or sent.
    if (!record.startStage(kWateredStage)) return;
    record.helpUsed = true;
    restore();
    GameLogic::instance()->helpWithTree(UserController::instance()->getUid(), getObjectId(),
                                        record.getPosition());
}

void TreeMapObject::friendHelpThankYouClick(MapObjectDataBase& record) {
    if (!record.startStage(kWateredStage)) return;
    record.helpUsed = true;
    // This follows helpUsed, which makes awaitsThanks false: the picture goes, and the next tap is
    // an ordinary one.
    updateHelpedUserNode(record);
    restore();
    ServerConnection::instance()->helpMeWithTreeThankYou(getObjectId());
}

// --- Actions ---

void TreeMapObject::playToEnd(const std::string& animation, const BoundCallPtr& end) {
    // The callback has to turn taps on again, as showDrop and restoreFinish do. After a removal
    // there is no need, since the tree leaves its cell.
    playAnimation(animation, true, end);
    setIgnoreClicks(true);
}

void TreeMapObject::harvest(int slot, int recipeId) {
    // A drop still waiting from an earlier harvest is shown now, or the new one would overwrite
    // it.
    finishHarvest();
    cancelCalls(this);
    const auto record = getObjectData();
    if (!record)
        return reportErrorAt("Classes/MainMap/MapObjects/TreeMapObject", 62, "harvest",
                             "Can't harvest: object data is NULL");
    awaitedDrop_ = BoundCallCreator::create(this, &TreeMapObject::showDrop, slot, recipeId, 0);
    playToEnd(getFullAnimationName(record->isWithered() ? "wilting" : "harvest"),
              BoundCallCreator::create(this, &TreeMapObject::finishHarvest));
}

void TreeMapObject::finishHarvest() {
    // The member is emptied before the call, so the drop appears once, though the animation's end,
    // another harvest and a removal can all lead here.
    if (const BoundCallPtr drop = std::exchange(awaitedDrop_, nullptr)) drop->call();
}

void TreeMapObject::forgetHarvest() {
    // Ends a waiting harvest without its drop; with none waiting, taps and state are left alone.
    if (!std::exchange(awaitedDrop_, nullptr)) return;
    setIgnoreClicks(false);
    onHarvestComplete();
}

void TreeMapObject::removeFromMap() {
    // The drop is shown while the tree still stands on the map.
    finishHarvest();
    ProductiveMapObject::removeFromMap();
}

void TreeMapObject::showDrop(int slot, int recipeId, int delay) {
    setIgnoreClicks(false);
    ProductiveMapObject::showDrop(slot, recipeId, delay);
}

void TreeMapObject::restore() {
    playToEnd(getFullAnimationName("restore"), BoundCallCreator::create(this, &TreeMapObject::restoreFinish));
}

void TreeMapObject::restoreFinish() {
    setIgnoreClicks(false);
    onHarvestComplete();
}

void TreeMapObject::removeTree() {
    if (!getObjectData()) return;
    // This has to come before playToEnd: showing the drop turns taps on, and they must stay off
    // during the removal.
    finishHarvest();
    playDestroySound(*this);
    const std::string animation = getFullAnimationName("remove");
    removeAllButPicture(*this);
    playToEnd(animation, BoundCallCreator::create(this, &TreeMapObject::removeTreeFinish));
}

void TreeMapObject::removeTreeFinish() {
    if (CellPlaceholder* const cell = getCellPlaceholder()) cell->removeMapObject(this);
}
