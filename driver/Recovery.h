#pragma once

namespace driver {

class Game;

// Does what a player does after trouble with the link: waits, and presses an alert's button. Fails unless the
// game is on its farm and in touch with the server within that time.
void recover(Game& game, double seconds);

}
