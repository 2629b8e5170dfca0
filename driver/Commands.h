#pragma once

#include <string>

namespace driver {

class Game;

// Carries out one line of a script, or throws a Failure.
void perform(Game& game, const std::string& line);

}
