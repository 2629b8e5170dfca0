#pragma once

#include <set>
#include <string>

namespace engine {
class Node;
}

namespace driver {

// What is wrong with the texts of the branch as they stand on the screen, a line for each fault: a text
// leaves its button, its frame or the screen, lies on another text, under a button or below a picture, lacks
// letters, or is shrunk past reading.
std::set<std::string> proofread(engine::Node& branch);

}
