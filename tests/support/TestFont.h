#pragma once

#include <string>

// A bitmap font of single white pixels, one for each printable character of ASCII, for the application
// package of a test (see TestFolders) and the present device class. A blank is an empty pixel, and "~" has
// no area.
void writeFont(const std::string& fileName);
