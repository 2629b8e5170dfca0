#pragma once

namespace driver {

class Game;

// Plays as a sensible person would, without the bank, until the farm has that level. Prints a line for each
// level, and fails where the game differs from the server then, or where he is stuck.
void farmUntil(Game& game, int level);

}
