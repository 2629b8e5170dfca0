#include "engine/base/Object.h"

#include <vector>

namespace engine {

static std::vector<Object*> autoreleasePool;

Object::~Object() {
    if (anchor_) *anchor_ = nullptr;
}

void Object::release() {
    if (--references_ == 0) delete this;
}

void Object::autorelease() { autoreleasePool.push_back(this); }

std::shared_ptr<Object*> Object::weakAnchor() {
    if (!anchor_) anchor_ = std::make_shared<Object*>(this);
    return anchor_;
}

void drainAutoreleasePool() {
    // Destructors may autorelease further objects: those are released in the same go.
    while (!autoreleasePool.empty()) {
        std::vector<Object*> released;
        released.swap(autoreleasePool);
        for (Object* object : released) object->release();
    }
}

}
