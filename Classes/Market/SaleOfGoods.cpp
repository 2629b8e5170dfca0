/*
 * Lets a good from barn or silo be given a count and a gold price and be put into one slot of the
 * market, with or without an advert. createWithStorageType comes first, since it stores the slot
 * and builds the widgets the other methods use. A choice in the list arrives at onGoodsSelected, a
 * stepper goes through changeCount or changePrice, and all three end in updateCostButton, which
 * limits the price and redraws the controls. The scheduled tapOnScedule repeats a held stepper by
 * calling its handler again. onOfferingItems finally spends the goods, tells the server and fills
 * the local record of the slot.
 */
#include "Classes/Market/SaleOfGoods.h"

#include "Classes/Barn/StorageBar.h"
#include "Classes/Barn/StorageFill.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Market/Market.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/Market/MarketRules.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <cmath>

using engine::Point;

// Its picture holds the place of the chosen good's.
static constexpr int kPlaceholderResource = 178;
static constexpr int kPlusPriceTag = 11;
static constexpr int kMinusPriceTag = 12;
static constexpr int kHintPriority = 100;
static constexpr int kTextZOrder = 3;

// Both lookups through icons_ test it for null, so a good can still be chosen and sold without an
// icon batch.
SaleOfGoods::SaleOfGoods() : batch_(addBatch(this, "Interface", 2)), icons_(addBatch(this, "Icons", 2)) {}

// Defined here because selectedGood_ holds a GoodsScrollButton, which the header only declares;
// releasing it needs the full type.
SaleOfGoods::~SaleOfGoods() = default;

void SaleOfGoods::createWithStorageType(_StorageType, int slot) {
    slot_ = slot;
    initInterface();
}

// --- The layout ---

void SaleOfGoods::initInterface() {
    WindowFrame frame(this, batch_, byDevice(1504));
    const float width = frame.width;
    // Two thirds of the width, cut to a whole number: a width of 1504 gives a height of 1002.
    const float height = std::trunc(width * 2 / 3);
    frame.addOutline(phrase("SaleOfGoodsCaption"), height);
    // Makes room for the tabs.
    setPosition({byDevice(80), 0});
    // The origin is the middle of the window, so the left edge for content is -right, and bottom
    // is a negative number.
    const float right = width / 2 - frame.margin;
    const float top = height / 2 - 2 * frame.margin - frame.plankHeight;
    const float bottom = frame.margin - height / 2;

    const engine::Size list{std::trunc(0.57f * width), byDevice(748)};
    const Point listMiddle = truncated({list.width / 2 - right, top - list.height / 2});
    addSkin(this, Skin::Frame, list.width, list.height, at(listMiddle).z(Skin::kFrameZOrder));
    goods_ =
        addTo(this, GoodsScrollSelector::create(list, this, &SaleOfGoods::onGoodsSelected), at(listMiddle));
    // Halfway between the lower edge of the list and the bottom margin, where createStorageBar
    // later puts the bar and its text.
    storageBarPlace_ = {listMiddle.x, (top - list.height + bottom) / 2};
    tabsCorner_ = {-right, top - byDevice(40)};

    const engine::Size choice{std::trunc(0.404f * width), std::trunc(height / 2)};
    const Point choiceMiddle = truncated({right - choice.width / 2, top - choice.height / 2});
    addSkin(this, Skin::Frame, choice.width, choice.height, at(choiceMiddle).z(Skin::kFrameZOrder));
    addChoice(choiceMiddle, choice.width);
    addAdvertBox({right - choice.width, top - choice.height}, choice.width);
    offerButton_ = addButton(this, &SaleOfGoods::onOfferingItems, batch_, "btn_create_new_sale.png", "",
                             at(choiceMiddle.x, bottom + byDevice(10)).anchor(0.5f, 0));

    // Opening the first tab clears the choice and fills the list, which touches the list,
    // steppers, picture and offer button, so all of them have to exist by now.
    createTabBar(StorageBarn);
    updateCounterLabel();
    callEvery(0.1f, this, &SaleOfGoods::tapOnScedule);
}

