#pragma once

#include <string>

namespace driver {

class Game;

// Touches the whole map at the present zoom, point by point, and fails where something else answers than what
// is seen there. Pictures of the wrong answers go to the working folder. Nothing is clicked.
void sweepMap(Game& game);

}
