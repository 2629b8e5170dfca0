#pragma once

namespace engine {
class Node;
}

// A ring of rays that turns slowly around the origin of a window.
void addSunbeams(engine::Node* window, int z);
