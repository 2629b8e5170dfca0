#pragma once

#include <memory>

namespace engine {

// Base of everything that is shared by counting references. A new object has one reference.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() { ++references_; }
    // References taken and given back inside the destructor are harmless.
    void release();
    // Gives up one reference at the end of the frame.
    void autorelease();
    int retainCount() const { return references_; }

private:
    template <class T>
    friend class WeakRef;
    // Shared with the weak references to this object; holds null once its destruction has begun.
    std::shared_ptr<Object*> weakAnchor();

    int references_ = 1;
    std::shared_ptr<Object*> anchor_;
};

// For factories: return autoreleased(new Thing).
template <class T>
T* autoreleased(T* object) {
    object->autorelease();
    return object;
}

// Releases what was autoreleased since the last call; the director does it after each frame.
void drainAutoreleasePool();

}
