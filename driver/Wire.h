#pragma once

#include <functional>

namespace driver {
class Server;
}

// The game's socket link, led through a proxy. Bytes travel only between two frames, and the server has dealt
// with them before the next, so that a stall or a cut hits the same bytes in each run.
namespace driver::wire {

// For the links that are made from now on.
void useProxy();
bool hasProxy();

void stallCommands();
void stallAnswers();
// Sends on the bytes that have piled up.
void unstall();
// Loses the bytes that have piled up. Neither side is told more than that the link has ended.
void cut();

// Takes the commands to the server and its answers to the game, unless they are stalled.
void carry(const Server& server);
// The same all through that work, which waits for the server itself.
void carryDuring(const std::function<void()>& work, const Server& server);

}
