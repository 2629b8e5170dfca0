#pragma once

#include "server/Value.h"

#include <vector>

// What goods cost, and what customers ask of a player.
//
// All prices follow from one: the most that the market may ask, which neighbours pay at a player's stall.
// Whoever sells to a player asks hardly less, and a customer gives a little more, so that work pays and
// reselling doesn't.
namespace server {

class Chance;
class Tables;
class Workload;

struct Pay {
    int coins = 0;
    int exp = 0;
};

// The goods that a player of that level can grow or make, in the order of their ids.
std::vector<int> goodsMadeAt(const Tables& tables, int level);

// The most that the market may ask for them.
int worthOf(const Tables& tables, const Goods& goods);

// The least that anybody takes for them.
int leastPriceOf(const Tables& tables, const Goods& goods);

// What anybody asks who has them to sell.
int askingPrice(const Tables& tables, Chance& chance, const Goods& goods);

// That many different goods, or all that he can make: many of a cheap one, few of a dear one. Nobody asks for
// feed.
Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds);
// The same, but only of what a farm can still make beside its workload; where that is not enough, also the
// easiest of the rest.
Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds, Workload workload,
                 int leastKinds = 1);

// One good that a farm of that level sells; feed as well.
Goods drawSupply(const Tables& tables, Chance& chance, int level);

// What a customer gives for them.
Pay fairPay(const Tables& tables, Chance& chance, const Goods& goods);

}
