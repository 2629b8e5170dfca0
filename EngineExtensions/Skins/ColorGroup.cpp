/*
 * Passes a new colour or opacity to the nodes below; setting the stored value again does nothing,
 * even for nodes added since.
 */
#include "EngineExtensions/Skins/ColorGroup.h"

#include "EngineExtensions/ColoredChildren.h"

void ColorGroup::setColor(engine::Color color) {
    if (color == color_) return;
    color_ = color;
    setColorBelow(this, color);
}

void ColorGroup::setOpacity(std::uint8_t opacity) {
    if (opacity == opacity_) return;
    opacity_ = opacity;
    setOpacityBelow(this, opacity);
}
