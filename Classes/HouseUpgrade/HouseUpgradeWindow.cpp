/*
 * Shows the house's levels as a row of cards, with a bar for the achievement points that the next
 * level asks for. Opening sets the object's id, builds the cards along the line of house items,
 * and then lets updateWindow read the level from the map record and mark the cards. That same
 * level decides which card supplies the points for the bar, the text and the button. The upgrade
 * itself goes through a separate requirements window, which is handed a call back into this one.
 */
#include "Classes/HouseUpgrade/HouseUpgradeWindow.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/WindowBar.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/House/House.h"
#include "Classes/HouseUpgrade/UpgradeHouseItem.h"
#include "Classes/HouseUpgrade/UpgradeHouseResourceWindow.h"
#include "Classes/Upgrade/BuildingPicture.h"
#include "Classes/UserController/UserController.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"

#include <algorithm>

using NQ::NQAmfCpp;

// The cards start from this item whatever the house's present level is, so levels already passed
// have cards too.
static constexpr int kFirstHouse = 318;

void HouseUpgradeWindow::openFor(int houseObjectId) {
    auto* const window = new HouseUpgradeWindow;
    window->initForObject(houseObjectId);
    WindowManager::instance()->addWindow(window);
}

void HouseUpgradeWindow::initForObject(int houseObjectId) {
    // The id has to be set before updateWindow, which finds the record by it. The cards also come
    // first, because updateWindow marks them and takes the needed points from them.
    objectId = houseObjectId;
    initLayout(phrase("upgrade_house_title"), phrase("upgrade_house_start"));
    achievementsButton_ =
        addButton(this, &HouseUpgradeWindow::onAchievCLick, batch, "btn_ask_for_help.png",
                  phrase("upgrade_house_achiev"), at(columnX, byDevice(90) - innerSize.height / 2));

    const MapObjectDataBase* const record = recordOnMap();
    if (!record || !DataHolder::instance()->settings) return;
    addCards(Upgrade(*record->getArtikulData()).levelMax);
    updateWindow();
    checkNewAchievments();
}

void HouseUpgradeWindow::addCards(int count) {
    int artikulId = kFirstHouse;
    for (int i = 0; i < count; ++i) {
        const NQAmfCpp* const artikul = DataHolder::instance()->getArtikulById(artikulId);
        if (!artikul) return;
        // The last of the intended cards gets no arrow, as nothing follows it. If the line of
        // items ends early, the loop returns with fewer cards than count.
        cards_.push_back(UpgradeHouseItem::create(artikulId, i, i < count - 1));
        // The column is counted from the middle of the row: five cards get -2, -1, 0, 1 and 2, and
        // four get -1.5, -0.5, 0.5 and 1.5.
        addCard(cards_.back(), i - (count - 1) / 2.0f, byDevice(220), 10 - i);
        artikulId = Upgrade(*artikul).nextArtikulId;
    }
}

void HouseUpgradeWindow::updateWindow() {
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    const NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    if (!artikul) return;
    if (SkeletAnimation* const picture = makeBuildingPicture(*artikul, "phase_1", 0.9f))
        showBuilding(picture, 0);

    const int level = Upgrade(*artikul).level;
    // The top is judged by the last card, not by levelMax. At the top there is no next card to
    // ask, so that last card's own points fill the bar.
    const bool isTopLevel = !cards_.empty() && cards_.back()->getHouseLevel() == level;
    int need = isTopLevel ? cards_.back()->getAchievCount() : 0;
    for (UpgradeHouseItem* const card : cards_) {
        card->setIsActive(level >= card->getHouseLevel());
        // With cards for levels 1, 2 and 3 and a house at level 2, the first two become active and
        // the third gives the points.
        if (!isTopLevel && card->getHouseLevel() == level + 1) need = card->getAchievCount();
    }
    // Zero means that no card matched or that the step asks for no points. The bar, the text and
    // the button then stay as they were, and the share is never taken of zero.
    if (need > 0) showPoints(need, isTopLevel);
}

void HouseUpgradeWindow::showPoints(int need, bool isTopLevel) {
    // Capped so that the bar can't pass its end: 70 taken with 50 needed reads "50 / 50". The
    // comparison below still works, as a capped count equals need.
    const int have = std::min(AchievementController::instance()->getCountTaken(), need);
    bar->setValue(shareOf(have, need));
    barLabel->setString(std::to_string(have) + " / " + std::to_string(need));
    describe(phrase(isTopLevel    ? "upgrade_house_max"
                    : have < need ? "upgrade_house_need"
                                  : "upgrade_house_can"));
    upgradeButton->setVisible(!isTopLevel);
}

void HouseUpgradeWindow::checkNewAchievments() {
    using namespace engine;
    if (!AchievementController::instance()->isRewardWaiting()) return;
    // One beat takes 0.8 seconds, down to 0.9 and back to full size, so each repeat starts at the
    // scale where the last one ended.
    achievementsButton_->runAction(
        RepeatForever::create(Sequence::create({ScaleTo::create(0.4f, 0.9f), ScaleTo::create(0.4f, 1)})));
}

void HouseUpgradeWindow::onButtonCLick(Node*) {
    auto* const requirements = new UpgradeHouseResourceWindow;
    requirements->initWindow(objectId, BoundCallCreator::create(this, &HouseUpgradeWindow::onUpgrade));
    WindowManager::instance()->addWindow(requirements);
}

void HouseUpgradeWindow::onAchievCLick(Node* sender) {
    WindowManager::instance()->addWindow(House::instance());
    clcClose(sender);
}
