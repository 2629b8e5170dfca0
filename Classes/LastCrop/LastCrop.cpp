/*
 * Holds back an action until the player confirms it. One of the setters binds a handler together
 * with its ids and stores it as the pending action; a yes runs that action and a no drops it, and
 * both close the window. The handlers then pass the ids on to the game logic, the guest dialog or
 * the train station, or turn to the window from which the purchase or event came.
 */
#include "Classes/LastCrop/LastCrop.h"

#include "Classes/Dialog/Dialog.h"
#include "Classes/FarmWindow/Subject.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GameLogic/Subjects.h"
#include "Classes/GlobalEvent/GlobalEventWindow.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/TrainStation/TrainStation.h"
#include "NQ/Localization/Phrase.h"

#include <utility>

void LastCrop::init(int resourceId) { initWarning(phrase("last_crop_warn"), resourceId); }

void LastCrop::setAccept(const BoundCallPtr& action, const std::function<bool()>& subject) {
    // Action and subject are replaced together, so a later setter leaves nothing of an earlier
    // one. Production and guest orders pass a null subject.
    pendingAction_ = action;
    setSubject(this, subject);
}

void LastCrop::setManufactureAccept(int objectId, int recipeId, int slot) {
    setAccept(BoundCallCreator::create(this, &LastCrop::onManufactureAccept, objectId, recipeId, slot),
              nullptr);
}

void LastCrop::setGuestAccept(int guestOrderId) {
    setAccept(BoundCallCreator::create(this, &LastCrop::onGuestAccept, guestOrderId), nullptr);
}

void LastCrop::setOrderAccept(int orderId) {
    setAccept(BoundCallCreator::create(this, &LastCrop::onOrderAccept, orderId), subject::order(orderId));
}

void LastCrop::setTrainAccept(int boxId) {
    setAccept(BoundCallCreator::create(this, &LastCrop::onTrainAccept, boxId), subject::trainBox(boxId));
}

void LastCrop::setPurchaseAccept() {
    // The condition asks for the same dialog that onPurchaseAccept needs, as no id is bound that
    // could find it later.
    setAccept(BoundCallCreator::create(this, &LastCrop::onPurchaseAccept),
              [] { return NotEnoughRes::existing() != nullptr; });
}

void LastCrop::setEventAccept() {
    setAccept(BoundCallCreator::create(this, &LastCrop::onEventAccept),
              [] { return GlobalEventWindow::existing() != nullptr; });
}

void LastCrop::onYes(Node* sender) {
    // The action may close every window.
    const engine::Ref<LastCrop> hold(this);
    // The field is emptied before the call, so a second yes finds nothing to run, and an action
    // that sets a new one doesn't have it wiped afterwards.
    if (const BoundCallPtr action = std::exchange(pendingAction_, nullptr)) action->call();
    clcClose(sender);
}

void LastCrop::onNo(Node* sender) {
    pendingAction_ = nullptr;
    clcClose(sender);
}

void LastCrop::onManufactureAccept(int objectId, int recipeId, int slot) {
    // The fan opens just for a production that did start; on a refusal the yes has no further
    // effect here.
    if (GameLogic::instance()->startProduction(objectId, recipeId, slot)) {
        SowingFan::instance()->showForObject(objectId, slot);
    }
}

void LastCrop::onGuestAccept(int guestOrderId) { Dialog::serveGuest(guestOrderId); }

void LastCrop::onOrderAccept(int orderId) { GameLogic::instance()->completeOrder(orderId); }

void LastCrop::onTrainAccept(int boxId) { TrainStation::completeBox(boxId); }

void LastCrop::onPurchaseAccept() {
    // Looked up again at the moment of the yes, since the dialog may have closed while the
    // question was open. Then nothing is bought.
    if (NotEnoughRes* const dialog = NotEnoughRes::existing()) dialog->buy(nullptr);
}

void LastCrop::onEventAccept() {
    // As with the purchase, a window that is gone by now means that nothing is handed in.
    if (GlobalEventWindow* const event = GlobalEventWindow::existing()) event->handIn();
}
