#pragma once

#include <string>

// The farmer's notes on each level, for whoever tunes the game's pace.
namespace driver::farmer::diary {

void printHeading();
// When he has reached it: his means, what it brings, and what of the earlier ones he still does without.
void printLevel(int level);
// Coins, storages, seed and what he can't buy, in a line.
std::string hardships();

}
