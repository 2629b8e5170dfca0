/*
 * Shows how far a factory has been upgraded and leads on to its next star. initForObject builds
 * the layout and an arc of stars with their bonus cards, then has updateWindow fill in everything
 * that depends on the factory's record. updateWindow also stores what the next star needs, and
 * onButtonCLick relies on those values to choose between the window for the house and the one for
 * the requirements. Each of these gets a callback into this window.
 */
#include "Classes/ManufactureUpgrade/ManufactureUpgradeWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/WindowBar.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/HouseUpgrade/HouseSpeedupWindow.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/ManufactureUpgrade/UpgradeBonusItem.h"
#include "Classes/ManufactureUpgrade/UpgradeResourceWindow.h"
#include "Classes/Upgrade/BuildingPicture.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using NQ::NQAmfCpp;

// The place counts in stars from the top of the arc.
static engine::Point onArc(float place) {
    // The stars stand 25 degrees apart on a circle. If byDevice left its numbers unchanged, place
    // 0 would be at (0, 180) and place 1 at about (127, 152).
    const float angle = place * 25 * std::numbers::pi_v<float> / 180;
    return {byDevice(300) * std::sin(angle), byDevice(300) * std::cos(angle) - byDevice(120)};
}

void ManufactureUpgradeWindow::initForObject(int factoryObjectId) {
    objectId = factoryObjectId;
    initLayout(phrase("upgrade_title"), phrase("upgrade_start"));
    // Placed by the button, so it can only follow initLayout.
    addLabel(this, phrase("upgrade_stars_hint"), Font::Description,
             at(frameX, upgradeButton->getPosition().y - 1.2f * upgradeButton->getHeight()));

    const MapObjectDataBase* const record = recordOnMap();
    // The window then keeps its title, button and hint, but has no stars.
    if (!record) return;
    if (SkeletAnimation* const picture = makeBuildingPicture(*record->getArtikulData(), "phase_2", 1))
        showBuilding(picture, picture->getScaledFrame().size.height / -2);
    addStars(*record);
    updateWindow();
}

void ManufactureUpgradeWindow::addStars(const MapObjectDataBase& record) {
    const NQAmfCpp* const upgrades = DataHolder::instance()->artikulUpgrades;
    if (!upgrades) return;
    const NQAmfCpp& artikul = *record.getArtikulData();
    // The artikul holds only a key. The bonuses themselves are in the common table of upgrades,
    // one for each star in order.
    const NQAmfCpp& bonuses = upgrades->at(artikul.at("upgrade").at("upgradeInfo").toStr()).at("bonuses");
    const int count = Upgrade(artikul).levelMax;
    for (int i = 0; i < bonuses.size(); ++i) {
        // Centres the row on the top of the arc: 5 levels give places -2 to 2, and 4 levels give
        // -1.5 to 1.5. Dividing by a whole 2 would shift an even row to one side.
        const float place = i - (count - 1) / 2.0f;
        const Placement spot = at(onArc(place) + engine::Point{columnX, 0});
        // Both pictures lie on the same spot, and updateWindow shows one of them. Levels count
        // from 1, the index from 0.
        stars_.push_back({addPicture(batch, "production_star_on.png", spot),
                          addPicture(batch, "production_star_off.png", spot),
                          UpgradeBonusItem::create(bonuses[i], i + 1, record.getArtikulId())});
        addCard(stars_.back().card, place, byDevice(160), 0);
    }
}

void ManufactureUpgradeWindow::updateWindow() {
    // The record is fetched anew each time, so the window can be refreshed after its level or time
    // has changed.
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    const NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    if (!artikul) return;
    const Upgrade upgrade(*artikul);
    neededResources_ = upgrade.resources;
    neededTime_ = upgrade.productionTime;
    neededHouseLevel_ = upgrade.houseLevel;

    const int level = record->getProductionLevel();
    // At level 2 the stars 0 and 1 are lit and the others dark.
    for (int i = 0; i < std::ssize(stars_); ++i) {
        stars_[i].card->setIsActive(i < level);
        stars_[i].lit->setVisible(i < level);
        stars_[i].dark->setVisible(i >= level);
    }

    // Work beyond the need is cut off, so the label cannot show more than is asked for. With 9000
    // seconds done of 7200, both sides read the same.
    const int worked = std::min(record->getProductionTime(), neededTime_);
    bar->setValue(shareOf(worked, neededTime_));
    barLabel->setString(Utils::getTimeStr(worked, true) + " / " + Utils::getTimeStr(neededTime_, true));

    // Also true at level 0 when no stars could be made, and then the button is hidden as well.
    const bool isTopLevel = level == std::ssize(stars_);
    const std::string title = artikul->at("title").toStr();
    const std::string houseLevel = std::to_string(neededHouseLevel_);
    // Asked first, because at the top level the time no longer matters, whatever the record says.
    if (isTopLevel)
        describe(phrase("upgrade_max", title));
    else if (worked < neededTime_)
        describe(phrase("upgrade_need_time", title, Utils::getTimeStr(neededTime_, false), houseLevel));
    else
        describe(phrase("upgrade_ready", title, houseLevel));
    upgradeButton->setVisible(!isTopLevel);
    barLabel->setVisible(!isTopLevel);
}

void ManufactureUpgradeWindow::onButtonCLick(Node*) {
    const HouseMapObject* const house = MapController::instance()->getHouse();
    const auto houseRecord = house ? house->getObjectData() : nullptr;
    if (!houseRecord) return;

    // The house comes before all else: with a house at level 2 and a need of 3, the requirements
    // are not shown. Once the house has been upgraded, the callback closes this window.
    if (houseRecord->getProductionLevel() < neededHouseLevel_) {
        auto* const advice = new HouseSpeedupWindow;
        advice->initForObject(houseRecord->objectId, neededHouseLevel_,
                              BoundCallCreator::create(this, &ManufactureUpgradeWindow::onHouseUpgrade));
        WindowManager::instance()->addWindow(advice);
    } else {
        auto* const requirements = new UpgradeResourceWindow;
        // Opened even if the factory has not worked long enough, since that window puts a price on
        // the missing time.
        requirements->initWindow(objectId, neededTime_, neededResources_,
                                 BoundCallCreator::create(this, &ManufactureUpgradeWindow::onUpgrade));
        WindowManager::instance()->addWindow(requirements);
    }
}