void SaleOfGoods::addChoice(Point middle, float width) {
    // Rows are given as heights above or below the middle of the frame.
    const auto line = [middle](float y) { return middle + Point{0, byDevice(y)}; };
    goodTitle_ = addLabel(this, "", Font::Description, at(line(236)));
    countStepper_ = addStepper(line(146), width, &SaleOfGoods::onMinusGood, &SaleOfGoods::onPlusGood);

    engine::Sprite* const picture = icons_ ? icons_->getSprite(resourceIcon(kPlaceholderResource)) : nullptr;
    // A missing icon is only reported. The other methods use goodPicture_ without a null check, so
    // a sprite has to be added here in any case.
    if (!picture) reportError("_imgGood == NULL");
    goodPicture_ = addTo(this, orEmptySprite(picture), at(line(30)));

    addLabel(this, phrase("marketYourPrice"), Font::Description, at(line(-96)));
    addPicture(batch_, "money_shape_buy_slot.png", at(line(-192)))->setScale(1.4f);
    priceStepper_ = addStepper(line(-192), width, &SaleOfGoods::onMinusPrice, &SaleOfGoods::onPlusPrice);
    priceStepper_.minus->setTag(kMinusPriceTag);
    priceStepper_.plus->setTag(kPlusPriceTag);
}

SaleOfGoods::Stepper SaleOfGoods::addStepper(Point middle, float width, Handler onMinus, Handler onPlus) {
    const Point reach{0.3f * width, 0};
    const Stepper stepper{addButton(this, onMinus, batch_, "btn_minus_inactive.png", at(middle - reach)),
                          addButton(this, onPlus, batch_, "btn_plus_inactive.png", at(middle + reach)),
                          addLabel(this, "", Font::Default, at(middle).z(kTextZOrder))};
    // Matches the inactive pictures above. enable() does nothing when the state is already right,
    // so state and picture must agree from the start.
    stepper.minus->setIsEnabled(false);
    stepper.plus->setIsEnabled(false);
    return stepper;
}

// The empty box is the button and never changes; onCheck only shows or hides the tick lying on it.
void SaleOfGoods::addAdvertBox(Point corner, float width) {
    const Point place = corner + Point{byDevice(40), byDevice(-66)};
    addButton(this, &SaleOfGoods::onCheck, batch_, "chekbox_empty.png", at(place));
    tick_ = addPicture(batch_, "tick.png", at(place));
    tick_->setVisible(false);
    advertLabel_ = addLabel(this, "", Font::Description, at(place.x + byDevice(52), place.y).anchor(0, 0.5f),
                            byDevice(550, 300, 120));
    countdownPlace_ = corner + Point{width / 2, byDevice(-162)};
}

// --- Barn and silo ---

void SaleOfGoods::createTabBar(_StorageType storageType) {
    tabs_.addTo(this, &SaleOfGoods::updateTabBar, batch_, tabsCorner_);
    updateTabBar(tabs_.tabOf(storageType));
}

void SaleOfGoods::updateTabBar(Node* tab) {
    // Has to come before the list is filled: filling may choose a good through onGoodsSelected,
    // and clearing afterwards would wipe that choice.
    forgetGood();
    if (!tabs_.choose(tab)) return;
    // The observer leaves the scroll view before the fill and joins whichever one the list has
    // afterwards, so it doesn't matter whether filling replaces the view.
    if (goods_->scrollView) removeButtonStateObserver(goods_->scrollView.get());
    goods_->fillFromUsersStorage(tabs_.getStorageName());
    if (goods_->scrollView) addButtonStateObserver(goods_->scrollView.get());
    createStorageBar();
}

void SaleOfGoods::createStorageBar() {
    // Built on the first tab only; later tabs reuse the bar and just refresh its value and text.
    if (!storageBar_) {
        storageBar_ = addTo(this, StorageBar::create(StorageProgressPlain, byDevice(970)),
                            at(storageBarPlace_).anchor(0.5f, 0.5f));
        storageLabel_ = addLabel(this, "", Font::Default, at(storageBarPlace_).z(kTextZOrder));
    }
    updateStorageBar();
}

void SaleOfGoods::updateStorageBar() {
    const StorageFill fill(tabs_.getStorageName());
    storageLabel_->setString(fill.text());
    storageBar_->setValue(fill.ratio());
}

// --- Count and price ---

