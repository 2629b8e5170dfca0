/*
 * Shows how a wish stands on one of three pages, for waiting, for a result and for the cool-down.
 * The pages are built once, and the status worked out from the user's data decides which of them
 * is visible. A timer rewrites the remaining time every half second and calls updateState, which
 * also hands over to the request window when neither a wish nor a cool-down is left. Taps change
 * the user's data, tell the server and then update the pages or close the window.
 */
#include "Classes/Wishes/WishStatusWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"
#include "Classes/Wishes/WishReqWindow.h"
#include "Classes/Wishes/WishResult.h"
#include "Classes/Wishes/WishSettings.h"
#include "Classes/Wishes/WishWidgets.h"

#include <algorithm>
#include <utility>

using engine::Point;

namespace {
// Between the player and the friend on screen.
struct Standing {
    int coolDownEnd = 0;
    WishReqData wish;
};
}

// Asked anew at each use, as the wish may be answered or run out while the window is open. Slot 0
// means that there is no wish.
static Standing standing() {
    Standing now;
    user().getOutWishStatusForCurrentNeighbour(now.coolDownEnd, now.wish);
    return now;
}

// Leans on the order of the enum: Refused, Granted and TimedOut are 2 to 4. A status put between
// them would count as a result too.
static bool hasResult(WishStatusWindow::Status status) {
    return status >= WishStatusWindow::Refused && status <= WishStatusWindow::TimedOut;
}

void WishStatusWindow::show() {
    if (instance()->initWishStatusWindow()) WindowManager::instance()->addWindow(instance());
}

// A wish goes before a cool-down, and an answer before the timeout: a wish granted in time stays
// Granted when its time has passed. At the very second of its timeout an unanswered wish still
// counts as Waiting.
WishStatusWindow::Status WishStatusWindow::getWishStatus() {
    const auto [coolDownEnd, wish] = standing();
    if (wish.slot == 0) return coolDownEnd > 0 ? CoolingDown : Nothing;
    if (wish.approved) return Granted;
    if (wish.refused) return Refused;
    return wish.timeout < serverTime() ? TimedOut : Waiting;
}

Money WishStatusWindow::getResetPrice() {
    return wishesPrice(standing().wish.slot != 0 ? "cancelPrice" : "skipUserCooldownPrice");
}

// --- Building ---

bool WishStatusWindow::initWishStatusWindow() {
    if (std::exchange(isBuilt_, true)) return false;
    const WishReqData wish = standing().wish;
    icons_ = addBatch(this, "Icons");
    initWithSize(900, 800);
    setTitle(phrase("wish_req_caption"));

    // An unknown good is put up with, and its plate is left out. A known good without a picture
    // makes the building fail.
    const bool isKnown =
        wish.slot != 0 && !DataHolder::instance()->getResourceById(wish.resourceId)->isUndef();
    engine::Sprite* const good = isKnown ? makeGoodPicture(icons_, wish.resourceId) : nullptr;
    if (isKnown && !good) {
        discard();
        return false;
    }
    // The pages must stand before updateResetTimer is called, since it writes into their labels
    // and switches their buttons.
    addWaitingPage(wish, good);
    addResultPage(isKnown);
    addCoolDownPage();
    callEvery(0.5f, this, &WishStatusWindow::updateResetTimer);
    updateResetTimer();
    return true;
}

// With an inner width of 800, 0.2 across lies 160 to the right of the middle, and negative shares
// lie to the left or below.
Point WishStatusWindow::spot(float across, float up) const {
    return truncated(frameSkin->getPosition() + Point{across * innerSize.width, up * innerSize.height});
}

// The content lies at the window's origin, so what is put on it can use the places that spot
// gives.
WishStatusWindow::Page WishStatusWindow::makePage(const char* font, Point textPlace) {
    Node* const content = addPage(this, at(0, 0));
    return {content, addLabel(content, "", font, at(textPlace), innerSize.width - 2 * frameMargin), nullptr};
}

// The button is added to the window and not to the page's content, which is why Page::setVisible
// switches both. Its price is written once, when the window is built.
ScaleButton* WishStatusWindow::addResetButton(const char* caption) {
    const Money price = getResetPrice();
    return addButton(this, &WishStatusWindow::onResetWish, batch, "btn_create_new_sale.png",
                     phrase(caption, price.getCount(), inlinePicture(currencyIcon(price)).c_str()),
                     at(spot(0, -0.35f)));
}

void WishStatusWindow::addWaitingPage(const WishReqData& wish, engine::Sprite* good) {
    waitingPage_ = makePage(Font::Description, spot(-0.025f, -0.12f));
    Node* const page = waitingPage_.content;
    addLabel(page, phrase("wish_status_caption"), Font::Default, at(spot(0, 0.43f)));
    if (good) putOnPlate(addGoodPlate(page, kRosyPlate, at(spot(-0.325f, 0.17f)).anchor(0, 0.5f)), good);
    addLabel(page, timesText(wish.resourceCount), Font::Default, at(spot(-0.075f, 0.17f)).anchor(0, 0.5f));
    addPriceLabel(page, batch, wish.price.getCount(), spot(0.2f, 0.17f));
    waitingPage_.button = addResetButton("wish_status_reset");
}

