#pragma once

#include "EngineExtensions/GameButtons/NodeSelector.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "engine/node/ColorNode.h"

class ButtonsController;

enum ButtonReactionEvent : int {
    // The touch selector hears of every press and release.
    ReactOnTouch = 0,
    ReactOnClick = 1,
};

// Whatever can be tapped: a rectangle of getWidth() x getHeight() around its position. It answers to
// touches only as a child of a ButtonsController.
class AButton : public engine::ColorNode {
public:
    using ClickSound = void (*)(AButton*);
    enum TouchResult : int { Unchanged = 0, Pressed = 2, Released = 4 };

    AButton();

    // The object whose selectors are called. Not kept alive: null once it is gone.
    virtual engine::Object* getTarget() const { return target_.get(); }
    virtual void setTarget(engine::Object* target) { target_ = target; }
    // Called with the button when it is clicked.
    virtual NodeSelector getSelector() const { return selector_; }
    virtual void setSelector(NodeSelector selector) { selector_ = selector; }
    virtual NodeSelector getTouchSelector() const { return touchSelector_; }
    virtual void setTouchSelector(NodeSelector selector) { touchSelector_ = selector; }
    virtual ButtonReactionEvent getButtonReactionEvent() const { return reactionEvent_; }
    virtual void setButtonReactionEvent(ButtonReactionEvent event) { reactionEvent_ = event; }

    // Hooks for subclasses.
    virtual void setIsEnabled(bool) {}
    virtual bool getIsEnabled() const { return true; }
    // Overriders call the base form for the sound.
    virtual void pushButton();
    virtual void releaseButton() {}
    virtual int getWidth() { return 0; }
    virtual int getHeight() { return 0; }
    virtual void disableCurrentClick() {}

    // Played when a button is pressed; buttons take the default one when they are made.
    static void setDefaultClickSound(ClickSound sound) { defaultClickSound = sound; }
    // Null makes the button silent.
    void setClickSound(ClickSound sound) { clickSound_ = sound; }

    // Any object that is to live as long as the button.
    engine::Object* getSomeAutoreleaseData() const { return someAutoreleaseData_.get(); }
    void setSomeAutoreleaseData(engine::Object* data) { someAutoreleaseData_ = data; }
    // For what subclasses and owners want to remember.
    NQ::NQAmfCpp buttonData;

    // A finger is at that point of the scene.
    TouchResult processTouchMove(engine::Point point);
    // The finger lifted.
    TouchResult processRelease(engine::Point point);
    bool isPressed() const { return pressed_; }
    // Forgets the press; releaseButton is not called.
    void resetState() { pressed_ = false; }

    engine::Size getContentSize() const override;
    // Whether that point of the scene is on it, be it hidden, disabled or cut off there.
    bool covers(engine::Point point) const;
    // Reaches all nodes below that have a colour.
    engine::Color getColor() const override { return color_; }
    void setColor(engine::Color color) override;
    // Reaches the children.
    std::uint8_t getOpacity() const override { return opacity_; }
    void setOpacity(std::uint8_t opacity) override;

private:
    bool isHitBy(const ButtonsController& controller, engine::Point point);

    static inline ClickSound defaultClickSound = nullptr;

    engine::WeakRef<engine::Object> target_;
    NodeSelector selector_;
    NodeSelector touchSelector_;
    ButtonReactionEvent reactionEvent_ = ReactOnClick;
    ClickSound clickSound_ = defaultClickSound;
    engine::Ref<engine::Object> someAutoreleaseData_;
    engine::Color color_{0, 0, 0};
    std::uint8_t opacity_ = 255;
    bool pressed_ = false;
};
