/*
 * Shows one offer of the player's market and carries out its advert or its removal. The window
 * remembers the slot's number and looks the record up when needed, so initWithMarketItem has to
 * run before the other methods. A removal goes from onDelete through the question of
 * ConfirmRemoval to removeOffer. Both deeds tell the server and then have an open market make its
 * baskets anew.
 */
#include "Classes/Market/MarketGoodsInfo.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Subject.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Market/ConfirmRemoval.h"
#include "Classes/Market/Market.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

// The reference points into the market's own data, so it must not be kept across an update that
// replaces the slots.
static MarketItemData& offerIn(int slot) {
    return *UserController::instance()->getMarket().getItemInSlot(slot);
}

static void updateMarket() {
    if (Market* const market = Market::existing()) market->updateScrollItems();
}

void MarketGoodsInfo::initWithMarketItem(MarketItem* basket) {
    slot_ = basket->getTag();
    // The test holds the slot's number and asks the record, not the basket, because
    // updateScrollItems may have replaced the basket by then.
    setSubject(this, [slot = slot_] { return offerIn(slot).isOnOffer(); });
    advertised_ = offerIn(slot_).haveAdv();
    batch_ = addBatch(this, "Interface");

    WindowFrame frame(this, batch_, byDevice(760));
    const float side = frame.width;
    frame.addOutline(phrase("GoodsInfoCaption"), side);
    frame.closeButton->setSelector(&MarketGoodsInfo::onClose);
    const float offerY = side / 2 - 2 * frame.margin - frame.plankHeight - side / 8;
    addSkin(this, Skin::Frame, side - 2 * frame.margin, side / 4,
            at(0, offerY).whole().z(Skin::kFrameZOrder));
    addOffer(*basket, offerY);
    // Made without a text; updateCounterLabel fills it in below and so needs the button to exist.
    advertButton_ = addButton(this, &MarketGoodsInfo::onOfferingItems, batch_, "btn_create_new_sale.png", "",
                              at(0, -side / 5));
    addRemoval(-0.4f * side);
    updateCounterLabel();
    setWindowRect({-side / 2, -side / 2, side, side});
}

void MarketGoodsInfo::addOffer(const MarketItem& basket, float y) {
    std::string icon = resourceIcon(basket.getResourceId());
    if (icon.empty()) icon = "shop_item_nopreview.png";
    const std::string goods = inlinePicture(icon, "Icons") + "x" + std::to_string(basket.getCount());
    const std::string price = priceText({basket.getPrice(), Money::Gold});
    const HtmlLabel* const line = addLabel(this, goods + "          " + price, Font::Default, at(0, y).z(1));

    // Goods and price are one centred line, so the price's own width is measured to put the plate
    // behind it. If the line is 300 wide and the price 100, the price spans 50 to 150 and the
    // plate's middle is at 100.
    const float priceWidth = makeLabel(price, Font::Default)->getRealLabelWidth();
    engine::Sprite* const plate =
        addPicture(batch_, "money_shape_buy_slot.png", at((line->getRealLabelWidth() - priceWidth) / 2, y));
    plate->setScale(1.3f);
}

void MarketGoodsInfo::addRemoval(float y) {
    const Money price = marketPrice("dropPrice");
    const Placement plate = at(byDevice(70), y);
    addPicture(batch_, "money_shape_buy_slot.png", plate);
    addLabel(this, "  " + price.getCountStr() + inlinePicture(currencyIcon(price)), Font::Default,
             plate.z(1));
    // Kept because removeOffer lets the price fly off from this button.
    deleteButton_ = addButton(this, &MarketGoodsInfo::onDelete, batch_, "btn_delete_order.png",
                              at(byDevice(-30), y).anchor(1, 0.5f));
}

void MarketGoodsInfo::updateCounterLabel() {
    // An offer whose advert still runs can't be advertised again, so both button and countdown go.
    // Otherwise the text depends on whether the next advert is free.
    advertButton_->setVisible(!advertised_);
    if (advertised_) return hideCountdown();
    const Money price = marketPrice("advPrice");
    advertButton_->setString(isAdvertFree() ? phrase("advertiseGoodsInfoWP")
                                            : phrase("advertiseGoodsInfo", price.getCount(),
                                                     inlinePicture(currencyIcon(price)).c_str()));
    showCountdown({0, byDevice(-10)});
}

void MarketGoodsInfo::onOfferingItems(Node* sender) {
    // Payment comes first: when it fails the window stays open and nothing is sent.
    if (!startAdvert(slot_, advertButton_)) return;
    onClose(sender);
    StatisticsManager::instance()->addStatistics("BUY_MARKET_ADVERTISE", 1);
    ServerConnection::instance()->buyMarketAdvertise(slot_);
    advertised_ = true;
    updateCounterLabel();
    updateMarket();
}

void MarketGoodsInfo::onDelete(Node*) {
    // The question comes up only for a player who can pay; otherwise canPayElseOffer has dealt
    // with him.
    if (ConfirmGoToBank::canPayElseOffer(marketPrice("dropPrice"))) ConfirmRemoval::show(offerIn(slot_));
}

void MarketGoodsInfo::removeOffer() {
    const Money price = marketPrice("dropPrice");
    // Checked a second time, since the money may have been spent while the question was open.
    if (!ConfirmGoToBank::canPayElseOffer(price)) return;
    UserController::instance()->takeMoney(price);
    // Resource 0 marks the slot as empty, so the rebuilt basket can take new goods.
    offerIn(slot_).clear();
    ServerConnection::instance()->dropMarketItem(slot_);
    onClose(this);
    updateMarket();
    DropController::instance()->displayCostAnimationMoney(
        price, DropController::coordFromWindowNode(deleteButton_), nullptr);
}

// The close button, a tap outside and both deeds come through here, so that cancelCalls runs
// before the window closes.
void MarketGoodsInfo::onClose(Node* sender) {
    cancelCalls(this);
    clcClose(sender);
}
