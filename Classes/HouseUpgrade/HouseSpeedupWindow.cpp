/*
 * Sets the building as it stands beside the form it has at the needed level, with a button that
 * leads to its upgrade. The map record gives the present item, and the needed one is found by
 * following nextArtikulId from there. If there is no record, the level is already reached or the
 * line has no such level, the window gets neither pictures nor button. A click opens the upgrade
 * window, makes the stored call if there is one, and then closes this window.
 */
#include "Classes/HouseUpgrade/HouseSpeedupWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/HouseUpgrade/HouseUpgradeWindow.h"
#include "Classes/Upgrade/BuildingPicture.h"
#include "Classes/UserController/UserController.h"

#include <set>
#include <utility>

using NQ::NQAmfCpp;

// Null when the line ends before that level, or runs in a circle.
static const NQAmfCpp* findLevel(const NQAmfCpp* artikul, int level) {
    // The insertion fails for a pointer that is already in the set, so a line such as A, B, A
    // stops at the second A instead of looping for ever.
    for (std::set<const NQAmfCpp*> passed; artikul && passed.insert(artikul).second;) {
        const Upgrade upgrade(*artikul);
        if (upgrade.level == level) return artikul;
        artikul = DataHolder::instance()->getArtikulById(upgrade.nextArtikulId);
    }
    return nullptr;
}

void HouseSpeedupWindow::initForObject(int houseObjectId, int neededLevel, BoundCallPtr onGo) {
    objectId_ = houseObjectId;
    onGo_ = std::move(onGo);
    initWithSize(1440, 900);
    setTitle(phrase("upgrade_start"));

    const auto record = UserController::instance()->getMapObjectDataForObjectId(houseObjectId);
    const NQAmfCpp* const current = record ? record->getArtikulData() : nullptr;
    // A house at level 4 with neededLevel 4 leaves here, since there is no step to show.
    if (!current || Upgrade(*current).level >= neededLevel) return;
    const NQAmfCpp* const needed = findLevel(current, neededLevel);
    if (!needed) return;

    const float top = innerSize.height / 2;
    addLabel(this, centered(phrase("upgrade_need_house", std::to_string(neededLevel))), Font::Description,
             at(0, top - 6 * frameMargin), 0.9f * innerSize.width);
    addButton(this, &HouseSpeedupWindow::onUpgradeClick, batch, "ambar_btn.png",
              phrase("upgrade_house_start"), at(byDevice(-40), byDevice(100) - top));
    addHouse(*current, -1);
    addHouse(*needed, 1);
    addPicture(batch, "arrow_house_upgrade.png", at(0, byDevice(100)));
}

void HouseSpeedupWindow::addHouse(const NQAmfCpp& artikul, int side) {
    // Half-distance grows with the picture: one 400 wide after scaling stands at -280 or 280. An
    // item without a picture is left out.
    if (SkeletAnimation* const house = makeBuildingPicture(artikul, "phase_1", 0.8f))
        addTo(this, house, at(side * 0.7f * house->getScaledFrame().size.width, 0));
}

void HouseSpeedupWindow::onUpgradeClick(Node* sender) {
    HouseUpgradeWindow::openFor(objectId_);
    if (onGo_) onGo_->call();
    clcClose(sender);
}
