/*
 * Passes prices and purchases between the game and the store on the Java side. loadProductsInfo
 * settles the billing type, which selects the rates, then sends prices and ids out; the answer
 * arrives in loadProductsCallback. A purchase runs from onBuyPerform through buyProduct to
 * buyProductCallback, while authStatus marks the time spent in the store. Discounted purchases
 * also share lastAskedOnSale_ and a stored time, which a failure sets back to 0.
 */
#include "Classes/Bank/BankPlatform.h"

#include "Classes/Bank/Bank.h"
#include "Classes/GameApplication/GameApplication.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/Sale/SaleHelper.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/ServerTime.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/Text.h"
#include "engine/java/JavaBridge.h"

#include <cstdint>
#include <utility>

using engine::java::callVoid;
using NQ::NQAmfCpp;

static constexpr const char* kStore = "ru/quorvo/nqgservice/NQGSHelper";
// The rates have their prices in hundredths.
static constexpr double kPriceUnit = 0.01f;

// A call that brings back no value counts as a no, so askBillingType ends at its default when
// neither question gets through.
static bool askStore(const char* method) {
    return engine::java::callBool(kStore, method, "()Z").value_or(false);
}

bool BankPlatform::isGoogleBilling() { return askStore("isGoogleBilling"); }

bool BankPlatform::isSamsungBilling() { return askStore("isSamsungBilling"); }

BankPlatform::BillingType BankPlatform::askBillingType() {
    if (isGoogleBilling()) return BillingGoogle;
    if (isSamsungBilling()) return BillingSamsung;
    reportError("Unknown billing type! Default value (google) will be used");
    return BillingGoogle;
}

// The key is the number of the billing type as text, "2" for Google or "3" for Samsung; before
// loadProductsInfo has run it is "0". The static empty value gives the reference something to
// refer to when there is no table.
const NQAmfCpp& BankPlatform::getRates() const {
    static const NQAmfCpp none{};
    const NQAmfCpp* const bank = DataHolder::instance()->mobileBank;
    return bank ? bank->at(std::to_string(billingType_)).at("rates") : none;
}

// --- Prices ---

void BankPlatform::loadProductsInfo() {
    if (!DataHolder::instance()->mobileBank) return reportError("bank amf not loaded");
    // Has to come before getRates, which looks up the table by this type.
    billingType_ = askBillingType();
    std::vector<std::string> ids;
    for (const auto& [id, rate] : getRates()) {
        if (rate.at("active").intValue() == 0) continue;
        ids.push_back(id);
        // A price of 499 goes out as about 4.99. This is done for active rates whichever store is
        // in use, and before the request for the products.
        addSamsungProductPrice(id, rate.at("price").doubleValue() * kPriceUnit);
    }
    loadProducts(std::move(ids));
}

// The ids travel as one string, a and b as "a|b", so an id must not contain the bar itself.
void BankPlatform::loadProducts(std::vector<std::string> ids) {
    std::string joined;
    implode(joined, "|", ids);
    callVoid(kStore, "getProductInfo", "(Ljava/lang/String;)V", joined);
}

void BankPlatform::addSamsungProductPrice(const std::string& productId, double price) {
    callVoid(kStore, "addSamsungProductPrice", "(Ljava/lang/String;D)V", productId, price);
}

void BankPlatform::loadProductsCallback(const NQAmfCpp& info) {
    // A copy is kept because the caller's record is a temporary. An "error" answer is stored too,
    // so a non-null result doesn't prove that there are prices.
    productsInfo_ = std::make_unique<NQAmfCpp>(info);
    MainMapInterface::instance()->refreshSale();
}

// --- A purchase ---

// Only a return from the background ends that status by itself, and a store need not send the game there.
static void leaveStore() {
    // The first test spares a status that has been set to something else meanwhile.
    if (Authorization::authStatus == Authorization::StatusExternalScreen &&
        !GameApplication::isInBackground())
        Authorization::authStatus = Authorization::StatusNone;
}

