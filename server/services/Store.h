#pragma once

#include <string>

namespace server {

class Game;

// A receipt is what a store or an advertising network reports: the player's "cid", the id of the order, and
// the id of a product or "video", between blanks. An order is credited once. False when it is refused.
bool redeemReceipt(Game& game, const std::string& receipt);

}
