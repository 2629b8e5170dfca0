#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "EngineExtensions/Windows/WindowManager/WindowStack.h"

#include <string>
#include <vector>

// The layer of all open windows. Only the top one is enabled, and only the top-most shade is visible.
class WindowManager : public engine::Node, public CallerProtocol {
public:
    static WindowManager* instance();

    // Opens it on top, or below the top windows (see Window::topMode) and disabled. Nothing happens when
    // it is open already or a delegate refuses it. Gives whether the window is in the stack now.
    bool addWindow(Window* window) { return addWindow(window, true); }
    bool addWindow(Window* window, bool disableBelow);
    // Takes it out of the stack and closes it; the window below gets enabled. The window itself calls this.
    void removeWindow(Window* window);
    // Hides the window, unless a delegate refuses.
    void sendCloseToWindow(Window* window);

    // Close all windows above that one, or above the bottom one, at once.
    void safeRemoveAllWindowsAfter(Window* window);
    void achtungDeleteAllWindowsAfterFirst();

    // Save and restore which windows are enabled.
    void pushState();
    void popState();

    // Null when there is none.
    Window* lastActiveWindow() const;
    Window* lastStackWindow() const;
    bool containsWindow(const Window* window) const { return stack_.checkForObject(window); }
    // By the exact name of its class.
    bool haveWindow(const std::string& className) const;
    // A line for each window, from bottom to top.
    std::string getWindowManagerState() const;
    void logWindowManagerState() const {}

    // Not kept alive; the delegate's destructor removes it. They are asked in the order of joining.
    void addDelegate(WindowManagerProtocol* delegate);
    void removeDelegate(WindowManagerProtocol* delegate) { std::erase(delegates_, delegate); }

    // Shows the shade of the top-most window that has one, and hides all others.
    void checkForTopShadow();
    virtual const bool& getIsAnyBgAlreadyShowen() const { return isAnyBgAlreadyShowen_; }

private:
    WindowManager() = default;

    // Whether all delegates agree.
    using Question = bool (WindowManagerProtocol::*)(Window*);
    bool askDelegates(Question question, Window* window);

    static WindowManager* _instance;

    WindowStack stack_;
    int stateDepth_ = 0;
    int zOrderCounter_ = 10;
    bool removingAfter_ = false;
    bool sendCloseOnRemove_ = true;
    bool isAnyBgAlreadyShowen_ = false;
    std::vector<WindowManagerProtocol*> delegates_;
};
