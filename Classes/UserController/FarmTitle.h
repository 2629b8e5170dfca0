#pragma once

#include <string>

// A farm's name, ready for a label. One that has no name yet is called a new farm.
std::string farmTitle(const std::string& name);
// What the farm on the screen is called.
std::string farmTitle();
