/*
 * Keeps the time of timed actions: step adds up the seconds and hands progress the fraction that
 * has passed.
 */
#include "engine/action/Action.h"

#include <cmath>

namespace engine {

float TimedAction::beforeEnd(double fraction) {
    // A fraction just below 1 can become 1 as a float, which would announce the end too early.
    const auto rounded = static_cast<float>(fraction);
    return rounded == 1 ? std::nextafter(1.0f, 0.0f) : rounded;
}

void TimedAction::start(Node* target) {
    Action::start(target);
    elapsed_ = 0;
    started_ = false;
}

void TimedAction::step(float seconds) {
    started_ = true;
    elapsed_ += seconds;
    progress(elapsed_ >= duration_ ? 1 : beforeEnd(elapsed_ / duration_));
}

}
