#pragma once

#include "server/Value.h"

#include <vector>

// What customers ask of a player, and what they give for it.
namespace server {

class Chance;
class Tables;

struct Pay {
    int coins = 0;
    int exp = 0;
};

// The goods that a player of that level can grow or make, in the order of their ids.
std::vector<int> goodsMadeAt(const Tables& tables, int level);

// In coins, with the work: what it costs the player to part with them.
int worthOf(const Tables& tables, const Goods& goods);

// That many different goods, or all that he can make: many of a cheap one, few of a dear one. Nobody asks for
// feed.
Goods drawDemand(const Tables& tables, Chance& chance, int level, int kinds);

// One good that a farm of that level sells; feed as well.
Goods drawSupply(const Tables& tables, Chance& chance, int level);

// More than they are worth, and less than the most that the market may ask.
Pay fairPay(const Tables& tables, Chance& chance, const Goods& goods);

}
