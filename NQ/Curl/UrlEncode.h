#pragma once

#include <string>

// Percent-encodes all but letters, digits and "-._~".
std::string urlencode(const std::string& text);
// Keeps "/:?&=" as well, for a whole URL with its query.
std::string urlencodeLight(const std::string& text);
// "0A" for a line feed.
std::string char2hex(char byte);
