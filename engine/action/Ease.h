#pragma once

#include "engine/action/Action.h"

// Bend the time of another action, a whole sequence if need be.
namespace engine {

class Ease : public TimedAction {
public:
    // From 0 to 1 over the fraction of time that has passed.
    using Curve = float (*)(float fraction, float rate);

    void start(Node* target) override;
    void progress(float fraction) override;
    void stop() override;
    TimedAction* clone() const override;
    TimedAction* reverse() const override;

protected:
    Ease(TimedAction* action, Curve curve, float rate = 1, bool backwards = false);

private:
    Ref<TimedAction> action_;
    Curve curve_;
    float rate_;
    bool backwards_;
};

// t^rate
class EaseIn : public Ease {
public:
    static EaseIn* create(TimedAction* action, float rate);
    using Ease::Ease;
};
// 1 - (1 - t)^rate
class EaseOut : public Ease {
public:
    static EaseOut* create(TimedAction* action, float rate);
    using Ease::Ease;
};
// Both halves.
class EaseInOut : public Ease {
public:
    static EaseInOut* create(TimedAction* action, float rate);
    using Ease::Ease;
};

// sin(90 t degrees)
class EaseSineOut : public Ease {
public:
    static EaseSineOut* create(TimedAction* action);
    using Ease::Ease;
};

// Swing back by about a tenth before the start, or beyond the end.
class EaseBackIn : public Ease {
public:
    static EaseBackIn* create(TimedAction* action);
    using Ease::Ease;
};
class EaseBackOut : public Ease {
public:
    static EaseBackOut* create(TimedAction* action);
    using Ease::Ease;
};

}
