#pragma once

#include "engine/node/Node.h"

namespace engine {

// The root of the tree, as large as the window.
class Scene : public Node {
public:
    static Scene* create();
    Scene();
};

}
