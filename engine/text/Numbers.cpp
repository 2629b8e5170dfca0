/*
 * Takes a float off the front of a text view, so that repeated calls can read a list of numbers
 * separated by blanks.
 */
#include "engine/text/Numbers.h"

#include <algorithm>
#include <charconv>

namespace engine {

std::optional<float> readNumber(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    // from_chars accepts a minus sign but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    float number = 0;
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (failure != std::errc()) return std::nullopt;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return number;
}

}
