/*
 * Runs the mine on the map, where nearly everything follows from the status kept by
 * MinigameManager. The status selects the map object's artikul, its animations and what a click
 * does. While the mine is being built or cooling down, a timer checks once a second whether it has
 * become ready. Drops waiting to be collected are shown as a row of icons, and a click on a ready
 * or cooling mine collects them one by one before rewards or a new game are offered.
 */
#include "Classes/Minigames/Mine/MineMapObject.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/ReadyHighlight.h"
#include "Classes/Minigames/Interface/MinigameStart.h"
#include "Classes/Minigames/Mine/MineBuildWindow.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQDefine.h"

#include <algorithm>
#include <utility>

using enum MinigameStatus;

static const std::string kMine = MinigameMineDescription::getMinigameType();
static constexpr int kMostDropsShown = 5;

static MinigameManager& manager() { return *MinigameManager::instance(); }
static MinigameStatus status() { return manager().getMinigameStatus(kMine); }
static MinigameDescription* description() { return manager().getMinigameDescription(kMine); }

static const char* idleAnimation() {
    return status() == Ready ? "phase_1" : status() == Cooldown ? "phase_2" : "default";
}
static const char* clickAnimation() {
    return status() == Ready ? "click_1" : status() == Cooldown ? "click_2" : "click";
}

MineMapObject::MineMapObject()
    : interfaceBatch_(addBatch(this, "Interface")), iconsBatch_(addBatch(this, "Icons")) {}

int MineMapObject::getMineArtikul() {
    const MinigameDescription* const mine = description();
    if (!mine || status() == None) return 0;
    if (status() == Unbuilt) return mine->getUnbuiltArtikul();
    // Ready and Cooldown share one artikul, so going from one to the other needs no new map
    // object.
    return status() == Building ? mine->getBuildingArtikul() : mine->getReadyArtikul();
}

void MineMapObject::start() {
    if (!getObjectData())
        return reportErrorAt("Classes/Minigames/Mine/MineMapObject", 53, "start", "getObjectData() == NULL");
    playDefaultAnimation();
    if (getAnimation()) getAnimation()->setPosition({byDevice(-20), byDevice(16)});
    updateStatus();
    AnimatedMapObject::start();
    showDrops();
}

// --- The status ---

void MineMapObject::playDefaultAnimation() {
    // The skeleton of a stage that is about to be replaced lacks the animations of the next one.
    if (status() != None && haveAnimation(idleAnimation())) playAnimation(idleAnimation());
}

void MineMapObject::updateStatus() {
    const MinigameDescription* const mine = description();
    if (!mine) return;
    if (status() == Building || status() == Cooldown) {
        timerEndTime_ = status() == Building ? mine->getBuildFinishTime() : mine->getFreeAttemptTime();
        // updateStatus() also runs at each start of a mine game. Without this, a second timer
        // would be added to the first.
        cancelCalls(this);
        callEvery(1, this, &MineMapObject::updateTime);
    }
    playDefaultAnimation();
}

void MineMapObject::updateTime() {
    // The end itself still counts as waiting: with an end of 1000 the change comes at 1001.
    if (serverTime() <= timerEndTime_) return;
    cancelCalls(this);
    // Kept because the status is overwritten below, and the next steps depend on what has ended.
    const MinigameStatus ended = status();
    // Another farm may have been loaded meanwhile, whose mine is still to be built.
    if (ended == Unbuilt) return;
    manager().setMinigameStatus(kMine, Ready);
    // After a cooldown a new animation is enough, but a finished building has another artikul, so
    // the map must update the mine.
    if (ended == Cooldown) updateStatus();
    if (ended == Building) MapController::instance()->updateMine();
}

void MineMapObject::speedUp() { MapController::instance()->updateMine(); }

void MineMapObject::startMinigame(const std::string& type) {
    // The call names a type of game, and other games don't concern the mine.
    if (type == kMine) updateStatus();
}

// --- Clicks ---

void MineMapObject::onClick(engine::Touch*) {
    // Without a status or a description the click does nothing, not even the animation.
    if (status() == None || !description()) return;
    if (status() == Unbuilt)
        unbuiltClick();
    else if (status() == Building)
        buildingClick();
    else
        readyClick();
    // The status is read again after the click was handled. The idle animation returns through the
    // callback when this one is over.
    playAnimation(clickAnimation(), true,
                  BoundCallCreator::create(this, &MineMapObject::playDefaultAnimation));
}

