#pragma once

#include "engine/node/Node.h"

class Window;

// Stands for a window in the scene. It has the scale of all windows, so that they are laid out in the units
// of the device class.
class WindowProxyNode : public engine::Node {
public:
    // The window is also a child of this node until it closes.
    virtual Window* getWindow() const { return window_; }
    virtual void setWindow(Window* window) { window_ = window; }

private:
    Window* window_ = nullptr;
};
