#pragma once

#include "server/Value.h"

namespace server {

class Farm;
class Tables;
class Transaction;

// The thimblerigger's visit is the farm's record "fortune": "session", "rewards", and "till" when he stays.

// Whether the player has the level for him.
bool mayGamble(const Tables& tables, const Farm& farm);
void bringThimblerigger(Transaction& transaction, Farm& farm);
// The player gets what he has won and not taken.
void sendThimbleriggerAway(Transaction& transaction, Farm& farm);
void endThimbleriggersVisit(Transaction& transaction, Farm& farm); // when his time is up

// Puts a new set on offer, of the kind that the session calls for, and returns it.
Value dealFortuneRewards(Transaction& transaction, Farm& farm);
// Credits the drawn reward and forgets it.
void payFortuneReward(Farm& farm);

}
