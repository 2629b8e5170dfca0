#pragma once

#include "driver/Words.h"

#include <cstddef>
#include <map>
#include <string>

namespace driver {

class Game;

// How a player gets from anywhere to the free view of his own farm, by the screen's own means.
class WayHome {
public:
    // Where one way out of a window has not helped, he tries the next. None: he can only wait.
    Moves nextMoves();

private:
    std::string wayOutOf(const std::string& window);

    std::map<std::string, std::size_t> triesByWindow_;
};

// Prints its moves, and fails where they lead nowhere. There he tries out whether shop, settings and a bed
// answer.
void goHome(Game& game);
// The same without a word, and without waiting for what may still come.
void clearView(Game& game);

}
