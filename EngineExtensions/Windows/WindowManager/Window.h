#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/Windows/WindowManager/WindowProxyNode.h"
#include "engine/base/ObjectSet.h"

#include <vector>

class NQSingletonProtocol;

// The scale of windows on this screen: its size in parts of what the device class is designed for.
float calcWindowScale();

// Base of every screen that opens above the farm. Make it with new and give it to the WindowManager: closing
// gives back the reference that new gave. One that is not shown after all must be discarded, not released:
// its proxy node holds it too. Its origin is the centre of the screen.
class Window : public ButtonsProtocol, public CallerProtocol {
public:
    // Hidden and disabled until it is opened.
    Window();
    ~Window() override;

    // Called by the stack: shows the window and enables it, or hides and disables it.
    virtual void open();
    virtual void close();

    // Closes it at once. The sender is whatever was tapped, or null. A second call does nothing.
    virtual void clcClose(Node* sender);
    // How the stack and the back key close it.
    virtual void safeRemove();
    // Ends a window that was never shown, or that the stack refused, without sound or animation. It is no
    // singleton's instance any more, and is destroyed at the end of the frame: its own code may call this.
    void discard();

    // Switch all that can be tapped in the window. It counts as enabled while its controller is active.
    void disableButtons() override;
    void enableButtons() override;
    // Save and restore that. Without a saved state the window becomes enabled.
    void pushState();
    void popState();

    // These follow the window, and live as long as it unless they are taken out.
    void addButtonStateObserver(ButtonsProtocol* layer);
    void removeButtonStateObserver(ButtonsProtocol* layer);
    void addButtonStateObserver(ButtonsController* controller);
    void removeButtonStateObserver(ButtonsController* controller);
    virtual const engine::ObjectSet<ButtonsProtocol>& getButtonsStateObservers() const;
    virtual const engine::ObjectSet<ButtonsController>& getButtonsControllerStateObservers() const;

    // The shade behind the window; null until the function, called with the window, has made it.
    using BackgroundMaker = Node* (*)(Window*);
    void setBackgroundWithFunc(BackgroundMaker make);
    Node* getBackgroundNode() const { return backgroundNode.get(); }
    virtual void showBackground();
    virtual void hideBackground();

    // The node that stands for the window in the scene.
    virtual Node* getWindowNode();
    // Computed once. Whatever is placed in the window is in points times this.
    static float getWindowScale();
    static inline float windowScale = -1;

    // Closing the window resets the singleton.
    void setSingltonProtocol(NQSingletonProtocol* singleton) { singltonProtocol = singleton; }

    // Scroll views also become observers of the button state.
    using ButtonsProtocol::addChild;
    void addChild(Node* child, int zOrder, int tag) override;
    // Reaches the children.
    void setOpacity(std::uint8_t opacity) override;
    bool onBackKey() override;

    // The n-th node below the window, for diagnosis; null when there are fewer. Texts and windows in the
    // window count as one.
    Node* elementByNumber(int number) const;

    // Holds the window's own buttons.
    const engine::Ref<ButtonsController> buttonsController;
    // 1 keeps the window above all ordinary ones.
    int topMode = 0;
    // To be set when a closing animation starts: the stack then looks past this window.
    bool closeStarted = false;

protected:
    const engine::Ref<WindowProxyNode> proxyNode;
    engine::Ref<Node> backgroundNode;
    NQSingletonProtocol* singltonProtocol = nullptr;
    bool closed = false;
    // While safeRemove runs for the back key.
    bool closingByBackKey = false;

private:
    void setButtonsActive(bool active);

    std::vector<bool> buttonsStateStack_;
    engine::ObjectSet<ButtonsProtocol> buttonsStateObservers_;
    engine::ObjectSet<ButtonsController> buttonsControllerStateObservers_;
};