void SaleOfGoods::forgetGood() {
    if (selectedGood_) selectedGood_->setIsActive(false);
    selectedGood_ = nullptr;
    goodTitle_->setString("");
    goodPicture_->setVisible(false);
    HintButton::purgeHints(buttonsController.get());
    for (const Stepper& stepper : {countStepper_, priceStepper_}) {
        enable(stepper.minus, "btn_minus", false);
        enable(stepper.plus, "btn_plus", false);
    }
    countStepper_.value->setString("");
    priceStepper_.value->setString(priceText({0, Money::Gold}));
    // count_ and price_ keep their old values here. That does no harm while selectedGood_ is null,
    // because the steppers and the sale check it first.
    setCanOffer(false);
}

void SaleOfGoods::setCanOffer(bool can) {
    const std::uint8_t light = can ? 255 : 180;
    offerButton_->setIsEnabled(can);
    offerButton_->setColor({light, light, light});
}

void SaleOfGoods::onGoodsSelected(Node* button) {
    // Anything but a goods button gives null here, and the method then leaves the display as it
    // was.
    selectedGood_ = dynamic_cast<GoodsScrollButton*>(button);
    if (!selectedGood_) return;
    const int resourceId = selectedGood_->getProductId();
    goodTitle_->setString(selectedGood_->getProductInfo().at("title").toStr());
    // Half the stock is suggested, but at least 1 and at most kMostInOneOffer: 7 pieces suggest 3,
    // a single piece suggests 1.
    count_ = std::clamp(selectedGood_->getCount() / 2, 1, kMostInOneOffer);
    // Needs the new count_, since getMostPrice multiplies by it: 3 pieces at no more than 10 each
    // allow 30, so 15 is suggested.
    price_ = getMostPrice() / 2;

    // If there is no frame for this good, the previous picture stays.
    if (auto* const frame = icons_ ? icons_->batchSpriteFrameByName(resourceIcon(resourceId)) : nullptr)
        goodPicture_->setDisplayFrame(frame);
    goodPicture_->setVisible(true);
    // The old hint goes first, or hints for earlier goods would pile up over the same picture.
    HintButton::purgeHints(buttonsController.get());
    addTo(buttonsController, HintButton::createAsResource(goodPicture_, resourceId, kHintPriority),
          at(goodPicture_->getPosition()));
    updateCostButton();
}

int SaleOfGoods::getMostCount() const { return std::min(selectedGood_->getCount(), kMostInOneOffer); }

int SaleOfGoods::getMostPrice() const { return count_ * selectedGood_->getMarketPriceMax(); }

void SaleOfGoods::changeCount(int step) {
    // Ends the hold, so one call makes one step; tapOnScedule sets the button again to go on. The
    // step was computed from the hold before this call, so clearing it here doesn't change it.
    heldButton_ = nullptr;
    if (!selectedGood_) return;
    // Big steps stop at the limits: with 12 allowed, 10 plus a step of 8 gives 12, and 3 minus 8
    // gives 1.
    count_ = std::max(1, std::min(count_ + step, getMostCount()));
    // A new count discards a price the player has set and starts again from the suggested one.
    updateCost();
    updateCostButton();
}

void SaleOfGoods::changePrice(int step) {
    heldButton_ = nullptr;
    if (!selectedGood_) return;
    // The floor is one gold for each piece, so 5 pieces don't go below 5. The upper limit is
    // applied in updateCostButton.
    price_ = std::max(count_, price_ + step);
    updateCostButton();
}

// Halves the price of one piece before multiplying, so rounding differs from onGoodsSelected: 3
// pieces at no more than 7 cost 9 here and 10 there.
void SaleOfGoods::updateCost() { price_ = count_ * (selectedGood_->getMarketPriceMax() / 2); }

void SaleOfGoods::updateCostButton() {
    // Every change of count or price passes through here, so this is where the price gets its
    // final range. A piece worth at most 1 makes updateCost yield 0, which becomes 1.
    price_ = std::max(1, std::min(price_, getMostPrice()));
    enable(countStepper_.plus, "btn_plus", count_ < getMostCount());
    enable(countStepper_.minus, "btn_minus", count_ > 1);
    enable(priceStepper_.minus, "btn_minus", price_ > 1);
    enable(priceStepper_.plus, "btn_plus", price_ < getMostPrice());
    setCanOffer(true);
    countStepper_.value->setString("x" + std::to_string(count_));
    priceStepper_.value->setString(formatString("<font color=#FFFFFF>%d</font> ", price_) +
                                   inlinePicture("gold_coin.png"));
}

