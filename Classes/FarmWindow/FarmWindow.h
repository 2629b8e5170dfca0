#pragma once

#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "EngineExtensions/Windows/WindowManager/WindowManagerProtocol.h"
#include "NQ/Accessors.h"

#include <string>

// Base of the game's windows: it pops up over a shade, shrinks away, and sounds.
class FarmWindow : public Window, public WindowManagerProtocol {
public:
    FarmWindow();

    void open() override;
    // Closes it with animation and sound.
    void clcClose(Node* sender) override;
    // Closes it at once, or as clcClose does for the back key.
    void safeRemove() override;

    // Taps outside this area, in design units around the centre of the screen, are told to
    // clickOutsideWindow. There is none at first.
    void setWindowRect(const engine::Rect& rect);
    virtual void clickOutsideWindow() {}

    // The names of the sounds.
    virtual std::string openingWindowSound() { return "OpeningWindow"; }
    virtual std::string closingWindowSound() { return "ClosingWindow"; }

    virtual void addWindowBackground();
    virtual void startAddingAnimation();
    virtual void startRemovingAnimation();
    // The opening animation is over.
    virtual void windowOpened();
    bool addingNewWindow(Window* window) override;
    bool removingWindow(Window*) override { return true; }

    ACCESSORS(bool, IsOpening, isOpening_)
    ACCESSORS(bool, IsOpened, isOpened_)
    ACCESSORS(bool, IsClosing, isClosing_)
    ACCESSORS(bool, IsClosed, isClosed_)

    // One that nobody has asked for takes neither taps nor keys before it has opened: they are meant for
    // something else.
    bool comesByItself = false;
    bool takesTaps() const { return isOpened_ || !comesByItself; }

    bool showsButtonsAt(engine::Point) const override { return takesTaps(); }
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    bool onBackKey() override;

protected:
    // What is left to do after the closing animation.
    void baseClcClose();

private:
    bool isTappedOutside(const engine::TouchSet& touches) const;

    // In points.
    engine::Rect windowRect_;
    bool pressedOutside_ = false;
    bool isOpening_ = false;
    bool isOpened_ = false;
    bool isClosing_ = false;
    bool isClosed_ = false;
};
