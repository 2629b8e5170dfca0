/*
 * Lets a plain function run as a timed action, so that a node can animate anything that follows
 * from a fraction.
 */
#pragma once

#include "engine/action/Action.h"

#include <functional>

// Tells a function, in every frame, which fraction of its duration has passed.
class ProgressAction : public engine::TimedAction {
public:
    using Function = std::function<void(float fraction)>;

    static ProgressAction* create(float duration, Function function) {
        return engine::autoreleased(new ProgressAction(duration, std::move(function)));
    }

    void progress(float fraction) override { function_(fraction); }
    // Both hold their own copy of the function, but a pointer captured in it is shared and must
    // outlive both.
    ProgressAction* clone() const override { return create(getDuration(), function_); }

private:
    ProgressAction(float duration, Function function)
        : TimedAction(duration), function_(std::move(function)) {}

    Function function_;
};
