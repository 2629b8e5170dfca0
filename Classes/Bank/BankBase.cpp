/*
 * Joins what the store sells with the bank's rates and turns each usable pair into a button.
 * initData fills the two maps and the list of shown ids, and configFor later reads them to work
 * out prices and discounts, so initData has to run first. A press goes through onBuy, which locks
 * further purchases, waits half a second and hands the product id to the platform.
 */
#include "Classes/Bank/BankBase.h"

#include "Classes/Bank/BankButton.h"
#include "Classes/Bank/BankPlatform.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Sale/DeviceDiscountsManager.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "Classes/Sale/SaleHelper.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"

#include <utility>

using NQ::NQAmfCpp;

static constexpr int kSaleTag = 10;
static constexpr int kOnTop = 100;
static constexpr float kPurchaseDelay = 0.5f;

static bool isMissing(const NQAmfCpp& record) { return record.isUndef() || record.isNull(); }

static void takePictureAndReward(BankButtonConfig& config, const NQAmfCpp& rate) {
    // Used for an icon outside 1 to 6: 0 and 7 both become 3, so that a picture and a gloss exist
    // for it.
    constexpr int usualIcon = 3;
    const int icon = rate.at("icon").intValue();
    config.icon = icon >= 1 && icon <= BankButton::kIcons ? icon : usualIcon;
    config.reward = rate.at("reward").intValue();
}

bool BankBase::initData() {
    if (!DataHolder::instance()->mobileBank) {
        reportError("Bank data holder is NULL");
        return false;
    }
    const BankPlatform& platform = *BankPlatform::instance();
    const NQAmfCpp* const products = platform.getProductsInfo();
    if (!products) {
        reportError("Bank products info is NULL");
        return false;
    }
    // The platform may hand over a record with an error in place of products. This one is logged
    // as an event, not as an error report.
    if (products->at("error").toStr() == BankPlatform::kBillingNotAvailable) {
        NQGSCpp::flurryEvent("BankError", {{"Description", phrase(BankPlatform::kBillingNotAvailable)}});
        return false;
    }
    for (const auto& [id, product] : *products) {
        // A product that lacks its own record or its rate is reported and skipped, and the rest
        // still load.
        const NQAmfCpp& rate = platform.getRates().at(id);
        if (isMissing(product)) {
            reportError("Invalid productItem for prouctId" + id);
        } else if (isMissing(rate)) {
            reportError("Invalid rateItem for prouctId" + id);
        } else {
            // Stored before the filter is asked, because configFor looks up discount products that
            // have no button of their own.
            storeInfo_[id] = product;
            rates_[id] = rate;
            if (filterProduct(rate)) productIds.push_back(id);
        }
    }
    return checkProduts();
}

NQAmfCpp BankBase::rateOf(const std::string& productId) const {
    // The test avoids at() on the map, which would throw for an unknown id.
    return rates_.contains(productId) ? rates_.at(productId) : NQAmfCpp();
}

std::string BankBase::priceOf(const std::string& productId) const {
    return storeInfo_.contains(productId) ? storeInfo_.at(productId).at("localizedPrice").toStr() : "";
}

