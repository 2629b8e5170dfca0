/*
 * Gives each instance a curve that turns the fraction of time passed into the fraction the inner
 * action sees. The create functions pair an action with one of the static curves; start and stop
 * pass through to the inner action, and progress bends the fraction on its way.
 */
#include "engine/action/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

static float in(float t, float rate) { return std::pow(t, rate); }
static float out(float t, float rate) { return 1 - std::pow(1 - t, rate); }
static float inOut(float t, float rate) {
    // The halves meet at 0.5. With rate 2, 0.25 gives in(0.5) / 2 = 0.125 and 0.75 gives 0.5 +
    // out(0.5) / 2 = 0.875.
    return t < 0.5f ? in(2 * t, rate) / 2 : 0.5f + out(2 * t - 1, rate) / 2;
}
static float sineOut(float t, float) { return std::sin(t * std::numbers::pi_v<float> / 2); }
// t^2 ((s + 1) t - s) has its lowest point at -0.1 for this s.
static float backIn(float t, float) { return t * t * (2.70158f * t - 1.70158f); }
// backIn turned about, so it peaks at 1.1 before settling on 1.
static float backOut(float t, float rate) { return 1 - backIn(1 - t, rate); }

// The action must not be null, as its duration becomes that of the ease.
Ease::Ease(TimedAction* action, Curve curve, float rate, bool backwards)
    : TimedAction(action->getDuration()), action_(action), curve_(curve), rate_(rate), backwards_(backwards) {
}

void Ease::start(Node* target) {
    TimedAction::start(target);
    action_->start(target);
}

void Ease::progress(float fraction) {
    // Beyond both ends, where an outer ease may swing, time runs straight on.
    if (fraction <= 0 || fraction >= 1)
        action_->progress(fraction);
    else
        action_->progress(beforeEnd(backwards_ ? 1 - curve_(1 - fraction, rate_) : curve_(fraction, rate_)));
}

// Undoes start in the opposite order.
void Ease::stop() {
    action_->stop();
    TimedAction::stop();
}

// A plain Ease is enough, since the curve pointer carries all that sets the subclasses apart.
TimedAction* Ease::clone() const {
    return autoreleased(new Ease(action_->clone(), curve_, rate_, backwards_));
}

// Mirrors the curve in time as well. With EaseIn at rate 2, 0.25 gives 1 - 0.75^2 = 0.4375, the
// complement of the 0.5625 that the forward ease has at 0.75. Null when the inner action has no
// reverse.
TimedAction* Ease::reverse() const {
    TimedAction* const action = action_->reverse();
    return action ? autoreleased(new Ease(action, curve_, rate_, !backwards_)) : nullptr;
}

EaseIn* EaseIn::create(TimedAction* action, float rate) { return autoreleased(new EaseIn(action, in, rate)); }

EaseOut* EaseOut::create(TimedAction* action, float rate) {
    return autoreleased(new EaseOut(action, out, rate));
}

EaseInOut* EaseInOut::create(TimedAction* action, float rate) {
    return autoreleased(new EaseInOut(action, inOut, rate));
}

EaseSineOut* EaseSineOut::create(TimedAction* action) {
    return autoreleased(new EaseSineOut(action, sineOut));
}

EaseBackIn* EaseBackIn::create(TimedAction* action) { return autoreleased(new EaseBackIn(action, backIn)); }

EaseBackOut* EaseBackOut::create(TimedAction* action) {
    return autoreleased(new EaseBackOut(action, backOut));
}

}
