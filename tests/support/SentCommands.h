#pragma once

#include <string>
#include <vector>

// The commands that went to the game server since the last call, as "buyResource count=3 resourceId=5".
std::vector<std::string> takeSentCommands();
