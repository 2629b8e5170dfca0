/*
 * Reads the period, the least level and the Android offers of a bank discount, and tells which
 * cheaper product replaces a given one. Each call of initWithAmf replaces the earlier offers. The
 * lookups go through isActive, so they find an offer only within the period and for a player of
 * sufficient level.
 */
#include "Classes/Sale/GoogleDiscountsManager.h"

#include "Classes/Sale/SaleSteps.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

void GoogleDiscountsManager::initWithAmf(const NQAmfCpp& actionSettings) {
    // Cleared before anything can return early: a table without rates leaves no old offers behind,
    // and isActive stays false.
    discounts_.clear();
    minLevel_ = actionSettings.at("bankDiscountsLevelMin").intValue();
    startTime_ = actionSettings.at("bankDiscountsStartTime").intValue();
    endTime_ = actionSettings.at("bankDiscountsEndTime").intValue();
    // An end of 0 stands for none: a start of 1,000,000 then gives 3,592,000.
    if (endTime_ == 0) endTime_ = startTime_ + kUsualActionSeconds;

    const NQAmfCpp& action = actionSettings.at("bankDiscounts");
    if (!action.isSet("ratesForMobile")) return reportError("Rates for mobile are not set");
    const NQAmfCpp& offers = action.at("ratesForMobile");
    for (int i = 0; i < offers.size(); ++i) {
        const NQAmfCpp& offer = offers[i];
        if (offer.at("platform").toStr() != "Android") continue;
        discounts_.push_back({offer.at("originalCode").toStr(), offer.at("discountCode").toStr(),
                              offer.at("bonusArtikul").intValue()});
    }
}

bool GoogleDiscountsManager::isActive() const {
    UserController& user = *UserController::instance();
    const int now = user.getServerTime();
    return !discounts_.empty() && startTime_ <= now && now <= endTime_ && user.getSelfLevel() >= minLevel_;
}

GoogleDiscountData
GoogleDiscountsManager::getDiscountDataForProductId(const std::string& originalCode) const {
    // When nothing fits, the default result has an empty originalCode, which
    // hasDiscountForProductId takes as a no.
    const auto offer = std::ranges::find(discounts_, originalCode, &GoogleDiscountData::originalCode);
    return isActive() && offer != discounts_.end() ? *offer : GoogleDiscountData();
}

bool GoogleDiscountsManager::hasDiscountForProductId(const std::string& originalCode) const {
    return !getDiscountDataForProductId(originalCode).originalCode.empty();
}
