#pragma once

#include "Classes/FarmWindow/ShowNew.h"

// Fills the singleton window and opens it, unless it is open already or has found that its time is over.
template <class T, class... Arguments>
void openEventWindow(const Arguments&... arguments) {
    if (T::existing()) return;
    T* const window = T::instance();
    window->initInterface(arguments...);
    if (!window->getIsClosing()) showOrDiscard(window);
}
