#pragma once

#include <string>
#include <vector>

// Feeds the reader the saved inputs of a folder beside this file, and then changed copies of them: the same
// ones in every run. The last input stays in the file "fuzz-FOLDER" of the working folder, so that the one
// that ended the process can be saved with the others.
void fuzz(const std::string& folder, void (*read)(const std::vector<char>& bytes), int changedInputs);
