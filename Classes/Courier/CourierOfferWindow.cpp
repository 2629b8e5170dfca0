/*
 * Shows the offers of the current order in a row, with a button to drop them and the hire time
 * left. Buying closes the window; dropping leads on to the hire window or to a new choice of
 * goods, depending on that time. The tag of an item is the slot id that the purchase needs.
 */
#include "Classes/Courier/CourierOfferWindow.h"

#include "Classes/Courier/CourierBubble.h"
#include "Classes/Courier/CourierDialog.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/UserController/User.h"

#include <algorithm>
#include <cmath>

CourierOfferWindow::CourierOfferWindow() {
    const CourierBubble& bubble = *addBubble(phrase("courier_offers"));
    const auto [rowLeft, rowRight] = addOffers(bubble);
    const engine::Size balloon = bubble.getBubbleSize();
    const engine::Point corner{balloon.width / -6, -balloon.height};
    const auto [width, height] = createTextButton(phrase("courier_drop_order"), 1, corner)->getContentSize();
    timeLabel_ = addLabel(this, "123", Font::Default, at(balloon.width / 3, balloon.height));
    // Replaces the placeholder text at once instead of after the first second; the label must
    // exist by now.
    updateTime();
    const float bottom = corner.y - height;
    // A tap on an offer must not count as one beside the window.
    const float left = std::min(corner.x - 0.1f * width, rowLeft);
    const float right = std::max(corner.x + 1.2f * width, rowRight);
    setWindowRect({left, bottom, right - left, balloon.height + height - bottom});
}

std::pair<float, float> CourierOfferWindow::addOffers(const CourierBubble& bubble) {
    auto& order = user().getCourier().order;
    if (!order) return {};
    // Sorts by count in the user's own order, not in a copy, so the new sequence remains after the
    // window has closed.
    std::ranges::sort(order->results, {}, &OfferData::count);
    const float middle = std::trunc(std::trunc(bubble.getContentNode()->getContentSize().width) / 2) -
                         std::trunc(bubble.getBubbleSize().width / 6);
    // Three offers take the places -1.5, -0.5 and 0.5. At a step of 0.9 widths their left edges
    // lie at -1.35, -0.45 and 0.45 widths from the middle, each item overlapping the next by a
    // tenth.
    float place = static_cast<float>(order->results.size()) / -2;
    std::pair ends{middle, middle};
    for (const OfferData& offer : order->results) {
        MarketItem* const item =
            MarketItem::create(true, offer.resourceId, offer.count, {offer.price, Money::Gold}, false, this,
                               batch, &CourierOfferWindow::onOfferSelect);
        const auto [width, height] = item->getContentSize();
        const float x = middle + place++ * 0.9f * width;
        addTo(buttonsController, item, at(x, height / 2.9f).anchor(0, 1));
        item->setTag(offer.slotId);
        ends = {std::min(ends.first, x), x + width};
    }
    return ends;
}

void CourierOfferWindow::onOfferSelect(Node* item) {
    if (!GameLogic::instance()->courierBuyOffer(item->getTag())) return;
    // The price comes from the bought entry of the courier, so it is read only after the purchase
    // has succeeded.
    showCost({user().getCourier().bought->price, Money::Gold}, item);
    clcClose(item);
}

void CourierOfferWindow::onClick(Node* button) {
    clcClose(button);
    // The offers last until he can look for something else.
    if (UserController::instance()->getCourierHireTime() < 1) return CourierDialog::showHireWindow();
    GameLogic::instance()->courierDropOrder();
    CourierDialog::showSelectResourceWindow();
}

// The result is ignored on purpose: when the time runs out the label goes empty, but the offers
// stay open.
void CourierOfferWindow::updateTime() {
    showTimeLeft(timeLabel_, "left", "courier_hire_time_mob", user().getCourierHireTime());
}
