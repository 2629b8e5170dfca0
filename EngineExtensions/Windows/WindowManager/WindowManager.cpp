/*
 * Keeps the open windows in a stack and decides which of them can be used and whose shade shows.
 * addWindow asks the delegates, puts the window's node into the scene, switches off those below
 * and opens the window; removeWindow takes it off the stack, sends it close and wakes those it
 * uncovers. A completed change ends in checkForTopShadow. Switching a window can open or close
 * others, so the loops that do it run over copies that hold references.
 */
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/Windows/WindowManager/SharesScreen.h"
#include "EngineExtensions/Windows/WindowManager/WindowName.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Ref;

// Top windows stand so far above the others.
static constexpr int kTopElevation = 5000;

WindowManager* WindowManager::_instance = nullptr;

WindowManager* WindowManager::instance() {
    // Lives as long as the process.
    if (!_instance) _instance = new WindowManager;
    return _instance;
}

static bool isTop(const Window* window) { return window->topMode == 1; }

// The windows of this moment, from bottom to top: switching one may open or close others.
static std::vector<Ref<Window>> windowsOf(const WindowStack& stack) {
    return {stack.getObjects()->begin(), stack.getObjects()->end()};
}

static bool sharesScreen(const Window* window) { return dynamic_cast<const SharesScreen*>(window); }

// The top window, and below it those that it leaves in use. One that is closing has made way.
static std::vector<Ref<Window>> windowsInUse(const WindowStack& stack) {
    std::vector<Ref<Window>> inUse;
    // Goes down for as long as the last one collected shares the screen. With A, B and a sharing N
    // on top this gives N and B; A stays out, as B does not share.
    for (int i = stack.count() - 1; i >= 0 && (inUse.empty() || sharesScreen(inUse.back().get())); --i) {
        Window* const window = stack.objectAtIndex(i);
        if (!window->closeStarted) inUse.emplace_back(window);
    }
    return inUse;
}

// --- Opening ---

bool WindowManager::addWindow(Window* window, bool disableBelow) {
    if (!window) {
        reportError("Can't add NULL window");
        return false;
    }
    if (containsWindow(window)) return true;
    const Ref<Window> hold(window);
    // A delegate may close windows while it is asked, and checkForTopShadow then rewrites the
    // flag. The value from before is put back after the questions.
    const bool isShaded = isAnyBgAlreadyShowen_;
    if (!askDelegates(&WindowManagerProtocol::addingNewWindow, window)) return false;
    // One that was closing has made way: the next shade takes over from its own.
    isAnyBgAlreadyShowen_ = isShaded;

    ++zOrderCounter_;
    // Also from an earlier place. What it runs goes on, like an opening animation that a delegate began.
    addChild(window->getWindowNode(), isTop(window) ? zOrderCounter_ + kTopElevation : zOrderCounter_);

    const std::vector<Ref<Window>> others = windowsOf(stack_);
    const auto isTopWindow = [](const Ref<Window>& other) { return isTop(other.get()); };
    if (!isTop(window) && std::any_of(others.begin(), others.end(), isTopWindow)) {
        const auto below = std::find_if_not(others.rbegin(), others.rend(), isTopWindow);
        if (below == others.rend()) {
            reportError("Window manager error- can't add non TOP window because only TOP windows wass added "
                        "before");
            return false;
        }
        // Directly above the highest ordinary window: with A, B and the top window T, below points
        // to B, the distance is 2, and the order becomes A, B, new one, T.
        stack_.insertObject(window, static_cast<int>(others.rend() - below));
        window->open();
        // open has enabled the window, but a top window stands above it.
        window->disableButtons();
    } else {
        // Worked out before the new window joins the stack, or that one would count as the window
        // in use.
        if (disableBelow && !sharesScreen(window))
            for (const Ref<Window>& below : windowsInUse(stack_)) below->disableButtons();
        stack_.addObject(window);
        window->open();
        window->enableButtons();
    }
    checkForTopShadow();
    return true;
}

// --- Closing ---

void WindowManager::removeWindow(Window* window) {
    if (!window) return reportError("window == NULL. Window can't be NULL!");
    const Ref<Window> hold(window);
    if (containsWindow(window)) {
        // Off the stack before anybody is told, so that delegates and close see the stack without
        // it. Windows that safeRemoveAllWindowsAfter has taken off already skip this block, so
        // their closing wakes nobody below.
        stack_.removeObjectAtIntex(stack_.indexOfObject(window), true);
        if (sendCloseOnRemove_) sendCloseToWindow(window);
        bool isAnyActive = lastActiveWindow() != nullptr;
        for (const Ref<Window>& other : windowsInUse(stack_)) {
            if (other->buttonsController->getIsActive()) continue;
            // Only the first is opened, and only if no window is active; the others are just
            // enabled. When T closes above A and a sharing N, both inactive, N is opened and A
            // enabled.
            std::exchange(isAnyActive, true) ? other->enableButtons() : other->open();
            keepPricesUnread(other.get(), 0);
        }
    }
    checkForTopShadow();
}