void SaleOfGoods::enable(ScaleButton* stepper, const char* picture, bool enabled) {
    // Runs for four buttons at each step, up to ten times a second during a hold, so a picture is
    // only made when the state really changes.
    if (stepper->getIsEnabled() == enabled) return;
    stepper->setIsEnabled(enabled);
    stepper->setButtonSprite(
        makePicture(batch_, std::string(picture) + (enabled ? ".png" : "_inactive.png")));
}

// --- Holding a stepper ---

void SaleOfGoods::ButtonPushed(AButton* button) {
    // Any observed button may land here, not just a stepper; tapOnScedule sorts out the others.
    heldButton_ = button;
    holdStart_ = serverTime();
}

int SaleOfGoods::getSecondsHeld() const { return heldButton_ ? serverTime() - holdStart_ : 0; }

// The step is the cube of the whole seconds held: a short tap counts as one second and moves by 1,
// two seconds move by 8, three by 27.
int SaleOfGoods::getTapCount() const {
    // The limit keeps the cube within an int.
    const int seconds = std::clamp(getSecondsHeld(), 1, 1000);
    return seconds * seconds * seconds;
}

void SaleOfGoods::tapOnScedule() {
    auto* const held = dynamic_cast<ScaleButton*>(heldButton_.get());
    // The first second belongs to the ordinary tap; repeating starts only after it.
    if (!held || !held->isPressed() || getSecondsHeld() < 1) return;
    if (!countStepper_.has(held) && !priceStepper_.has(held)) return;
    // Runs the same handler as a tap, which reads the step from getTapCount while heldButton_ is
    // still set.
    held->getSelector().call(this, held);
    // The handler has cleared heldButton_, so it is restored to keep repeating. holdStart_ stays,
    // which lets the steps grow. A button disabled at its limit isn't restored, and the hold ends.
    if (held->getIsEnabled()) heldButton_ = held;
}

// --- The advert and the sale ---

void SaleOfGoods::onCheck(Node*) {
    advertise_ = !advertise_;
    tick_->setVisible(advertise_);
    updateCounterLabel();
}

void SaleOfGoods::updateCounterLabel() {
    const Money price = marketPrice("advPrice");
    const std::string currency = " " + inlinePicture(currencyIcon(price));
    advertLabel_->setString(
        isAdvertFree() ? phrase("addAdInNewspaper", kAdvertEffect)
                       : phrase("addAdInNewspaperWP", kAdvertEffect, price.getCount(), "") + currency);
    // The button names a price only when the advert is ticked and has to be paid for; with the box
    // empty or a free advert it shows the plain text.
    offerButton_->setString(advertise_ && !isAdvertFree()
                                ? phrase("offeringItems", price.getCount(), currency.c_str())
                                : phrase("offeringItemsWP"));
    showCountdown(countdownPlace_);
}

void SaleOfGoods::onOfferingItems(Node* sender) {
    Market* const market = Market::existing();
    const MarketItem* const basket = market ? market->getMarketItemByTag(slot_) : nullptr;
    // Without a chosen good or a basket for the slot nothing is spent or sent.
    if (!selectedGood_ || !basket) return;
    if (advertise_ && !startAdvert(slot_, basket)) return;
    UserController& user = *UserController::instance();
    const int resourceId = selectedGood_->getProductId();
    // The goods must leave the storage before the server hears of the offer; if they can't be
    // taken, the slot stays as it was.
    if (!user.takeResource(resourceId, count_)) return;

    if (advertise_) StatisticsManager::instance()->addStatistics("BUY_MARKET_ADVERTISE", 1);
    ServerConnection::instance()->addMarketItem(resourceId, count_, slot_, price_, advertise_);
    // The local record is filled at once, without waiting for an answer, so that the refresh below
    // can show the offer.
    MarketItemData& offer = *user.getMarket().getItemInSlot(slot_);
    offer.resourceId = resourceId;
    offer.count = count_;
    offer.price = {price_, Money::Gold};

    const auto [width, height] = basket->getContentSize();
    // Worked out before the window closes and the market is refreshed, so the animation doesn't
    // depend on what they do to the basket.
    const Point from = DropController::coordFromWindowNode(basket) + Point{0.8f * width, height / 2};
    clcClose(sender);
    market->updateScrollItems();
    DropController::instance()->displayCostAnimation({{resourceId, count_}}, 1, from, nullptr);
}
