#pragma once

#include "engine/node/Node.h"

// The node that runs the deferred calls, once a frame.
class CallerScheduler : public engine::Node {
public:
    // Makes the one scheduler below the parent; later calls only return it.
    static CallerScheduler* startScheduler(engine::Node* parent);
    static void stopScheduler();
    ~CallerScheduler() override;

private:
    CallerScheduler() = default;
    void update(float seconds) override;

    // Holds the reference that creation gave.
    static CallerScheduler* instance_;
};
