/*
 * Carries out the player's dealings with the courier: hiring, searching, buying an offer, taking
 * the delivery and cutting the rest short. Paid steps test the price before they take anything.
 * The player's record and the figure on the map change at once, without waiting for the server's
 * answer.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"

bool GameLogic::courierHire(int seconds, const Money& price, int employType) {
    // The test itself offers the bank to a player who is short, so the refusal needs no message of
    // its own.
    if (!ConfirmGoToBank::canPayElseOffer(price)) return false;
    user().takeMoney(price);
    user().hireCourier(seconds);
    ServerConnection::instance()->employCourier(employType);
    return true;
}

bool GameLogic::courierCreteOrder(int resourceId) {
    CourierMapObject* const courier = MapController::instance()->getCourier();
    // Without a figure on the map nobody can go searching, and the server is not asked.
    if (!courier) return false;
    courier->showSearch();
    ServerConnection::instance()->createCourierOrder(resourceId);
    return true;
}

bool GameLogic::courierBuyOffer(int slotId) {
    CourierData& errand = user().getCourier();
    const OfferData* const offer = errand.findOffer(slotId);
    if (!offer) return false;
    const Money price(offer->price, Money::Gold);
    CourierMapObject* const courier = MapController::instance()->getCourier();
    // The price is tested first, so a player who is short gets the dialog even when no courier is
    // on the map. Both tests stand before the payment.
    if (!ConfirmGoToBank::canPayElseOffer(price) || !courier) return false;
    user().takeMoney(price);
    // Before he runs: with his way blocked he is at its end at once, and looks what to bring.
    errand.bought = *offer;
    courier->showSearch();
    ServerConnection::instance()->buyCourierOffer(slotId);
    return true;
}

bool GameLogic::courierDropOrder() {
    user().dropCourierOrder();
    ServerConnection::instance()->dropCourierOrder();
    return true;
}

bool GameLogic::courierTakeDelivery(const OfferData* offer) {
    // The goods go in first. If the storage refuses them, the order stays open and the server
    // hears nothing, so the delivery can be taken later.
    if (!offer || !user().addResource(offer->resourceId, offer->count, false)) return false;
    ServerConnection::instance()->takeCourierItem();
    user().dropCourierOrder();
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->courierSettings;
    if (!settings) return false;
    user().restCourier(settings->at("relaxTime").intValue());
    return true;
}

Money GameLogic::getCourierWakeUpPrice() const {
    return Money::fromSettings(DataHolder::instance()->courierSettings, "relaxCDResetPrice");
}

bool GameLogic::courierWakeUp() {
    const Money price = getCourierWakeUpPrice();
    CourierMapObject* const courier = MapController::instance()->getCourier();
    if (!ConfirmGoToBank::canPayElseOffer(price) || !courier) return false;
    courier->stopRest();
    user().takeMoney(price);
    // A rest of length 0 ends the pause in the player's record, as stopRest does for the figure.
    user().restCourier(0);
    ServerConnection::instance()->resetCourierRestTime();
    return true;
}
