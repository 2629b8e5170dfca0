#pragma once

#include "engine/node/Node.h"

// A handler: a member function, of any class of engine objects, that takes the node it is called for.
class NodeSelector {
public:
    NodeSelector(std::nullptr_t = nullptr) {}
    template <class T>
    NodeSelector(void (T::*function)(engine::Node*)) : function_(static_cast<Function>(function)) {}

    explicit operator bool() const { return function_ != nullptr; }
    // The target must be of the function's class.
    void call(engine::Object* target, engine::Node* sender) const { (target->*function_)(sender); }

private:
    using Function = void (engine::Object::*)(engine::Node*);
    Function function_ = nullptr;
};
