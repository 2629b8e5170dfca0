#pragma once

#include "engine/node/ColorLayer.h"

class AButton;

// A layer that hears what happens to its buttons.
class ButtonsProtocol : public engine::ColorLayer {
public:
    ButtonsProtocol() { setTouchEnabled(true); }

    virtual void ButtonPushed(AButton*) {}
    virtual void ButtonReleased(AButton*) {}
    // Clicks of buttons that have a selector of their own are not told.
    virtual void ButtonClicked(AButton*) {}

    // Whether a finger at that point of the scene can reach the buttons: scroll views cut theirs off.
    virtual bool showsButtonsAt(engine::Point) const { return true; }

    // Whoever owns controllers switches them here.
    virtual void disableButtons() {}
    virtual void enableButtons() {}
};
