#pragma once

#include <string>

// What the game tells its error hook, and the content that it misses.
namespace driver::reports {

void listen();
// From now on, reports that contain the text are no failure.
void expect(const std::string& text);
// Fails with the other reports that came since the last check.
void check();

}
