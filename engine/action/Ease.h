#pragma once

#include "engine/action/Action.h"

// Bend the time of another action, a whole sequence if need be.
namespace engine {

// t^rate
class EaseIn : public TimedAction {
public:
    static EaseIn* create(TimedAction* action, float rate);
};
// 1 - (1 - t)^rate
class EaseOut : public TimedAction {
public:
    static EaseOut* create(TimedAction* action, float rate);
};
// Both halves.
class EaseInOut : public TimedAction {
public:
    static EaseInOut* create(TimedAction* action, float rate);
};

// sin(90 t degrees)
class EaseSineOut : public TimedAction {
public:
    static EaseSineOut* create(TimedAction* action);
};

// Swing back by about a tenth before the start, or beyond the end.
class EaseBackIn : public TimedAction {
public:
    static EaseBackIn* create(TimedAction* action);
};
class EaseBackOut : public TimedAction {
public:
    static EaseBackOut* create(TimedAction* action);
};

}
