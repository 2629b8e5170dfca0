/*
 * Declares a button that takes its size from the caller instead of a picture.
 */
#pragma once

#include "EngineExtensions/GameButtons/AButton.h"

// A silent touch area that lies over what others draw.
class AnimationButton : public AButton {
public:
    static AnimationButton* create(engine::Object* target, NodeSelector selector, engine::Size size, int tag);

    // Only the flag changes; nothing is redrawn.
    void setIsEnabled(bool enabled) override { enabled_ = enabled; }
    bool getIsEnabled() const override { return enabled_; }
    // Fractions are cut off: 99.9 becomes 99.
    int getWidth() override { return static_cast<int>(size_.width); }
    int getHeight() override { return static_cast<int>(size_.height); }

private:
    engine::Size size_;
    bool enabled_ = true;
};
