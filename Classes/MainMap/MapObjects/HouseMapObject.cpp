/*
 * Shows the house, answers a tap with an animation and then, by the player's level, with the
 * upgrade window or a message naming the level needed. It also carries the achievement badge,
 * which start() takes down and asks for again if a reward is waiting.
 */
#include "Classes/MainMap/MapObjects/HouseMapObject.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HouseUpgrade/HouseUpgradeWindow.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/PulsingSign.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/Localization/Phrase.h"

#include <utility>

void HouseMapObject::start() {
    showSold(false);
    playDefaultAnimation();
    AnimatedMapObject::start();
    // An upgraded house is built anew.
    AchievementController& achievements = *AchievementController::instance();
    if (achievements.isRewardWaiting()) achievements.showHint();
}

void HouseMapObject::onClick(engine::Touch* touch) {
    if (TutorialManager::instance()->isActive()) return;
    AnimatedMapObject::onClick(touch);
    // The click plays once, and the callback brings the default animation back.
    playAnimation("click_1", true, BoundCallCreator::create(this, &HouseMapObject::playDefaultAnimation));

    const int levelMin = settingIn(&DataHolder::settings, "achievementsLevelMin");
    if (UserController::instance()->getLevel() >= levelMin) return HouseUpgradeWindow::openFor(getObjectId());
    MapMessageController::instance()->showOneInTime(
        phrase("available_by_level", phrase("upgrade_house_title"), levelMin), getCellPlaceholder(),
        MessageLockedBuilding, true);
}

engine::Rect HouseMapObject::touchFrame() {
    // Origin and size shrink alike, so the frame closes in on the node's origin: from -100 with
    // width 200 it becomes -60 with width 120.
    constexpr float share = 0.6f;
    const engine::Rect whole = AnimatedMapObject::touchFrame();
    return {whole.origin * share, whole.size * share};
}

void HouseMapObject::showSold(bool show) {
    // A repeated call changes nothing, so there is never a second badge.
    if (std::exchange(isSoldIconShow_, show) == show) return;
    if (achievementIcon_) std::exchange(achievementIcon_, nullptr)->removeFromParent();
    if (!show) return;
    // The batch outlives the badge and serves the next one.
    if (!pictures_) pictures_ = addBatch(this, "Interface");
    achievementIcon_ = addPicture(this, pictures_, "achiv_notify_gold.png", at(0, 0));
    pulse(achievementIcon_, byDevice(0.5f, 1, 2));
}
