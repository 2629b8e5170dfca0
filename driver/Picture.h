#pragma once

#include "engine/graphics/Image.h"

#include <functional>
#include <string>

namespace driver {

// What is drawn, pixel by pixel. All other frames are drawn as far as the calls that would fill pixels.
engine::Image takePicture(const std::function<void()>& draw);
engine::Image takePictureOfScreen();
// Into a PNG file.
void savePicture(const engine::Image& picture, const std::string& file);

}
