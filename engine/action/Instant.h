/*
 * Actions of duration 0 that do their work in progress and ignore the fraction. They act on the
 * base class's target_, so start comes first. They hold no state of a run, which lets clone simply
 * create anew. Each call of progress repeats the effect.
 */
#pragma once

#include "engine/action/Action.h"

#include <functional>

// Actions that are over in one step.
namespace engine {

class Call : public TimedAction {
public:
    static Call* create(std::function<void(Node*)> function);

    // Member functions; the owner is kept alive as long as the action is.
    template <class T, class Base>
    static Call* create(T* owner, void (Base::*function)()) {
        // The Ref in the capture holds the owner. Base is deduced apart from T, so a method that T
        // inherits fits too.
        return create([owner = Ref<T>(owner), function](Node*) { (owner.get()->*function)(); });
    }
    template <class T, class Base>
    static Call* create(T* owner, void (Base::*function)(Node*)) {
        return create([owner = Ref<T>(owner), function](Node* node) { (owner.get()->*function)(node); });
    }
    template <class T, class Base, class Data>
    static Call* create(T* owner, void (Base::*function)(Node*, Data*), Data* data) {
        // data is captured as a bare pointer without a reference: it must outlive the action and
        // its clones, which copy the capture.
        return create(
            [owner = Ref<T>(owner), function, data](Node* node) { (owner.get()->*function)(node, data); });
    }

    void progress(float) override { function_(target_); }
    // Copying the function copies its captures, so the clone holds its own reference to an owner.
    TimedAction* clone() const override { return create(function_); }
    // A call has no opposite, so the reversed action calls the same function.
    TimedAction* reverse() const override { return clone(); }

protected:
    explicit Call(std::function<void(Node*)> function) : TimedAction(0), function_(std::move(function)) {}

private:
    std::function<void(Node*)> function_;
};

class Show : public TimedAction {
public:
    static Show* create() { return autoreleased(new Show); }

    void progress(float) override { target_->setVisible(true); }
    TimedAction* clone() const override { return create(); }
    // Defined below Hide, which is not yet known here.
    TimedAction* reverse() const override;

protected:
    Show() : TimedAction(0) {}
};
class Hide : public TimedAction {
public:
    static Hide* create() { return autoreleased(new Hide); }

    void progress(float) override { target_->setVisible(false); }
    TimedAction* clone() const override { return create(); }
    TimedAction* reverse() const override { return Show::create(); }

protected:
    Hide() : TimedAction(0) {}
};
// inline, because several sources may include this header.
inline TimedAction* Show::reverse() const { return Hide::create(); }

class ToggleVisibility : public TimedAction {
public:
    static ToggleVisibility* create() { return autoreleased(new ToggleVisibility); }

    // Relies on one call per run: a second would flip the node back.
    void progress(float) override { target_->setVisible(!target_->isVisible()); }
    TimedAction* clone() const override { return create(); }
    // Toggling undoes itself.
    TimedAction* reverse() const override { return clone(); }

protected:
    ToggleVisibility() : TimedAction(0) {}
};

// Takes the node from its parent, with clean-up.
class RemoveSelf : public TimedAction {
public:
    static RemoveSelf* create() { return autoreleased(new RemoveSelf); }

    void progress(float) override { target_->removeFromParent(true); }
    // reverse is not overridden: the action keeps no parent to which the node could return.
    TimedAction* clone() const override { return create(); }

protected:
    RemoveSelf() : TimedAction(0) {}
};

}
