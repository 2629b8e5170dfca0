#pragma once

#include <string>

// The farmer's notes on each level, for whoever tunes the game's pace.
namespace driver::farmer {
class Ledger;
}

namespace driver::farmer::diary {

void printHeading();
// When he has reached it: his means, the coins of the level before, what the new one brings, and what of the
// earlier ones he still does without.
void printLevel(int level, const Ledger& ledger);
// Coins, storages, seed and what he can't buy, in a line.
std::string hardships();

}
