#pragma once

#include "engine/node/ColorNode.h"

#include <string>

// The courier as his windows show him, and the balloon with what he says.
class CourierBubble : public engine::ColorNode {
public:
    using Node::init;
    void init(const std::string& text, bool withoutBalloon);

    // Empty without a balloon.
    engine::Size getBubbleSize() const { return bubbleSize_; }
    // The room below the balloon.
    Node* getContentNode() const { return contentNode_; }

private:
    void addBalloon(const std::string& text);

    engine::Size bubbleSize_;
    Node* contentNode_ = nullptr;
};
