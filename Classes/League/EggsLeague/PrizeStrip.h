#pragma once

#include <vector>

class GroupSprite9x;
class Window;

enum class PrizeLook { Coloured, Grey };

// The items that the winner of the egg season unlocks.
std::vector<int> allEggPrizes();

float prizeStripHeight();
// Fills a frame of the window with a scrolling row of the shop's items, each with its hint.
void addPrizeStrip(Window& window, GroupSprite9x& frame, float inset, const std::vector<int>& artikulIds,
                   PrizeLook look);
