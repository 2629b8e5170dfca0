#pragma once

#include "server/rules/RatingCalendar.h"

// A player's standing in the weekly league and in the egg season, from his first points to his reward.
namespace server {

class Farm;
class Transaction;
struct Money;

// They count while a round does. The client has added them itself.
void addPoints(Transaction& transaction, Farm& farm, Rating rating, int time, int points);
void markStandingSeen(Farm& farm, Rating rating);

// Unlike most that he gets, this is not credited by the client itself.
void payPrize(Farm& farm, Money money, int exp);

// A chore: tells the owner his place, ends a round and enters him in the next.
void tendLeagues(Transaction& transaction, Farm& farm);
// Tells and pays the results of rounds that have ended. They wait until the owner is there to hear them.
void handOverLeagueResults(Farm& farm);

}
