#pragma once

#include "server/rules/Farm.h"

#include <string>

// The mine's running game is the farm's note "mineGame", until its result comes.
namespace server {

struct AttemptPrice {
    Money money;
    Goods goods;
};

// Attempts that were paid since the last free one count below 0. Without a payment type it is free.
AttemptPrice priceOfAttempt(const Tables& tables, const std::string& paymentType, int attempts);
// For a client that begins anew, and so has lost its game: the attempt counts as not made.
void giveBackMineAttempt(const Tables& tables, Farm& farm);

}
