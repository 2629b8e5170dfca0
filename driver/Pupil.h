#pragma once

#include "driver/Words.h"

namespace driver {

class Game;

bool isLessonRunning();
// What the tutor asks for now; none while he only waits. Those that come too early do nothing.
Moves movesForLesson();
// Does that in a new player's first lessons, until the tutorial has come to that step.
void followLessons(Game& game, int step);

}
