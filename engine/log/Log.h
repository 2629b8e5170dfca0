#pragma once

#include <string>

// The device's log.
namespace engine::log {

// One entry at warning priority.
void warn(const std::string& tag, const std::string& text);

}
