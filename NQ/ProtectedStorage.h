#pragma once

#include <string>

// Secrets of the player. Each lies in a file of its own, named by its key, that no other user can read.
namespace NQ::protected_storage {

// False when it could not be written; the earlier value then stays.
bool store(const std::string& key, const std::string& secret);
// Empty when there is none.
std::string read(const std::string& key);
void remove(const std::string& key);

}
