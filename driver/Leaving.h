#pragma once

namespace driver {

class Game;
class Words;

// Leaves in one of a player's ways, and comes back. Fails, naming it, if something isn't there any more that
// he had, had set going or was promised.
void leave(Game& game, Words& words);
// The second half for a game that was closed: the next process finds the note in the home.
void comeBack(Game& game);

}
