#include "engine/log/Log.h"

#include <cstdio>

namespace engine::log {

void warn(const std::string& tag, const std::string& text) {
    std::printf("W/%s: %s%s", tag.c_str(), text.c_str(), text.ends_with('\n') ? "" : "\n");
    std::fflush(stdout);
}

}
