#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/node/Node.h"

#include <vector>

class Batch;

// Snow that falls over an area as large as the screen, around the node's origin.
class Snow : public engine::Node, public CallerProtocol {
public:
    static Snow* create() { return engine::autoreleased(new Snow); }

    // With the air full of flakes already.
    void start();
    // Takes every flake away.
    void stop();

private:
    struct SnowFlake {
        Node* sprite = nullptr;
        engine::Point velocity; // points a step
        float spinSpeed = 0;    // degrees a step
    };

    Snow();
    void step();
    void addFlake();

    const engine::Size areaSize_;
    Batch* const batch_;
    std::vector<SnowFlake> flakes_;
    int stepCount_ = 0;
};
