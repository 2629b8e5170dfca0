/*
 * Writes prefixed log lines and quotes at most 40 bytes of outside text, with question marks for
 * bytes beyond printable ASCII.
 */
#include "server/Log.h"

#include <cstdio>

namespace server {

void log(const std::string& line) { std::fprintf(stderr, "server: %s\n", line.c_str()); }

std::string forLog(std::string_view text) {
    constexpr std::size_t longest = 40;
    std::string shown = "\"";
    for (const char letter : text.substr(0, longest)) shown += letter >= ' ' && letter <= '~' ? letter : '?';
    return shown + '"';
}

}
