#pragma once

#include <string>

namespace engine::platform {

// The device's language code, "en" when it can't be had.
std::string currentLanguage();
// Ends the process after this frame.
void terminateProcess();

}