void WindowManager::sendCloseToWindow(Window* window) {
    if (window && askDelegates(&WindowManagerProtocol::removingWindow, window)) window->close();
}

void WindowManager::safeRemoveAllWindowsAfter(Window* window) {
    // Closing a window may lead back here; the outer loop then goes on alone.
    if (std::exchange(removingAfter_, true)) return;
    const Ref<Window> hold(window);
    // The bottom window stays in any case: with null, or a window that is not in the stack,
    // everything above it goes.
    while (stack_.count() > 1 && stack_.getObject() != window) {
        // Taken off first, so the stack gets shorter even if safeRemove only starts an animation.
        const Ref<Window> top = stack_.takeObject();
        if (auto* const delegate = dynamic_cast<WindowManagerProtocol*>(top.get())) removeDelegate(delegate);
        if (sendCloseOnRemove_) sendCloseToWindow(top.get());
        top->safeRemove();
    }
    if (window) window->enableButtons();
    removingAfter_ = false;
}

void WindowManager::achtungDeleteAllWindowsAfterFirst() {
    if (stack_.count() == 0) return reportError("Window manager is destroyed. FATAL ERROR.");
    // While this is off, windows go without removingWindow being asked or close being sent.
    sendCloseOnRemove_ = false;
    safeRemoveAllWindowsAfter(stack_.objectAtIndex(0));
    sendCloseOnRemove_ = true;
}

// --- State ---

void WindowManager::pushState() {
    ++stateDepth_;
    for (const Ref<Window>& window : windowsOf(stack_)) window->pushState();
}

void WindowManager::popState() {
    --stateDepth_;
    for (const Ref<Window>& window : windowsOf(stack_)) window->popState();
}

void WindowManager::checkForTopShadow() {
    isAnyBgAlreadyShowen_ = false;
    // From the top down, so the highest window with a shade shows it and the rest hide theirs.
    for (int i = stack_.count() - 1; i >= 0; --i) {
        Window* const window = stack_.objectAtIndex(i);
        if (isAnyBgAlreadyShowen_ || !window->getBackgroundNode()) {
            window->hideBackground();
        } else {
            window->showBackground();
            isAnyBgAlreadyShowen_ = true;
        }
    }
}

Window* WindowManager::lastActiveWindow() const {
    for (int i = stack_.count() - 1; i >= 0; --i) {
        Window* const window = stack_.objectAtIndex(i);
        if (window->buttonsController->getIsActive()) return window;
    }
    return nullptr;
}

Window* WindowManager::lastStackWindow() const { return stack_.getObjects()->last(); }

bool WindowManager::haveWindow(const std::string& className) const {
    const auto& windows = *stack_.getObjects();
    return std::any_of(windows.begin(), windows.end(),
                       [&](const Ref<Window>& window) { return classNameOf(*window) == className; });
}

std::string WindowManager::getWindowManagerState() const {
    std::string state;
    for (const Ref<Window>& window : *stack_.getObjects()) {
        state += classNameOf(*window);
        state += window->buttonsController->getIsActive() ? "; isEnabled: 1\n" : "; isEnabled: 0\n";
    }
    return state;
}

// --- Delegates ---

static bool contains(const std::vector<WindowManagerProtocol*>& delegates, WindowManagerProtocol* delegate) {
    return std::ranges::find(delegates, delegate) != delegates.end();
}

void WindowManager::addDelegate(WindowManagerProtocol* delegate) {
    if (delegate && !contains(delegates_, delegate)) delegates_.push_back(delegate);
}

bool WindowManager::askDelegates(Question question, Window* window) {
    bool agreed = true;
    // Goes on after a refusal, so that the later ones hear of the window too. One that joins
    // meanwhile is not asked, as it is missing from the copy.
    const std::vector<WindowManagerProtocol*> asked = delegates_;
    for (WindowManagerProtocol* const delegate : asked) {
        // An earlier one may have removed or destroyed it.
        if (contains(delegates_, delegate) && !(delegate->*question)(window)) agreed = false;
    }
    return agreed;
}

// The list holds plain pointers, so a destroyed delegate has to leave it.
WindowManagerProtocol::~WindowManagerProtocol() { WindowManager::instance()->removeDelegate(this); }
