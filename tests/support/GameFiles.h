#pragma once

#include <string>

// Makes the game's packaged files and its shaders those of this process, as the game does when it starts.
void useGameFiles(const std::string& package);
