#pragma once

#include "engine/node/Colored.h"
#include "engine/node/Node.h"

// For composite nodes that hand their colour and opacity on to their children.
template <class Change>
void forEachColoredChild(const engine::Node* node, const Change& change) {
    if (!node) return;
    for (const engine::Ref<engine::Node>& child : node->getChildren())
        if (auto* const colored = dynamic_cast<engine::Colored*>(child.get())) change(*colored);
}

// The same for everything below the node.
template <class Change>
void forEachColoredBelow(const engine::Node* node, const Change& change) {
    forEachColoredChild(node, change);
    for (const engine::Ref<engine::Node>& child : node->getChildren())
        forEachColoredBelow(child.get(), change);
}

inline void setChildrenOpacity(const engine::Node* node, std::uint8_t opacity) {
    forEachColoredChild(node, [opacity](engine::Colored& child) { child.setOpacity(opacity); });
}

inline void setChildrenColor(const engine::Node* node, engine::Color color) {
    forEachColoredChild(node, [color](engine::Colored& child) { child.setColor(color); });
}

// Reach the whole branch below the node.
inline void setOpacityBelow(const engine::Node* node, std::uint8_t opacity) {
    forEachColoredBelow(node, [opacity](engine::Colored& part) { part.setOpacity(opacity); });
}

inline void setColorBelow(const engine::Node* node, engine::Color color) {
    forEachColoredBelow(node, [color](engine::Colored& part) { part.setColor(color); });
}
