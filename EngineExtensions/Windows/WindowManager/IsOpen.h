#pragma once

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

// For a window that is a singleton.
template <class T>
bool isOpen() {
    return T::existing() && WindowManager::instance()->containsWindow(T::existing());
}
