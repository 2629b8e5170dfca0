#pragma once

#include "server/Value.h"

// Some things come to the shop for one week in four, which the "week" of their entry names.
namespace server {

// The table "store", in which all that doesn't have its week is removed.
Value withPresentOffers(Value store, int now);

// Also on the day after its week: the game may have been open since then.
bool isOnOffer(const Value& item, int time);

}
