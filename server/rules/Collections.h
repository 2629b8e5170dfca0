#pragma once

#include "server/Value.h"

// Collection items turn up by luck, and players and neighbours ask each other for them.
namespace server {

class Farm;
class Transaction;

// A slot's record has "itemId" while it asks, "sender" once it holds the gift, and its "timeout".
const Value& requestIn(const Farm& farm, int slot);
bool isGifted(const Value& request);
// The requests that can still be given an item, by slot.
Value openRequestsOf(const Farm& farm);

int heldCountOf(const Farm& farm, int itemId);
void changeItemCount(Farm& farm, int itemId, int amount);

// One of the neighbours may answer after a while.
void askForItem(Transaction& transaction, Farm& farm, int slot, int itemId, int time);
void clearRequest(Farm& farm, int slot);
// Into a slot that asks. A neighbour takes it after a while, and mostly says thank you.
void giveItem(Transaction& transaction, Farm& owner, int slot, const Farm& giver);
// The slot cools down until its timeout.
void takeGift(Transaction& transaction, Farm& farm, int slot, bool withThanks);

// Sends an item of a collection of the farm's level, to be found with the next harvest.
void dropCollectionItem(Transaction& transaction, Farm& farm);

// Chores: neighbours give what a player has asked for; a neighbour takes his gifts and asks anew.
void giveAskedItems(Transaction& transaction, Farm& farm);
void tendNeighboursRequests(Transaction& transaction, Farm& farm);

// For the driver: the first open request is answered; the neighbours thank for all that the player gave them.
void giveAskedItemNow(Transaction& transaction, Farm& farm);
void thankForItemsNow(Transaction& transaction, Farm& farm);

}
