#pragma once

#include <string>

namespace driver {

// Draws the screen into a PNG file. All other frames are drawn as far as the calls that would fill pixels.
void savePicture(const std::string& file);

}
