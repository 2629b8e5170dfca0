#pragma once

#include "server/Value.h"

// The roadside markets, and the part that the neighbours take in them.
namespace server {

class Farm;
class Tables;
class Transaction;

// Refuses an empty slot, and one whose goods are sold.
Value& offerIn(Farm& farm, int slot);
void emptySlot(Farm& farm, int slot);
// The owner hears of it, and has the money to collect.
void sellOffer(Farm& owner, int slot, const Farm& buyer, const Tables& tables);

// Puts it into the newspaper until then. It can't be undone, so no check may follow.
void advertiseOffer(Transaction& transaction, Farm& farm, int slot, int until);
// Decides when a neighbour will come for it: the sooner the cheaper it is, and much sooner with an advert.
void awaitBuyer(Transaction& transaction, Farm& farm, int slot);

// Chores.
void sellToNeighbours(Transaction& transaction, Farm& farm);
void stockNeighboursMarket(Transaction& transaction, Farm& farm);
// For the driver.
void sellAllToNeighbours(Transaction& transaction, Farm& farm);

}
