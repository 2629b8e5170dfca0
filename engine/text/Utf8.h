#pragma once

#include <cstddef>
#include <string>

namespace engine::utf8 {

// The character that begins at the byte position, which moves on behind it. Broken bytes count as
// one character each; 0 at the end.
unsigned next(const std::string& text, std::size_t& position);
std::size_t length(const std::string& text);
// Where the last character begins.
std::size_t lastPosition(const std::string& text);

}
