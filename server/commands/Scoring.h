#pragma once

#include "server/commands/Command.h"

// What actions earn in the ratings. To be called after a handler's last check and before it gives experience,
// as the client scores at the level that the player had.
namespace server {

// The weekly league.
void scorePoints(Command& command, int points);
// Points of that name in "ratingSettings".
void scoreDeed(Command& command, const char* value);
// By the goods' levels, times the coefficient of that name.
void scoreGoods(Command& command, const Goods& goods, const char* coefficient);
void scoreHarvest(Command& command, const Value& recipe);

// In the egg season, what has just begun in that slot may hold eggs; the owner is told. Not for factories,
// whose products change their slots.
void hideEggs(Command& command, FarmObject object, int slot);
void collectEggs(Command& command, const FarmObject& object, int slot);

}