BankButtonConfig BankBase::configFor(const std::string& productId) const {
    const NQAmfCpp rate = rateOf(productId);
    BankButtonConfig config;
    config.width = buttonWidth;
    config.isGold = rate.at("moneyType").intValue() == Money::Gold;
    config.money = rate.at("money").intValue();
    config.moneyBonus = rate.at("moneyBonus").intValue();
    config.moneyOld = rate.at("moneyOld").intValue();
    config.productId = productId;
    config.price = priceOf(productId);
    takePictureAndReward(config, rate);

    const std::string forDevice = DeviceDiscountsManager::instance()->getDiscountIdForProductId(productId);
    const GoogleDiscountsManager& action = *GoogleDiscountsManager::instance();
    const SaleHelper& sale = *SaleHelper::instance();
    // The three marks are found independently and several can be set, but one branch below decides
    // the prices: the device's discount wins over the sale, and the sale over the bank's action.
    config.samsungMark = !forDevice.empty();
    config.googleDiscountMark = action.hasDiscountForProductId(productId);
    config.firstPaymentMark = sale.hasDiscountForProductId(productId);
    if (config.samsungMark) {
        // From here on the button buys the discount product, while price keeps the usual product's
        // price to be crossed out.
        config.productId = forDevice;
        config.newPrice = priceOf(forDevice);
    } else if (config.firstPaymentMark) {
        // The product is swapped when it is bought.
        const DiscountData offer = sale.discountForProductId(productId);
        config.price = offer.oldPrice;
        config.newPrice = offer.localizedPrice;
    } else if (config.googleDiscountMark) {
        config.productId = action.getDiscountDataForProductId(productId).discountCode;
        // If the store doesn't know the discount product, the new price is empty and BankButton
        // refuses the configuration.
        config.newPrice = priceOf(config.productId);
        // Picture and reward now come from the discount's rate; the money amounts stay those of
        // the usual product.
        takePictureAndReward(config, rateOf(config.productId));
    }
    return config;
}

BankButton* BankBase::addButton(ButtonsController* controller, engine::Point position,
                                const std::string& productId) {
    const auto refuse = [](const char* reason) {
        reportError(reason);
        return nullptr;
    };
    if (!controller) return refuse("Got ButtonsController as null");
    if (productId.empty()) return refuse("Got empty productId");
    // Has to precede configFor, which would otherwise read its amounts from an undefined rate.
    if (!rates_.contains(productId)) return refuse("Got missing productId");

    const BankButtonConfig config = configFor(productId);
    BankButton* const button = BankButton::create(config, this, &BankBase::onBuy);
    if (!button) return refuse("An error occured while creating BankButton");
    markAsPriced(button);
    // The tag lets onBuy recognize a product of the sale later, and the higher order draws it
    // above its neighbours.
    if (config.firstPaymentMark) button->setTag(kSaleTag);
    return addTo(controller, button, at(position).z(config.firstPaymentMark ? kOnTop : 0));
}

HintButton* BankBase::addHint(ButtonsController* controller, BankButton* button) {
    engine::Sprite* const area = addPicture(batch, "blue_frame.png", at(0, 0).z(kOnTop));
    area->setVisible(false);
    // The present is drawn at 0.8 of the button's width, which is 0.3 to the right of its middle.
    // A button 500 wide moves the hint by 150 both right and up.
    const float reach = 0.3f * static_cast<float>(button->getWidth());
    return addTo(controller, HintButton::createAsBankBonus(area, button->getBonusId(), kOnTop),
                 at(button->getPosition() + engine::Point{reach, reach}));
}

void BankBase::onBuy(Node* button) {
    const auto* const product = dynamic_cast<BankButton*>(button);
    if (!product) return;
    // Sets the lock and tests its old value in one step: a second press during the delay is logged
    // and buys nothing. A node that isn't a BankButton has returned before this and leaves the
    // lock alone.
    if (std::exchange(isPurchaseLocked_, true))
        return NQGSCpp::flurryEvent("BankCantBuy", {{"Description", "PurchaseLock"}});
    if (button->getTag() == kSaleTag) lastSaleButton_ = button;
    runAction(engine::Sequence::create({
        engine::Delay::create(kPurchaseDelay),
        engine::Call::create([this, id = product->getProductId()](Node*) { onBuyPerform(id); }),
    }));
}

void BankBase::onBuyPerform(const std::string& productId) {
    // Unlocked before the platform is called, so the lock covers just the delay and not the
    // purchase itself.
    isPurchaseLocked_ = false;
    BankPlatform::instance()->onBuyPerform(productId);
}

void BankBase::showCooldownMessage() {
    // Until a sale product has been pressed there is no place to show the message at.
    if (!lastSaleButton_) return;
    MapMessageController::instance()->showOnParent(phrase("sale_cooldown"), this,
                                                   lastSaleButton_->getPosition(), true, buttonWidth,
                                                   0.35f * getWindowScale(), kOnTop);
}
