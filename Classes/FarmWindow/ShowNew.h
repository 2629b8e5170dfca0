#pragma once

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

// Opens a window that was just made, or ends it when it could not be filled or the stack refuses it.
inline bool showOrDiscard(Window* window, bool isFilled = true) {
    if (isFilled && WindowManager::instance()->addWindow(window)) return true;
    window->discard();
    return false;
}

// Lets a window that was just made build itself, and opens it. Null when the stack refuses it.
template <class T>
T* showNew(T* window) {
    window->initialization();
    return showOrDiscard(window) ? window : nullptr;
}
