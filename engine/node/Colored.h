#pragma once

#include "engine/geometry/Color.h"

#include <cstdint>

namespace engine {

// Whatever has a colour and an opacity. The colour multiplies the picture: white changes nothing.
class Colored {
public:
    virtual ~Colored() = default;

    virtual Color getColor() const = 0;
    virtual void setColor(Color color) = 0;
    virtual Color getDisplayedColor() const = 0;
    virtual std::uint8_t getOpacity() const = 0;
    virtual void setOpacity(std::uint8_t opacity) = 0;
    virtual std::uint8_t getDisplayedOpacity() const = 0;

    // On for pictures whose colours are already multiplied by their alpha.
    virtual bool isOpacityModifyRGB() const = 0;
    virtual void setOpacityModifyRGB(bool on) = 0;

    // While on, children show the parent's value times their own from the next time that either is set.
    virtual bool isCascadeColorEnabled() const = 0;
    virtual void setCascadeColorEnabled(bool on) = 0;
    virtual bool isCascadeOpacityEnabled() const = 0;
    virtual void setCascadeOpacityEnabled(bool on) = 0;
    // Called by the parent with its own displayed value.
    virtual void updateDisplayedColor(Color parentColor) = 0;
    virtual void updateDisplayedOpacity(std::uint8_t parentOpacity) = 0;
};

}
