/*
 * Lists the goods and working time for a factory's next star and carries out the upgrade on its
 * record. initWindow sets up the price of the missing time, which upgradeRecord later reads to
 * tell whether time was bought. The layout, the rows of goods and the button come from the base
 * class.
 */
#include "Classes/ManufactureUpgrade/UpgradeResourceWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/FarmWindow/WindowBar.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ProductionRules.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>
#include <utility>

void UpgradeResourceWindow::initWindow(int objectId, int neededTime, const std::map<int, int>& needed,
                                       BoundCallPtr onDone) {
    // Stored first, since both addTimeRow and upgradeRecord read it.
    neededTime_ = neededTime;
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!initLayout(phrase("upgrade_start"), objectId, std::move(onDone)) || !settings) return;
    canUpgrade = true;

    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    // The cap keeps the missing time from going below zero.
    const int worked = std::min(record->getProductionTime(), neededTime);
    shortfallPrice = Money(*settings, "prodUpgradeSpeedUpPrice");
    // The setting is the price of one hour. With 36000 seconds needed and 30000 worked, the hours
    // are reckoned from the 6000 that are missing.
    shortfallPrice.mult(startedHours(neededTime - worked));

    // The goods are added first, and the place that addGoods returns is where the time row goes.
    addTimeRow(addGoods(phrase("upgrade_resource_need"), needed), worked);
    updateUpgradeButton();
}

void UpgradeResourceWindow::addTimeRow(engine::Point place, int worked) {
    ProgressBar* const bar = addGlazedBar(this, batch, at(place).whole());
    bar->setValue(shareOf(worked, neededTime_));
    const bool isMet = worked >= neededTime_;
    addCounts(place, Utils::getTimeStr(worked, true), Utils::getTimeStr(neededTime_, true), isMet);

    const float reach = bar->getContentSize().width / 2;
    // An anchor of 1.2 leaves a fifth of the clock's width free before the bar. A clock 50 wide
    // ends 10 points to its left.
    addPicture(batch, "timer_icon.png", at(place.x - reach, place.y).anchor(1.2f, 0.5f));
    if (isMet) addPicture(batch, "tick.png", at(place.x + reach, place.y).anchor(0, 0.5f));
}

void UpgradeResourceWindow::upgradeRecord(MapObjectDataBase& record) {
    // A price above zero means that the player paid for missing time, so the record is given the
    // full time.
    if (shortfallPrice.getCount() > 0) record.setProductionTime(neededTime_);
    record.setProductionLevel(record.getProductionLevel() + 1);
}
