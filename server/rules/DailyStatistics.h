#pragma once

// The counters that begin anew at midnight, UTC. The client doesn't keep them: it is told every change.
namespace server {

class Farm;
class Transaction;

// Adds to the daily twin of that statistic, if it has one.
void countToday(Farm& farm, const char* statistic, int amount);
// A chore.
void endDay(Transaction& transaction, Farm& farm);

}
