/*
 * Wraps a reference-counted array so that its last element is the top window; an index outside it
 * is reported and not followed.
 */
#include "EngineExtensions/Windows/WindowManager/WindowStack.h"

#include "NQ/ErrorReport.h"

static constexpr int kUsualDepth = 10;

WindowStack::WindowStack() : objects_(Windows::create(kUsualDepth)) {}

void WindowStack::addObject(Window* window) { objects_->add(window); }

void WindowStack::insertObject(Window* window, int index) { objects_->insert(window, index); }

engine::Ref<Window> WindowStack::takeObject() {
    // Holds the window in a Ref before removeAt() drops the array's reference, so it outlives its
    // removal.
    const engine::Ref<Window> top(objects_->last());
    if (top)
        objects_->removeAt(count() - 1);
    else
        reportError("Access violation!");
    return top;
}

void WindowStack::removeObjectAtIntex(int index, bool release) {
    if (index < 0 || index >= count()) return reportError("Access violation!");
    // This extra reference makes up for the one that removeAt() drops, and the caller has to
    // release it later.
    if (!release) objects_->at(index)->retain();
    objects_->removeAt(index);
}

void WindowStack::removeAllObjects() { objects_->clear(); }

Window* WindowStack::objectAtIndex(int index) const {
    if (index >= 0 && index < count()) return objects_->at(index);
    reportError("Access violation!");
    return nullptr;
}

Window* WindowStack::getObject() const {
    if (count() == 0) reportError("Objects is empty!");
    return objects_->last();
}
