/*
 * Credits a farm with what it buys from the bank and with the pay for watched videos.
 * prepareOffers() starts or ends a sale in the farm's record, and deliverProduct() reads it there
 * when a discounted product is bought. Such a product is looked for in the sale, then in the
 * bank's action, then among the device discounts, and the first that sells it settles the matter.
 */
#include "server/rules/Bank.h"

#include "Classes/Sale/SaleSteps.h"
#include "server/rules/Bonuses.h"
#include "server/rules/Calendar.h"
#include "server/rules/Farm.h"
#include "server/rules/Purse.h"
#include "server/rules/Refusal.h"
#include "server/rules/Tables.h"

namespace server {

// All stores sell at the same rates.
static constexpr const char* kBillingType = "2";

// Null when the list doesn't sell that product.
static const Value* offerOf(const Value& offers, const std::string& productId) {
    // The result points into the given list, which must outlive it.
    for (const Value& offer : elementsOf(offers)) {
        if (offer.at("discountCode").toStr() == productId) return &offer;
    }
    return nullptr;
}

static bool isOnSale(const Tables& tables, const Farm& farm, const std::string& productId) {
    const Value& sale = farm.record.at("actions").at("firstPayment");
    // Not set before prepareOffers() has begun the sale, nor after it has ended it.
    if (!sale.isSet("started")) return false;
    const Value& steps = tables["firstPaymentAction"].at("list");
    // The seconds since the farm's own start pick the step, each with its own rates; a negative
    // step counts as no sale.
    const int step = saleStepAt(steps, farm.now() - sale.at("started").intValue());
    return step >= 0 && offerOf(steps[step].at("ratesForMobile"), productId);
}

Value withPresentDiscounts(Value actionSettings, int now) {
    const int period = actionSettings.at("repeatsAfter").intValue();
    // Up to the first end the dates hold as written. From then on all four move by whole periods,
    // until the end lies after now. With an end of 1000, a period of 100 and now at 1250, the
    // shift is (250 / 100 + 1) * 100 = 300, and the end becomes 1300.
    const int sinceFirstEnd = now - actionSettings.at("bankDiscountsEndTime").intValue();
    if (period <= 0 || sinceFirstEnd < 0) return actionSettings;
    for (const char* date : {"bankDiscountsStartTime", "bankDiscountsEndTime",
                             "speedUpHarvestActionStartTime", "speedUpHarvestActionEndTime"})
        actionSettings[date] = actionSettings.at(date).intValue() + (sinceFirstEnd / period + 1) * period;
    return actionSettings;
}

// False when the bank's action doesn't sell it.
static bool claimBankDiscount(const Tables& tables, Farm& farm, const std::string& productId) {
    // Kept in a variable because the offer found below points into it.
    const Value action = withPresentDiscounts(tables["actionSettings"], farm.now());
    const Value* const offer = offerOf(action.at("bankDiscounts").at("ratesForMobile"), productId);
    const int start = action.at("bankDiscountsStartTime").intValue();
    const int end = action.at("bankDiscountsEndTime").intValue();
    // An end of 0 means that none is given; the action then lasts kUsualActionSeconds from its
    // start.
    if (!offer || farm.now() < start || farm.now() > (end == 0 ? start + kUsualActionSeconds : end))
        return false;
    if (farm.level() < action.at("bankDiscountsLevelMin").intValue()) return false;

    // From here on the farm is changed, so every condition has to be checked above.
    const int gift = offer->at("bonusArtikul").intValue();
    increase(farm.record["artikulStorage"][keyOf(gift)], 1);
    farm.tell("artikulDrop", Members{{"artikulId", gift}, {"count", 1}});
    return true;
}

// The model of the device is not known here.
static bool claimDeviceDiscount(const Tables& tables, Farm& farm, const std::string& productId) {
    for (const auto& [key, discount] : tables["bankDiscounts"]) {
        if (!offerOf(discount.at("typeInfo").at("rates"), productId)) continue;
        Value& used = farm.record["bankDiscountsUsed"][discount.at("code").toStr()];
        // A one-time discount already used is passed over, but the search goes on, as another one
        // may sell the same product.
        if (used.intValue() != 0 && discount.at("typeInfo").at("onetime").intValue() != 0) continue;
        used = 1;
        return true;
    }
    return false;
}

// The sale is for those who have come back on several days, until they have bought something.
void prepareOffers(const Tables& tables, Farm& farm) {
    Value& actions = farm.record["actions"];
    // deliverProduct() leaves this note, so the sale disappears from the record at the next call
    // after a purchase.
    if (farm.notes().isSet("hasBought")) return actions.unset("firstPayment");
    const Value& sale = tables["firstPaymentAction"];
    // A sale that has begun isn't begun again, or its steps would start over at each login.
    if (!actions.isSet("firstPayment") && farm.level() >= sale.at("levelMin").intValue() &&
        farm.notes().at("dailyBonusesTaken").intValue() >= sale.at("dailyBonusesMin").intValue())
        actions["firstPayment"]["started"] = farm.now();
}

void deliverProduct(const Tables& tables, Farm& farm, const std::string& productId) {
    const Value& rate = tables["mobileBank"].at(kBillingType).at("rates").at(productId);
    require(rate.at("active").intValue() != 0, "no such product");
    // The order matters: the two claims change the farm, and they are not reached when the price
    // is full or the sale has the product.
    require(rate.at("discount").intValue() == 0 || isOnSale(tables, farm, productId) ||
                claimBankDiscount(tables, farm, productId) || claimDeviceDiscount(tables, farm, productId),
            "that discount is not on offer");
    payFromPurse(tables, farm, rate.at("price").intValue());
    farm.notes()["hasBought"] = 1;

    Money bought = moneyOf(rate, "money");
    // The bonus is in the same currency: 100 with a bonus of 20 is credited and told as 120.
    bought.amount += rate.at("moneyBonus").intValue();
    farm.earnAndTell(bought);
    // A reward of 0 means that no set of items comes with the product.
    if (const int set = rate.at("reward").intValue()) {
        for (const Value& item : elementsOf(tables.entry("bankRewards", set).at("bonusItems")))
            grantBonus(farm, item.at("bonus"));
        farm.tell("bankReward", Members{{"rewardId", set}});
    }
}

void payForVideo(const Tables& tables, Farm& farm) {
    const Value& rules = tables["videoReward"];
    Value& videos = farm.notes()["videos"];
    // A count from another day is taken as 0, so nothing has to reset it at midnight. With 5
    // videos a day, the one after 4 seen is paid and the one after 5 refused.
    const int seen = videos.at("day").intValue() == dayOf(farm.now()) ? videos.at("seen").intValue() : 0;
    require(seen < rules.at("numDailyVideos").intValue(), "no video is left for today");
    videos = Members{{"day", dayOf(farm.now())}, {"seen", seen + 1}};
    farm.tell("videoBonus", Members{{"val", rules.at("brilliants")}});
    farm.earnAndTell({rules.at("brilliants").intValue(), Currency::Brilliants});
}

}
