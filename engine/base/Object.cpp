#include "engine/base/Object.h"

#include <vector>

namespace engine {

// What a dying object counts from, so that its destructor can't start a second one.
static constexpr int kDying = 1 << 30;

// Never destroyed: objects of static lifetime may still use it.
static std::vector<Object*>& autoreleasePool() {
    static auto* const pool = new std::vector<Object*>;
    return *pool;
}

Object::~Object() {
    if (anchor_) *anchor_ = nullptr;
}

void Object::release() {
    if (--references_ != 0) return;
    if (anchor_) *anchor_ = nullptr;
    references_ = kDying;
    delete this;
}

void Object::autorelease() { autoreleasePool().push_back(this); }

std::shared_ptr<Object*> Object::weakAnchor() {
    if (!anchor_) anchor_ = std::make_shared<Object*>(references_ < kDying / 2 ? this : nullptr);
    return anchor_;
}

void drainAutoreleasePool() {
    // Destructors may autorelease further objects: those are released in the same go.
    while (!autoreleasePool().empty()) {
        std::vector<Object*> released;
        released.swap(autoreleasePool());
        for (Object* object : released) object->release();
    }
}

}
