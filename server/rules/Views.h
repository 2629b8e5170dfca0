#pragma once

#include "server/Value.h"

// What of a farm is shown to whom.
namespace server {

class Farm;
class Transaction;

// For everybody.
Value profileOf(const Farm& farm);
// For another player: the profile says who follows whom.
Value profileFor(const Farm& viewer, const Farm& farm);
Value visitorsView(const Farm& visitor, const Farm& farm);
Value ownersView(Transaction& transaction, const Farm& farm);
// The same for a client that begins anew from it. What it was still to be told is in there, and must not be
// counted a second time.
Value handOverRecord(Transaction& transaction, Farm& farm);

}
