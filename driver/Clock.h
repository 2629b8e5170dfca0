#pragma once

#include <chrono>

// The time of day as the game sees it. It stands still until the driver moves it.
namespace driver::clock {

// Since the UNIX epoch.
std::chrono::microseconds now();
std::chrono::seconds wholeSeconds();
void advance(std::chrono::microseconds time);

// The game's threads that sleep until there may be work go on at once.
void wakeSleepers();

}
