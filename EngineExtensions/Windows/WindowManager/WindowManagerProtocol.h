#pragma once

class Window;

// Is asked before windows open and close, once it is registered with the WindowManager.
class WindowManagerProtocol {
public:
    virtual ~WindowManagerProtocol();

    // False keeps the window out. All others are asked nevertheless.
    virtual bool addingNewWindow(Window*) { return true; }
    // False keeps the window visible, although it has left the stack.
    virtual bool removingWindow(Window*) { return true; }
};
