/*
 * Shows the guest's speech bubble with three answers and a countdown to the end of the event.
 * Joining checks the guest and the money, tells the server, updates the user and goes on to the
 * event's own window. Declining is recorded and sends the guest away, while waiting only closes
 * the window and leaves him on the map. When the time runs out he leaves too, but no refusal is
 * recorded.
 */
#include "Classes/GlobalEvent/GlobalEventGuestWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Dialog/Portrait.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/GlobalEvent/GlobalEventData.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/NQDefine.h"

#include <cmath>
#include <vector>

using engine::Point;

void GlobalEventGuestWindow::initInterface(const GlobalEventDescription& description,
                                           const NQ::NQAmfCpp& entry, int eventId,
                                           GlobalEventMapObject* guest) {
    setCascadeOpacityEnabled(true);
    event_ = description;
    eventId_ = eventId;
    guest_ = guest;

    const float width = byDevice(1338, 669, 335);
    const float height = byDevice(532);
    const engine::Size bubble{width, byDevice(420)};
    // The z of -1 puts the bubble behind the labels and the buttons, and the portrait at -10 is
    // behind the bubble.
    addTo(this, GroupSpriteBalloon::create(bubble, BubbleTailDown), at(width / 7.5f, bubble.height).z(-1))
        ->moveTailTo(width / -2.35f);
    addLabel(this, phrase("global_event_bubble_title"), Font::Default,
             at(width / 8, std::trunc(height / 6) + height * 7 / 10).whole(), 0.8f * width);
    addAnswers(std::trunc(width * 4 / 10 / 2));

    guestAnimation_ = addPortrait(this, "anim_peter", at(-0.4f * width, 0).whole().z(-10));
    // The animation stands still until windowOpened starts it.
    if (guestAnimation_) guestAnimation_->isPaused = true;

    // The end is set one second after that of the event.
    endTime_ = serverTime() + GlobalEventData::instance()->secondsLeft(entry) + 1;
    timeLabel_ = addLabel(this, "", Font::Default, at(byDevice(218), byDevice(150)).z(50));
    remainTimeUpdater();
    callEvery(1, this, &GlobalEventGuestWindow::remainTimeUpdater);
}

void GlobalEventGuestWindow::addAnswers(float x) {
    Batch* const batch = addBatch(this, "Interface");
    const auto addAnswer = [&](auto handler, const std::string& caption, float y) {
        return silent(addButton(this, handler, batch, "settings_btn.png", caption, at(x, y)));
    };
    const Money& price = event_.entryPrice;
    joinButton_ = addAnswer(
        &GlobalEventGuestWindow::onClickYep,
        phrase("accetp_global_event", price.getCount()) + " " + inlinePicture(currencyIcon(price)), 0);
    // The step is measured on the join button and holds for all three, because they use the same
    // picture.
    const auto [width, height] = joinButton_->getContentSize();
    const float step = height + std::trunc(10 * NQDefine::getResScale());
    addAnswer(&GlobalEventGuestWindow::onClickNope, phrase("dialog_no"), -step);
    addAnswer(&GlobalEventGuestWindow::onClickClose, phrase("dialog_wait"), -2 * step);
    // The rectangle starts at the lower left corner of the lowest button and is six buttons high.
    // With a height of 60 and a step of 70 it reaches from -170 to 190, well above the join
    // button, whose top is at 30.
    setWindowRect({Point{x, -2 * step} - truncated({width / 2, height / 2}), {width, 6 * height}});
}

void GlobalEventGuestWindow::remainTimeUpdater() {
    // A tick during the closing would otherwise close the window again and send the guest away a
    // second time.
    if (getIsClosing()) return;
    const int remainingTime = secondsUntil(endTime_);
    if (remainingTime < 1) return closeAndSendGuestAway();
    timeLabel_->setString(phrase("global_event_remain_time") + " " + inlinePicture("timer_icon.png") +
                          Utils::getTimeStr(remainingTime, false));
}

void GlobalEventGuestWindow::windowOpened() {
    if (guestAnimation_) guestAnimation_->isPaused = false;
    FarmWindow::windowOpened();
}

void GlobalEventGuestWindow::clcClose(Node* sender) {
    // Each way of closing this window passes here, so the portrait is removed whichever answer was
    // given.
    removePortrait(guestAnimation_);
    FarmWindow::clcClose(sender);
}

void GlobalEventGuestWindow::closeAndSendGuestAway() {
    clcClose(this);
    // The map object does not belong to the window and may have vanished meanwhile, so it is
    // checked before each use.
    if (GlobalEventMapObject::isAlive(guest_)) guest_->goAway();
}

// --- The answers ---

Point GlobalEventGuestWindow::getPricePoint() const {
    // The join button's caption carries the currency's picture inline, and the first inserted
    // sprite is where the cost animation starts.
    const std::vector<engine::Sprite*> pictures = joinButton_->getLabel()->getInsertedSprites();
    return DropController::coordFromWindowNode(pictures.empty() ? nullptr : pictures.front());
}

void GlobalEventGuestWindow::onClickYep(Node* sender) {
    // The player has outgrown the event while he made up his mind.
    if (!GlobalEventMapObject::isAlive(guest_) || guest_->getCurrentState() == NPCMapObject::Leaving)
        return clcClose(sender);
    UserController& user = *UserController::instance();
    const Money& price = event_.entryPrice;
    // Checked before the request and before any change to the user. Without enough money this
    // window stays open beneath the offer to go to the bank.
    if (!user.checkEnoughMoney(price)) return ConfirmGoToBank::openConfirmForPrice(price);

    ServerConnection::instance()->requestTemplate("sq", "guestEventStart", "rc", "guestEventStart", "id",
                                                  eventId_);
    // The score starts at 0 together with the new active event, so that points from an earlier one
    // do not count here.
    user.setActiveGlobalEvent(eventId_);
    user.setGlobalEventSelfScore(0);
    // The price, the id and the button's position are still read from this window below, so
    // closing must not destroy it at once.
    clcClose(sender);
    user.takeMoney(price);
    DropController::instance()->displayCostAnimationMoney(price, getPricePoint(), nullptr);
    GlobalEventController::instance()->openGlobalEvent(eventId_, guest_);
}

void GlobalEventGuestWindow::onClickNope(Node*) {
    // The refusal is noted locally without waiting for the server's answer.
    UserController::instance()->declineEvent(eventId_);
    ServerConnection::instance()->requestTemplate("sq", "guestEventDecline", "rc", "guestEventDecline", "id",
                                                  eventId_);
    closeAndSendGuestAway();
}
