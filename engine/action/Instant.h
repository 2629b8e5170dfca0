#pragma once

#include "engine/action/Action.h"

#include <functional>

// Actions that are over in one step.
namespace engine {

class Call : public TimedAction {
public:
    static Call* create(std::function<void(Node*)> function);

    // Member functions; the owner is kept alive as long as the action is.
    template <class T>
    static Call* create(T* owner, void (T::*function)()) {
        return create([owner = Ref<T>(owner), function](Node*) { (owner.get()->*function)(); });
    }
    template <class T>
    static Call* create(T* owner, void (T::*function)(Node*)) {
        return create([owner = Ref<T>(owner), function](Node* node) { (owner.get()->*function)(node); });
    }
    template <class T, class Data>
    static Call* create(T* owner, void (T::*function)(Node*, Data*), Data* data) {
        return create(
            [owner = Ref<T>(owner), function, data](Node* node) { (owner.get()->*function)(node, data); });
    }
};

class Show : public TimedAction {
public:
    static Show* create();
};
class Hide : public TimedAction {
public:
    static Hide* create();
};
class ToggleVisibility : public TimedAction {
public:
    static ToggleVisibility* create();
};
// Takes the node from its parent, with clean-up.
class RemoveSelf : public TimedAction {
public:
    static RemoveSelf* create();
};

}
