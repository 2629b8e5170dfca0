#pragma once

#include "engine/node/Colored.h"
#include "engine/node/Node.h"

namespace engine {

// Changes everything below the node that has a colour and an opacity.
template <class Change>
void forEachColoredBelow(const Node& node, const Change& change) {
    for (int i = 0; i < node.getChildren().count(); ++i) {
        Node* const child = node.getChildren().at(i);
        if (auto* const colored = dynamic_cast<Colored*>(child)) change(*colored);
        forEachColoredBelow(*child, change);
    }
}

}
