/*
 * Keeps the server's daily bonus offer for the windows that show it. processAmf stores the day and
 * both sets of bonuses first and only then asks the map for the chest, so whatever opens from
 * there finds the data complete. On somebody else's farm the offer is stored without a chest.
 */
#include "Classes/DailyBonus/DailyBonusHelper.h"

#include "Classes/GameData/GameBonus.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

void DailyBonusHelper::processAmf(const NQAmfCpp& offer) {
    hasOffer_ = true;
    if (offer.isSet("count")) setDay(offer.at("count").intValue());
    fillBonusItemsFromAmf(offer.at("bonusData"));
    fillLostBonuses(offer.at("bonusDataLost"));
    if (UserController::instance()->getIsUserFarm()) MapController::instance()->showDailyBonus();
}

// The last one counts. The brilliants of the last day are listed too, but are in no box.
void DailyBonusHelper::fillBonusItemsFromAmf(const NQAmfCpp& bonusData) {
    std::vector<BonusPtr> bonuses;
    for (const auto& [key, entry] : bonusData) {
        if (BonusPtr bonus = BonusCreator::create(entry.at("bonus"))) bonuses.push_back(std::move(bonus));
    }
    const auto extra = std::ranges::find_if(
        bonuses, [this](const BonusPtr& bonus) { return brillBonus_ && brillBonus_->isEqual(bonus); });
    // Only the first match goes, and never the sole bonus: of a crop and the brilliants the crop
    // stays, of the brilliants alone they stay.
    if (extra != bonuses.end() && bonuses.size() > 1) bonuses.erase(extra);
    if (!bonuses.empty()) givenBonus_ = bonuses.back();
}

void DailyBonusHelper::fillLostBonuses(const NQAmfCpp& bonusDataLost) {
    // An undefined list leaves the earlier bonuses in place.
    if (bonusDataLost.isUndef()) return;
    lostBonuses_.clear();
    for (const auto& [key, entry] : bonusDataLost)
        lostBonuses_.push_back(BonusCreator::create(entry.at("bonus")));
}

void DailyBonusHelper::takeDailyBonus() {
    ServerConnection::instance()->requestTemplate("sq", "takeDailyBonus", "rc", "takeDailyBonus");
}
