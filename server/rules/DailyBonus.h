#pragma once

// The bonus for coming back day after day, from the day after the registration on. After the fifth day, or a
// missed one, the row begins anew.
namespace server {

class Farm;
class Transaction;

// At a login: puts today's offer into the record, unless it is taken.
void prepareDailyBonus(Transaction& transaction, Farm& farm);
// A chore: brings the next day's to a player who stays until midnight, or takes this one only after it.
void bringDailyBonus(Transaction& transaction, Farm& farm);
// Refuses without an offer.
void grantDailyBonus(Farm& farm);

}
