/*
 * Ties the counting of references to scope: copying a Ref retains, destroying it releases, and
 * moving leaves the count alone. WeakRef takes no part in the count and asks the object's shared
 * anchor instead.
 */
#pragma once

#include "engine/base/Object.h"

#include <utility>

namespace engine {

// Holds one reference to an object while it lives.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    // Adds a reference of its own, besides the one that creation gave.
    Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (object_) object_->release();
    }

    // Taking other by value serves copy and move alike. The old object is released with other,
    // after the new one is in place, so assigning a Ref to itself does no harm.
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    // Takes over the reference that creation gave: Ref<Thing>::adopt(new Thing).
    static Ref adopt(T* object) {
        // Set without retain: a new object stays at count 1, where Ref(object) would make it 2.
        Ref ref;
        ref.object_ = object;
        return ref;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    bool operator==(const Ref& other) const { return object_ == other.object_; }
    bool operator==(const T* other) const { return object_ == other; }

private:
    T* object_ = nullptr;
};

template <class T, class... Arguments>
Ref<T> makeRef(Arguments&&... arguments) {
    return Ref<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}

// Knows an object without keeping it alive; get() is null once the object is gone.
template <class T>
class WeakRef {
public:
    WeakRef() = default;
    // T must derive from Object, which supplies the anchor.
    WeakRef(T* object) : object_(object), anchor_(object ? object->weakAnchor() : nullptr) {}

    // The anchor is read first, since object_ keeps its old address after the object's death.
    T* get() const { return anchor_ && *anchor_ ? object_ : nullptr; }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* object_ = nullptr;
    std::shared_ptr<Object*> anchor_;
};

}
