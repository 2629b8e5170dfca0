#pragma once

#include "engine/base/Ref.h"

#include <concepts>

// A parameter that is given a pointer or a Ref alike.
template <class T>
class Borrowed {
public:
    Borrowed(T* object) : object_(object) {}
    template <std::derived_from<T> U>
    Borrowed(const engine::Ref<U>& object) : object_(object.get()) {}

    operator T*() const { return object_; }
    T* operator->() const { return object_; }

private:
    T* object_;
};
