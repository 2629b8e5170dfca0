#pragma once

namespace driver {

class Game;

// Does so many random things, and prints each as a line of a script before it does it. At the end it tells
// in which windows it has been. If it is to be interrupted, it stops in the middle of something.
void playLikeAMonkey(Game& game, unsigned seed, int count, bool isToBeInterrupted);

}
