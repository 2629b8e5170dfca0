#pragma once

// Guests walk up to the farm for one kind of goods.
namespace server {

class Farm;
class Transaction;

// A chore: while there is room on the road, one comes every few minutes.
void bringGuests(Transaction& transaction, Farm& farm);

// One comes now, if there is room.
void sendAnyGuest(Transaction& transaction, Farm& farm);
void sendGuest(Transaction& transaction, Farm& farm, int guestId);

// Frees his slot.
void seeGuestOff(Transaction& transaction, Farm& farm, int slotId);

}
