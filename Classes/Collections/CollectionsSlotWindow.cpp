/*
 * Clears one request slot, for a price or for nothing as isAvailable_ says. initWithSlot draws the
 * state at opening; while time is left, updateTime runs every second and switches the window to
 * the free state at the end. A click cancels the request through UserController, and
 * cancelCollectionItemWish closes the window once the answer for this slot comes.
 */
#include "Classes/Collections/CollectionsSlotWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <string>

static Money cancelPrice() { return CollectionsController::instance()->getCancelRequestPrice(); }

void CollectionsSlotWindow::initWithSlot(int slotId) {
    initWithSize(1480, 700);
    setTitle(phrase("collections_slot_unavailable"));
    slotId_ = slotId;
    const CollectionRequestSlot slot = requestSlotAt(slotId);
    // The timeout is a moment in server time and counts as reached when equal: for 1000, the slot
    // is available at 1000 but not at 999.
    isAvailable_ = serverTime() >= slot.timeout;

    Batch* const items = addBatch(this, "Collections", -1);
    const Placement frame = at(0, byDevice(132));
    addPicture(items, "element_frame.png", frame);
    // No item while time still runs means a slot that cools down, so there is no item picture to
    // show.
    if (!isAvailable_ && slot.itemId == -1)
        addPicture(batch, "hourglass.png", frame);
    else
        addTo(this, makeItemPicture(items, slot.itemId, 0.8f), frame);

    const std::string caption = phrase("collections_make_slot_available");
    button_ =
        addButton(this, &CollectionsSlotWindow::onBtnClick, batch, "ambar_btn.png",
                  isAvailable_ ? caption : pricedCaption(cancelPrice(), caption), at(0, byDevice(-152)));

    const Placement line = at(0, byDevice(-22));
    if (isAvailable_) {
        const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(slot.itemId);
        addLabel(this, item ? item->title : "", Font::Description, line);
        return;
    }
    // Made only while time runs. updateTime uses this label, so it must not be scheduled on the
    // path that returned above.
    countdown_ = addLabel(this, "", Font::Description, line, getContentSize().width);
    callEvery(1, this, &CollectionsSlotWindow::updateTime);
    // Fills the label at once instead of leaving it blank for the first second.
    updateTime();
}

void CollectionsSlotWindow::updateTime() {
    const int left = secondsUntil(requestSlotAt(slotId_).timeout);
    isAvailable_ = left < 1;
    if (!isAvailable_)
        return countdown_->setString(
            centered(phrase("collections_slot_unavailable_timer", Utils::getTimeStrCompact(left, true))));
    countdown_->setVisible(false);
    button_->setString(phrase("collections_make_slot_available"));
    cancelCalls(this, &CollectionsSlotWindow::updateTime);
}

void CollectionsSlotWindow::onBtnClick(Node*) {
    // A gift that has come meanwhile is not thrown away.
    if (requestSlotAt(slotId_).sender != -1) return clcClose(this);
    UserController& user = *UserController::instance();
    if (isAvailable_) {
        user.cancelCollectionItemRequest(slotId_, false);
        // The cancel call may already have led to cancelCollectionItemWish, which closes the
        // window; the check avoids a second close.
        if (!getIsClosing()) clcClose(this);
    } else if (ConfirmGoToBank::canPayElseOffer(cancelPrice())) {
        user.cancelCollectionItemRequest(slotId_, true);
        LoadingCircle::show();
    }
}

void CollectionsSlotWindow::cancelCollectionItemWish(int slotId, bool paid) {
    if (slotId != slotId_) return;
    LoadingCircle::hide();
    if (paid) {
        DropController::instance()->displayCostAnimationMoney(
            cancelPrice(), DropController::coordFromWindowNode(button_), nullptr);
    }
    clcClose(this);
}