void MineMapObject::unbuiltClick() {
    const int level = description()->getMinLevel();
    // Reaching the minimum level exactly is enough. Below it a message at the mine names the
    // level.
    if (UserController::instance()->getLevel() >= level) return MineBuildWindow::show();
    MapMessageController::instance()->showOneInTime(phrase("minigame_" + kMine + "_need_level", level),
                                                    getCellPlaceholder(), MessageMine, true);
}

void MineMapObject::buildingClick() {
    SowingFan::instance()->showForObject(getObjectId(), GrowProgress::kMineSlot);
}

void MineMapObject::readyClick() {
    // The warning about a full storage holds back one click only. The first click warns, the
    // second goes on to the rewards or the start window, and the third warns again if the drop
    // still doesn't fit.
    const bool wasWarned = std::exchange(storageFullShown_, false);
    if (description()->getDropsCount() > 0) {
        // A copy, since it is still needed after the collection has been sent.
        const Resource drop = description()->getDropByIndex(0);
        // The result decides what follows: only a drop that was really added is reported as
        // collected, animated and followed by a redraw.
        if (UserController::instance()->addResource(drop.id, drop.count, false)) {
            manager().sendDropCollect(kMine, 1);
            showCollectingDrop(drop);
            return showDrops();
        }
        if (!wasWarned) {
            storageFullShown_ = true;
            MapMessageController& messages = *MapMessageController::instance();
            const auto [type, text] = messages.getFullStorageMessage(drop.id);
            return messages.showOneInTime(text, getCellPlaceholder(), type, true);
        }
    }
    // Rewards not yet taken come before a new game.
    if (description()->getRewardCount() >= 1)
        manager().showRewards(kMine);
    else
        MinigameStart::show(kMine);
}

// --- Drops ---

void MineMapObject::takeMinigameRewards(const std::string& type) {
    if (type == kMine) showDrops();
}

void MineMapObject::showDrops() {
    // The old icons go before the checks below, so a redraw never doubles them, and none stay
    // behind on a farm that isn't the user's.
    for (Node* const node : std::exchange(dropNodes_, {})) node->removeFromParent();
    const MinigameDescription* const mine = description();
    if (!mine || !UserController::instance()->getIsUserFarm()) return;
    // Counts down so that drop 0, the next to be collected, is added last. With 8 drops the
    // indexes are 4 to 0; with none the loop doesn't run.
    for (int index = std::min(mine->getDropsCount(), kMostDropsShown) - 1; index >= 0; --index) {
        const int resourceId = mine->getDropByIndex(index).id;
        if (resourceId < 1) continue;
        // Stored even if showDrop() finds no icon, so the next redraw removes the empty node too.
        dropNodes_.push_back(addTo(this, Node::create(), at(0, 0)));
        showDrop(dropNodes_.back(), resourceId, index);
    }
}

void MineMapObject::showDrop(Node* node, int resourceId, int index) {
    const std::string name = resourceIcon(resourceId);
    engine::Sprite* const icon = iconsBatch_ && !name.empty() ? iconsBatch_->getSprite(name) : nullptr;
    if (!icon) return;
    // Only the drop that the next click collects gets the glow and the star; the icon's z of 100
    // keeps it above them.
    if (index == 0) {
        addPicture(node, interfaceBatch_, "ready_glow.png", at(0, 0))->runAction(pulsingGlow(1));
        addPicture(node, interfaceBatch_, "ready_star.png", at(0, 0))->runAction(turningStar());
    }
    // Brings icons to a width of 60: one of 120 is halved.
    addTo(node, icon, at(0, 0).z(100))->setScale(60 / icon->getContentSize().width);
    // Each further drop lies 36 to the right and 18 higher. With a frame 200 high, index 2 is at
    // 72, -64.
    node->setPosition({36.0f * index, 18.0f * index - visibleFrame().size.height / 2});
}

void MineMapObject::showCollectingDrop(const Resource& drop) {
    // Turns the mine's screen position into an offset from the screen's centre: 700, 500 with a
    // centre of 512, 384 gives 188, 116.
    const engine::Point from =
        MainMap::instance()->getScreenCoordsOfObject(this) - NQDefine::getScreenCenter();
    DropController::instance()->displayDropResource(drop, from, 0);
}