void BankPlatform::onBuyPerform(const std::string& productId) {
    NQGSCpp::flurryEvent("BankBuy", {{"Description", "OnBuyClicked"}, {"ProductId", productId}});
    const SaleHelper& sale = *SaleHelper::instance();
    if (!sale.hasDiscountForProductId(productId)) return buyProduct(productId.c_str());

    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    const std::int64_t now = serverTime();
    // Below 0 when the farms have been set back since.
    const std::int64_t since = now - settings.intForKey(kLastDiscountedProductBought);
    // With a cooldown of 600 and a last purchase at 1000, a tap at 1300 is refused and one at 1600
    // goes through.
    if (since >= 0 && since < sale.getDiscountPurchaseCooldown()) {
        if (Bank* const bank = Bank::existing()) bank->showCooldownMessage();
        return;
    }
    // Written before the store has answered, so that a second tap is held off already.
    settings.setInt(now, kLastDiscountedProductBought);
    lastAskedOnSale_ = sale.discountForProductId(productId).discountCode;
    buyProduct(lastAskedOnSale_.c_str());
}

void BankPlatform::buyProduct(const char* productId) {
    // Set before the call, as the store may take the screen during it. If the call fails, no
    // answer will follow to reset the status, so it is done here.
    Authorization::authStatus = Authorization::StatusExternalScreen;
    if (!callVoid(kStore, "buy", "(Ljava/lang/String;)V", productId)) leaveStore();
}

void BankPlatform::buyProductCallback(bool success, const std::string& productId) {
    leaveStore();
    // The sale may have gone on to its next step meanwhile.
    const bool isOnSale =
        productId == lastAskedOnSale_ || SaleHelper::instance()->isDiscountProductId(productId);
    if (!success) {
        // Takes back the time that onBuyPerform wrote, so a failed attempt doesn't start the
        // cooldown.
        if (isOnSale) NQ::NQSettings::instance()->setInt(0, kLastDiscountedProductBought);
        return NQGSCpp::flurryEvent("BankBuyFail", {{"ProductId", productId}});
    }
    // Kept out of the condition below, where a closed bank would cut the evaluation short and
    // leave the purchase unmarked.
    const bool isUsedUp = DeviceDiscountsManager::instance()->markPurchase(productId);
    // An open bank would go on offering it.
    if (Bank* const bank = Bank::existing(); bank && (isOnSale || isUsedUp)) bank->closeBank();
    NQGSCpp::flurryEvent("BankBuySuccess", {{"ProductId", productId}});
    shareOnWalls(productId);
}

void BankPlatform::shareOnWalls(const std::string& productId) const {
    if (!DataHolder::instance()->mobileBank) return reportError("Bank is NULL!");
    const NQAmfCpp& rate = getRates().at(productId);
    if (rate.at("active").intValue() == 0) return;
    const int type = rate.at("moneyType").intValue();
    if (type != Money::Gold && type != Money::Brilliants) return;
    FacebookShareController::instance()->share(type == Money::Gold ? ShareBoughtGold : ShareBoughtBrilliants,
                                               rate.at("money").toStr(), ShareAsksPlayer);
}

void BankPlatform::setBonuses(const NQAmfCpp& bankRewards) {
    for (const auto& [key, set] : bankRewards) {
        Bonuses bonuses;
        const NQAmfCpp& items = set.at("bonusItems");
        for (int i = 0; i < items.size(); ++i) {
            // There may be newer kinds than this game knows.
            if (auto bonus = BonusCreator::create(items[i].at("bonus"))) bonuses.push_back(std::move(bonus));
        }
        const int id = set.at("id").intValue();
        // The size is read from the record and not counted, so it can exceed the number of bonuses
        // when unknown kinds were skipped. Ids that the table doesn't name keep their earlier
        // sets.
        bonusSizes_[id] = set.at("size").intValue();
        bonuses_[id] = std::move(bonuses);
    }
}
