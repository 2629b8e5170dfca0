/*
 * Finds the running step of the sale from the server's time, and joins that step's offers with the
 * store's prices and the bank's amounts. Nothing here renews itself: refresh has to run before the
 * lookups, and again when the step or the prices may have changed. The lookups go through
 * isActive, so they find nothing unless there are exactly two offers. Marks of steps are kept in
 * the settings, apart from this state.
 */
#include "Classes/Sale/SaleHelper.h"

#include "Classes/Bank/BankPlatform.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQSettings.h"

#include <algorithm>

using NQ::NQAmfCpp;

static constexpr int kNotStarted = -1;

static int startTime() { return UserController::instance()->getPaymentActionStart(); }

// Gives 0 while the table isn't loaded, so callers needn't check for it.
static int numberOfAction(const char* key) {
    const NQAmfCpp* const action = DataHolder::instance()->firstPaymentAction;
    return action ? action->at(key).intValue() : 0;
}

static DiscountData readOffer(const NQAmfCpp& offer, const NQAmfCpp& products) {
    DiscountData data;
    data.originalCode = offer.at("originalCode").toStr();
    data.discountCode = offer.at("discountCode").toStr();
    // The old price belongs to the original product and the new one to its replacement, so both
    // codes must be among the products.
    data.oldPrice = Utils::formatPrice(products.at(data.originalCode).at("price").toStr());
    data.localizedPrice = products.at(data.discountCode).at("localizedPrice").toStr();
    data.discountSize = offer.at("discountSize").intValue();
    const NQAmfCpp& rate = BankPlatform::instance()->getRates().at(data.originalCode);
    // The amount comes from the original product's rate, bonus included: 100 and a bonus of 20
    // give 120.
    data.money = rate.at("money").intValue() + rate.at("moneyBonus").intValue();
    data.moneyType = rate.at("moneyType").intValue();
    return data;
}

// The table is read each time: the farm of the cache asks before there is one.
void SaleHelper::refresh() {
    // Reset first, so that each early return below leaves the sale inactive, with no offers and no
    // step.
    discounts_.clear();
    currentStep_ = -1;
    if (startTime() == kNotStarted) return;
    const NQAmfCpp* const action = DataHolder::instance()->firstPaymentAction;
    if (!action) return reportError("paymentAction amf is NULL");
    const NQAmfCpp* const products = BankPlatform::instance()->getProductsInfo();
    if (!products || products->isSet("error")) return;

    const NQAmfCpp& steps = action->at("list");
    // With durations of 100, 200 and 300, 150 seconds after the start is step 1, since 50 are left
    // after the first. At 700 all are used up and step 2 goes on.
    currentStep_ = saleStepAt(steps, serverTime() - startTime());
    if (currentStep_ < 0) return;
    const bool isSamsung = BankPlatform::askBillingType() == BankPlatform::BillingSamsung;
    const NQAmfCpp& offers = steps[currentStep_].at("ratesForMobile");
    for (int i = 0; i < offers.size(); ++i) {
        if (offers[i].at("platform").toStr() == (isSamsung ? "Samsung" : "Android"))
            discounts_.push_back(readOffer(offers[i], *products));
    }
}

// One offer or three make the sale inactive as well, not just none.
bool SaleHelper::isActive() const { return startTime() != kNotStarted && discounts_.size() == 2; }

int SaleHelper::getCurrentStepEndTime() const {
    if (!isActive()) return 0;
    const NQAmfCpp& steps = DataHolder::instance()->firstPaymentAction->at("list");
    int end = startTime();
    // Adds up the durations through the present step: a start of 1000 with steps of 100 and 200
    // ends step 1 at 1300.
    for (int i = 0; i <= currentStep_ && i < steps.size(); ++i) end += steps[i].at("duration").intValue();
    return end;
}

int SaleHelper::getMinLevel() const { return numberOfAction("levelMin"); }

int SaleHelper::getDiscountPurchaseCooldown() const { return numberOfAction("discountPurchaseCooldown"); }

std::string SaleHelper::getMarkStringForStep(int step) {
    return formatString("first_payment_action_step_%d_marked_%d", step,
                        UserController::instance()->getSelfUid());
}

bool SaleHelper::isCurrentStepMarked() const {
    return NQ::NQSettings::instance()->boolForKey(getMarkStringForStep(currentStep_));
}

void SaleHelper::markCurrentStep() {
    NQ::NQSettings::instance()->setBool(true, getMarkStringForStep(currentStep_));
}

// The pointer leads into discounts_, so the next refresh invalidates it. That is why the public
// lookups hand out copies or a plain yes or no.
template <class Field>
const DiscountData* SaleHelper::find(Field DiscountData::* field, const Field& value) const {
    const auto found = std::ranges::find(discounts_, value, field);
    return isActive() && found != discounts_.end() ? &*found : nullptr;
}

DiscountData SaleHelper::discountForMoneyType(int type) const {
    const DiscountData* const offer = find(&DiscountData::moneyType, type);
    return offer ? *offer : DiscountData();
}

DiscountData SaleHelper::discountForProductId(const std::string& originalCode) const {
    const DiscountData* const offer = find(&DiscountData::originalCode, originalCode);
    return offer ? *offer : DiscountData();
}

bool SaleHelper::hasDiscountForProductId(const std::string& originalCode) const {
    return find(&DiscountData::originalCode, originalCode) != nullptr;
}

bool SaleHelper::isDiscountProductId(const std::string& discountCode) const {
    return find(&DiscountData::discountCode, discountCode) != nullptr;
}
