/*
 * Gathers label texts depth first: the given node's own text, then those of its children in order.
 * A node of another class adds none, but its children are still searched.
 */
#pragma once

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

#include <string>
#include <vector>

// What the labels in the branch say.
inline std::vector<std::string> textsBelow(const engine::Node& node) {
    std::vector<std::string> texts;
    if (const auto* const label = dynamic_cast<const HtmlLabel*>(&node))
        texts.emplace_back(label->getString());
    for (const engine::Ref<engine::Node>& child : node.getChildren()) {
        for (const std::string& text : textsBelow(*child)) texts.push_back(text);
    }
    return texts;
}
