/*
 * Lists what the next house level costs in goods and achievement points, and prices the points
 * that are still lacking. The base layout supplies the item and takes over the closing call; the
 * terms are then read from that item and the price of a point from the skills table.
 */
#include "Classes/HouseUpgrade/UpgradeHouseResourceWindow.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/Upgrade.h"

#include <algorithm>
#include <utility>

using NQ::NQAmfCpp;

void UpgradeHouseResourceWindow::initWindow(int objectId, BoundCallPtr onDone) {
    const NQAmfCpp* const artikul = initLayout(phrase("upgrade_house_start"), objectId, std::move(onDone));
    const NQAmfCpp* const skills = DataHolder::instance()->skills;
    if (!artikul || !skills) return;
    // Set before the terms are examined, so that the early return below leaves the upgrade
    // allowed.
    canUpgrade = true;

    // Without these nothing is asked for here, and the server decides.
    const NQAmfCpp& terms = artikul->at("upgrade");
    const NQAmfCpp& point = skills->at("achievementPoints");
    if (terms.at("skills").isUndef() || terms.at("resources").isUndef() || point.isUndef()) return;

    const Upgrade upgrade(*artikul);
    const int need = upgrade.achievementPoints;
    const int have = AchievementController::instance()->getCountTaken();
    shortfallPrice = Money(point, "ignorePrice");
    // The price of one point times the number lacking: 50 needed and 42 taken gives 8 times the
    // price. With 60 taken the difference is -10, which max turns into 0, so a surplus never makes
    // a negative price.
    shortfallPrice.mult(std::max(need - have, 0));

    const engine::Point row = addGoods(phrase("upgrade_house_req"), upgrade.resources);
    addPicture(batch, "achiv_sign.png", at(row.x - rowSpacing(), row.y));
    addCounts(row, std::to_string(have), std::to_string(need), have >= need);
    if (have >= need) addPicture(batch, "tick.png", at(row.x + rowSpacing(), row.y));
    updateUpgradeButton();
}
