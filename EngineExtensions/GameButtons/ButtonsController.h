#pragma once

#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"

// Hands touches to its buttons, which are its children, and tells its target what became of them.
// A button clicks when the finger that pressed it lifts while still on it. Handlers may destroy the
// button, the controller and the target.
class ButtonsController : public engine::ColorLayer {
public:
    // Without touches of its own it lives on those that its owner forwards. The priority is shared by all
    // controllers: each takes the latest one when it enters the scene.
    static ButtonsController* create(ButtonsProtocol* target, bool selfHandleTouches, int priority);

    AButton* addButton(AButton* button);
    // The first one with that tag, or null.
    AButton* getButtonByTag(int tag) const;
    // Switches the buttons with that tag, or all for tag 0.
    void setButtonEnabled(int tag, bool enabled);

    // While inactive it presses and clicks nothing. A press outlasts that, if it ends before the finger
    // lifts.
    virtual bool getIsActive() const { return active_; }
    virtual void setIsActive(bool active) { active_ = active; }
    virtual bool getSelfHandleTouches() const { return selfHandleTouches_; }
    virtual void setSelfHandleTouches(bool on) { selfHandleTouches_ = on; }
    // Null once it is gone.
    virtual ButtonsProtocol* getTarget() const { return target_.get(); }

    // Holds until the controller leaves the scene.
    void reregisterTouchDispatcherWithPriority(int priority);

    // For owners that forward touches; points are in scene coordinates.
    // A finger came down or moved: presses or releases at most one button, and tells about it.
    void processButtonsTouch(engine::Point point);
    // The same without telling. Null when no button changed.
    AButton* castTouchedButton(engine::Point point);
    // The finger lifted: releases every pressed button. Gives the one that is clicked, or null.
    AButton* castPressedButton(engine::Point point);

    // Once something has reacted to the current touch, no button is clicked by it.
    static void setAlreadyReacted(bool reacted) { alreadyReacted = reacted; }
    static bool isAlreadyReacted() { return alreadyReacted; }
    // Whether the current touch holds a button down.
    static bool isAlreadyTouched() { return alreadyTouched; }

    void registerTouches() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }
    // Reaches every button.
    void setOpacity(std::uint8_t opacity) override;

private:
    ButtonsController(ButtonsProtocol* target, bool selfHandleTouches);

    static inline int registrationPriority = 0;
    static inline bool alreadyReacted = false;
    static inline bool alreadyTouched = false;

    engine::WeakRef<ButtonsProtocol> target_;
    bool active_ = true;
    bool selfHandleTouches_;
};
