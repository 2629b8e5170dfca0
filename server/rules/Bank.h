#pragma once

#include "server/Value.h"

#include <string>

// What a player gets for the store's money and for watching videos.
namespace server {

class Farm;
class Tables;

// The table "actionSettings" with the dates of the week of discounts that is on, or else of the next.
Value withPresentDiscounts(Value actionSettings, int now);

// At a login: begins or ends the sale, and lists what the client must know of discounts.
void prepareOffers(const Tables& tables, Farm& farm);

// Both refuse what is not on offer to that farm now. A product is paid from the purse.
void deliverProduct(const Tables& tables, Farm& farm, const std::string& productId);
void payForVideo(const Tables& tables, Farm& farm);

}
