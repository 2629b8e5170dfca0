/*
 * Starts adverts for the player's market and counts down to the next free one. The labels and the
 * timer have separate lives: hideCountdown removes only the labels, while the timer runs on until
 * an advert is free and then cancels itself. freeAdTimerRunning_ keeps a second timer from being
 * started when the countdown is shown again.
 */
#include "Classes/Market/AdvertisingWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <utility>

static int advertCooldownLeft() {
    return secondsUntil(UserController::instance()->getSelfMarket().advCooldown);
}

bool AdvertisingWindow::isAdvertFree() { return UserController::instance()->getSelfMarket().haveFreeAdv(); }

void AdvertisingWindow::showCountdown(engine::Point place) {
    // Showing it twice replaces the labels rather than stacking them.
    hideCountdown();
    if (isAdvertFree()) return;
    countdownCaption_ = addLabel(this, phrase("freeAdAfter"), Font::Description, at(place));
    countdown_ = addLabel(this, "", Font::Default, at(place.x, place.y - byDevice(48)));
    if (!std::exchange(freeAdTimerRunning_, true))
        callEvery(1, this, &AdvertisingWindow::updateFreeAdCounter, false);
    // Fills the empty label at once, not after the first second.
    updateFreeAdCounter(true);
}

void AdvertisingWindow::hideCountdown() {
    // Both labels are made together, so one check serves for both. Their pointers are emptied
    // because the timer may still tick and would write to a removed label.
    if (!countdown_) return;
    std::exchange(countdownCaption_, nullptr)->removeFromParent();
    std::exchange(countdown_, nullptr)->removeFromParent();
}

void AdvertisingWindow::updateFreeAdCounter(bool) {
    if (isAdvertFree()) {
        cancelCalls(this, &AdvertisingWindow::updateFreeAdCounter);
        freeAdTimerRunning_ = false;
        return updateCounterLabel();
    }
    if (countdown_) countdown_->setString(Utils::getTimeStr(advertCooldownLeft(), false));
}

bool AdvertisingWindow::startAdvert(int slot, const Node* payer) {
    UserController& user = *UserController::instance();
    MarketData& market = user.getMarket();
    // One setting serves as the length of the advert and as the wait for the next free one. At
    // server time 1000 with a setting of 3600, both end at 4600.
    const int end = user.getServerTime() + marketSetting("advCooldown");
    if (market.haveFreeAdv()) {
        market.advCooldown = end;
    } else {
        const Money price = marketPrice("advPrice");
        // Nothing has been changed yet, so a refusal leaves the market as it was.
        if (!ConfirmGoToBank::canPayElseOffer(price)) return false;
        user.takeMoney(price);
        DropController::instance()->displayCostAnimationMoney(
            price, DropController::coordFromWindowNode(payer), nullptr);
    }
    // The slot must hold an item. A paid advert gets here without touching advCooldown, so the
    // wait for the free one is not prolonged.
    market.getItemInSlot(slot)->advTime = end;
    return true;
}
