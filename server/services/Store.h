#pragma once

#include <optional>
#include <string>

namespace server {

class Game;
class World;

// A receipt is what a store or an advertising network reports: the player's "cid", the id of the order, and
// the id of a product or "video", between blanks. An order is credited once. False when it is refused.
bool redeemReceipt(Game& game, const std::string& receipt);

// What the player with that "cid" can spend and what the next day adds, in hundredths, with a blank between.
std::optional<std::string> lookIntoPurse(World& world, const std::string& cid);

}
