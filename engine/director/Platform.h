#pragma once

#include <optional>
#include <string>

namespace engine::platform {

// The device's language code, if it can be had.
std::optional<std::string> currentLanguage();
// Ends the process after this frame.
void terminateProcess();

}
