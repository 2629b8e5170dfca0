#pragma once

#include <string>

// The device's log.
namespace engine::log {

// One entry at warning priority.
void warn(const std::string& tag, const std::string& text);
// One at debug priority; the log takes those only when the process has TILLBROOK_DEBUG set.
void debug(const std::string& tag, const std::string& text);

}
