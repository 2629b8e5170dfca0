#pragma once

#include "server/Value.h"

// A wish lies in two farms: under a slot among the wisher's "outgoing" ones, and until it is answered under
// an id among his friend's "ingoing" ones. Neighbours keep no such books: only the player's half exists.
namespace server {

class Farm;
class Tables;
class Transaction;

struct Wish {
    int resourceId = 0;
    int count = 0;
    int price = 0; // in coins, for all
    int timeout = 0;
};

int wishSetting(const Tables& tables, const char* name);

const Value& outgoingWishes(const Farm& farm);
const Value& ingoingWishes(const Farm& farm);
// The other of the two.
int partnerIn(const Value& wish);
bool isAnswered(const Value& wish);

void makeWish(Transaction& transaction, Farm& farm, int slot, Farm& asked, const Wish& wish);
// Takes it from the friend's list as well.
void removeOutgoingWish(Transaction& transaction, Farm& farm, int slot);
// Ends an ingoing wish, and tells who made it.
void answerWish(Transaction& transaction, Farm& farm, int id, bool isGranted);

// A chore: neighbours answer wishes and make their own; what has run out is forgotten.
void tendWishes(Transaction& transaction, Farm& farm);
// One of the neighbours who are close to the player makes a wish now, or else everybody's friend.
void bringNeighboursWish(Transaction& transaction, Farm& farm);

}
