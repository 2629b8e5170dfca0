#pragma once

#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "engine/base/Array.h"

// The open windows, from bottom to top. Keeps them alive.
class WindowStack {
public:
    using Windows = engine::Array<Window>;

    WindowStack();
    virtual ~WindowStack() = default;

    void addObject(Window* window);
    void insertObject(Window* window, int index);
    // Removes the top window.
    engine::Ref<Window> takeObject();
    // Without release the stack's reference stays with the caller.
    void removeObjectAtIntex(int index, bool release);
    void removeAllObjects();

    int count() const { return objects_->count(); }
    // Null for an index that is out of range.
    Window* objectAtIndex(int index) const;
    // -1 when it is not in the stack.
    int indexOfObject(const Window* window) const { return objects_->indexOf(window); }
    bool checkForObject(const Window* window) const { return objects_->contains(window); }
    // The top window.
    Window* getObject() const;
    // The window itself, or null when it is not in the stack.
    Window* getObject(Window* window) const { return checkForObject(window) ? window : nullptr; }

    virtual Windows* getObjects() const { return objects_.get(); }
    virtual void setObjects(Windows* windows) { objects_ = windows; }

private:
    engine::Ref<Windows> objects_;
};
