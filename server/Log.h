#pragma once

#include <string>
#include <string_view>

namespace server {

// A line on standard error. Keys, tokens and device ids never go there.
void log(const std::string& line);

// The beginning of a text from outside, in quotes and without anything that a terminal would obey.
std::string forLog(std::string_view text);

}