// The text and the count stay empty until updateResultNode fills them, as the result may come long
// after the building.
void WishStatusWindow::addResultPage(bool hasPlate) {
    resultPage_ = makePage(Font::Default, spot(0, 0.375f));
    Node* const page = resultPage_.content;
    if (hasPlate) resultPlate_ = addGoodPlate(page, kRosyPlate, at(spot(-0.2f, 0.07f)).anchor(0, 0.5f));
    resultCount_ = addLabel(page, "", Font::Default, at(spot(0.05f, 0.07f)).anchor(0, 0.5f));
    resultPage_.button = addButton(this, &WishStatusWindow::onTakeWishResult, batch, "btn_yes.png",
                                   phrase("wish_status_take"), at(spot(0, -0.3f)));
}

void WishStatusWindow::addCoolDownPage() {
    coolDownPage_ = makePage(Font::Description, spot(-0.025f, 0.4f));
    const ScaleButton* const skip = coolDownPage_.button = addResetButton("wish_status_reset_cd");
    // The picture stands with its lower edge on the button: for one at height 200 that is 60 high,
    // the edge is at 230.
    const Point upperEdge = skip->getPosition() + Point{0, skip->getContentSize().height / 2};
    addPicture(coolDownPage_.content, addBatch(this, "WishPig"), "svin.png", at(upperEdge).anchor(0.5f, 0));
}

// --- Following the wish ---

void WishStatusWindow::Page::setVisible(bool visible) const {
    content->setVisible(visible);
    button->setVisible(visible);
}

void WishStatusWindow::updateResetTimer() {
    // A closing window must not go on to updateState, which could close it again and show the
    // request window once more.
    if (getIsOpening() || getIsClosing()) return;
    const auto [coolDownEnd, wish] = standing();
    // The later end counts. A wish that runs until 1000 with a cool-down until 1500 gives 1500.
    // Once there is a result, the wish's own timeout no longer matters and only the cool-down is
    // left.
    const int end = std::max(hasResult(getWishStatus()) ? 0 : wish.timeout, coolDownEnd);
    // An end that has passed shows as zero time, not as a negative one.
    const std::string time = Utils::getTimeStr(std::max(secondsUntil(end), 0), false);
    waitingPage_.text->setString(centered(phrase("wish_status_cancel_timer", time.c_str())));
    coolDownPage_.text->setString(centered(phrase("wish_status_cooldown_timer", time.c_str())));
    updateState();
}

void WishStatusWindow::updateState() {
    const Status status = getWishStatus();
    waitingPage_.setVisible(status == Waiting);
    resultPage_.setVisible(hasResult(status));
    coolDownPage_.setVisible(status == CoolingDown);
    updateResultNode();
    if (status == Nothing) showReqWindow();
}

void WishStatusWindow::updateResultNode() {
    const Status status = getWishStatus();
    // The result is drawn once and not at each tick. drawnResult_ begins as Nothing, which is no
    // result, so the first one is always drawn. It changes only when there is a result, because
    // the exchange is not reached otherwise.
    if (!hasResult(status) || std::exchange(drawnResult_, status) == status) return;
    const WishReqData wish = standing().wish;
    const bool isGranted = status == Granted;
    resultPage_.text->setString(centered(phrase(isGranted           ? "wish_status_caption_approved"
                                                : status == Refused ? "wish_status_caption_refused"
                                                                    : "wish_status_caption_timeout")));
    // The number of goods for a granted wish, else the coins of its price: 250 coins show as
    // "x250".
    resultCount_->setString(timesText(isGranted ? wish.resourceCount : wish.price.getCount()));
    if (!resultPlate_) return;
    putOnPlate(resultPlate_,
               isGranted ? makeGoodPicture(icons_, wish.resourceId) : makePicture(batch, "large_coin.png"));
}

void WishStatusWindow::showReqWindow() {
    clcClose(this);
    WishReqWindow::show();
}

// --- Taps ---

void WishStatusWindow::onResetWish(Node* button) {
    // The cool-down may have ended by itself since the last look.
    if (getWishStatus() == Nothing) return updateState();
    const Money price = getResetPrice();
    // Without enough money nothing is taken and the wish stays as it is; only this window closes.
    if (!ConfirmGoToBank::canPayElseOffer(price)) return clcClose(this);
    const Point point = DropController::coordFromWindowNode(button);
    DropController::instance()->displayCostAnimationMoney(price, point, nullptr);
    user().takeMoney(price);

    // A copy, taken before the removals below, because the slot and the price are still needed
    // after the user has lost the wish.
    const WishReqData wish = standing().wish;
    user().removeWishCooldown(user().getUid());
    // An answer may have come since the page was drawn. Such a wish is kept for its result, and
    // only the cool-down ends. A wish without an answer is cancelled and its price dropped.
    if (wish.slot == 0 || wish.approved || wish.refused) {
        ServerConnection::instance()->skipWishUserCooldown(user().getUid());
    } else {
        user().removeOutgoingWish(wish.slot);
        ServerConnection::instance()->cancelWish(wish.slot);
        DropController::instance()->displayDropMoney(wish.price, point, 0);
    }
    // Shows the new state at once instead of at the next tick.
    updateState();
}

void WishStatusWindow::onTakeWishResult(Node* button) {
    // Looks again, since the status may have changed since the button was shown. The window closes
    // in either case, also when a full storage made the wish stay.
    if (hasResult(getWishStatus()))
        takeWishResult(standing().wish, DropController::coordFromWindowNode(button));
    clcClose(this);
}
