#pragma once

#include "NQ/FormatString.h"

#include <string>

// The text of that id in the player's language, as it stands.
std::string phrase(const std::string& id);

// The same with values in the places of its %d and %s.
template <class... Values>
std::string phrase(const std::string& id, const Values&... values) {
    return formatString(phrase(id), values...);
}
