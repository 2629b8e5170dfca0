#pragma once

#include <string>

// The name of the farm on the screen, ready for a label. One that has no name yet is called a new farm.
std::string farmTitle();
