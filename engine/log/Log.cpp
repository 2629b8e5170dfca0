#include "engine/log/Log.h"

#include <cstdio>
#include <cstdlib>

namespace engine::log {

static void write(char priority, const std::string& tag, const std::string& text) {
    std::printf("%c/%s: %s%s", priority, tag.c_str(), text.c_str(), text.ends_with('\n') ? "" : "\n");
    std::fflush(stdout);
}

void warn(const std::string& tag, const std::string& text) { write('W', tag, text); }

void debug(const std::string& tag, const std::string& text) {
    if (std::getenv("TILLBROOK_DEBUG")) write('D', tag, text);
}

}
