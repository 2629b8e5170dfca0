/*
 * Keeps at most one guest for each slot, where a guestId of 0 means an empty slot that gets no
 * entry; setGuests replaces them all without a notification.
 */
#include "Classes/UserController/UserController.h"

using NQ::NQAmfCpp;

void UserController::setGuests(const NQAmfCpp& guests) {
    guests_.clear();
    forEachById(guests.at("slots"), [this](int slotId, const NQAmfCpp& record) {
        const GuestOrderData guest(slotId, record);
        if (guest.guestId != 0) guests_[slotId] = guest;
    });
}

void UserController::addGuest(const NQAmfCpp& record) {
    const GuestOrderData guest(record.at("slotId").intValue(), record.at("guest"));
    // emplace doesn't replace a guest already in the slot, and then the observers hear nothing.
    if (guest.guestId == 0 || !guests_.emplace(guest.slotId, guest).second) return;
    notifyObservers<GuestProtocol>(&GuestProtocol::addGuest, guest.slotId);
}

GuestOrderData* UserController::getGuestBySlot(int slotId) {
    const auto found = guests_.find(slotId);
    return found == guests_.end() ? nullptr : &found->second;
}
