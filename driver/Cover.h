#pragma once

#include <string>

namespace driver {

// What lies below a window that has the screen to itself, and answers a tap all the same: a window's class,
// or "the map". Empty for nothing.
std::string whatAnswersBelow();

}
