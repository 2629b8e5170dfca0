#pragma once

#include "server/Value.h"

#include <optional>
#include <string>

namespace server {

class Transaction;

// A player gets one code for each offer of the table "promoCodes" whose level he has reached. Whoever enters
// it gives that player's farm the offer's brilliants.

// The record of his code, the same each time. Nothing for an offer that isn't his to have.
std::optional<Value> issuePromoCode(Transaction& transaction, int uid, int promoLevel);
// The records of all his codes.
Elements promoCodesOf(Transaction& transaction, int uid);
// Gives how many brilliants it has brought: none when it is unknown or used.
int redeemPromoCode(Transaction& transaction, const std::string& typedCode);

}
