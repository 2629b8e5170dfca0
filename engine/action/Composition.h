#pragma once

#include "engine/action/Action.h"

#include <initializer_list>
#include <vector>

// Actions made of others.
namespace engine {

class Delay : public TimedAction {
public:
    static Delay* create(float duration);
};

// One after another. Stopping it never runs the rest.
class Sequence : public TimedAction {
public:
    static Sequence* create(std::initializer_list<TimedAction*> actions);
    static Sequence* create(const std::vector<TimedAction*>& actions);
};

// All at once.
class Parallel : public TimedAction {
public:
    static Parallel* create(std::initializer_list<TimedAction*> actions);
    static Parallel* create(const std::vector<TimedAction*>& actions);
};

class Repeat : public TimedAction {
public:
    static Repeat* create(TimedAction* action, int times);
};

class RepeatForever : public Action {
public:
    static RepeatForever* create(TimedAction* action);
};

}
