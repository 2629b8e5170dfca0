#pragma once

#include <functional>

class FarmWindow;

// What the window is opened for, such as an order: once that is gone the window closes, before it hears
// another tap. The last one counts; null is none.
void setSubject(FarmWindow* window, const std::function<bool()>& isThere);
