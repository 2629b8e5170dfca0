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

    // Whoever owns controllers switches them here.
    virtual void disableButtons() {}
    virtual void enableButtons() {}
};
