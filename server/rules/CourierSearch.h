#pragma once

// The courier's way round the neighbours.
namespace server {

class Farm;
class Transaction;

// Until he is back, his order has no offers.
void startCourierSearch(Farm& farm, int resourceId, int time);

// A chore: he comes back with a small, a middling and a large offer.
void endCourierSearch(Transaction& transaction, Farm& farm);

}
