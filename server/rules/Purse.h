#pragma once

// The play money that a player can spend in the store, in hundredths. Some is there from the start, and each
// day of the calendar adds a little.
namespace server {

class Farm;
class Tables;

int moneyInPurse(const Tables& tables, const Farm& farm);
// Refuses a price that the purse can't pay.
void payFromPurse(const Tables& tables, Farm& farm, int price);

}
