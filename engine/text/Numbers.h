#pragma once

#include <optional>
#include <string_view>

namespace engine {

// The number that the text begins with, blanks aside; the text moves on behind it. A point is a point,
// whatever the user's language.
std::optional<float> readNumber(std::string_view& text);

}
