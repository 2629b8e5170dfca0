#pragma once

#include "engine/node/Node.h"

#include <concepts>

// A handler: a member function, of any class of engine objects, that takes the node it is called for.
class NodeSelector {
public:
    NodeSelector(std::nullptr_t = nullptr) {}
    template <class T>
    NodeSelector(void (T::*function)(engine::Node*))
        : function_(static_cast<Function>(function)),
          isOfClass_([](const engine::Object* target) { return dynamic_cast<const T*>(target) != nullptr; }) {
    }

    explicit operator bool() const { return function_ != nullptr; }
    // A target that is not of the function's class is reported instead.
    void call(engine::Object* target, engine::Node* sender) const;

private:
    using Function = void (engine::Object::*)(engine::Node*);
    Function function_ = nullptr;
    bool (*isOfClass_)(const engine::Object*) = nullptr;
};

// A target on which the handlers of that class can't be called. Factories that take both refuse it.
template <class Target, class Class>
concept StrangerTo = !std::derived_from<Target, Class>;
