#include "engine/node/ColorNode.h"

#include <algorithm>

namespace engine {

static std::uint8_t multiplied(int a, int b) { return static_cast<std::uint8_t>(a * b / 255); }

static Color multiplied(Color a, Color b) {
    return {multiplied(a.r, b.r), multiplied(a.g, b.g), multiplied(a.b, b.b)};
}

ColorNode* ColorNode::create() { return autoreleased(new ColorNode); }

void ColorNode::setColor(Color color) {
    color_ = color;
    const auto* const parent = dynamic_cast<const Colored*>(getParent());
    showColor(parent && parent->isCascadeColorEnabled() ? multiplied(color, parent->getDisplayedColor())
                                                        : color);
}

void ColorNode::setOpacity(std::uint8_t opacity) {
    opacity_ = std::min(opacity, opacityLimit_);
    const auto* const parent = dynamic_cast<const Colored*>(getParent());
    showOpacity(parent && parent->isCascadeOpacityEnabled()
                    ? multiplied(opacity_, parent->getDisplayedOpacity())
                    : opacity_);
}

void ColorNode::updateDisplayedColor(Color parentColor) { showColor(multiplied(color_, parentColor)); }

void ColorNode::updateDisplayedOpacity(std::uint8_t parentOpacity) {
    showOpacity(multiplied(opacity_, parentOpacity));
}

void ColorNode::storeOpacity(std::uint8_t opacity) {
    opacity_ = opacity;
    showOpacity(opacity);
}

void ColorNode::showColor(Color color) {
    if (color != displayedColor_) {
        displayedColor_ = color;
        displayedColorChanged();
    }
    if (cascadeColor_) handDownColor(color);
}

void ColorNode::showOpacity(std::uint8_t opacity) {
    if (opacity != displayedOpacity_) {
        displayedOpacity_ = opacity;
        displayedColorChanged();
    }
    if (cascadeOpacity_) handDownOpacity(opacity);
}

void ColorNode::handDownColor(Color color) {
    for (int i = 0; i < getChildren().count(); ++i)
        if (auto* const child = dynamic_cast<Colored*>(getChildren().at(i)))
            child->updateDisplayedColor(color);
}

void ColorNode::handDownOpacity(std::uint8_t opacity) {
    for (int i = 0; i < getChildren().count(); ++i)
        if (auto* const child = dynamic_cast<Colored*>(getChildren().at(i)))
            child->updateDisplayedOpacity(opacity);
}

void ColorNode::setOpacityModifyRGB(bool on) {
    if (on == opacityModifiesColor_) return;
    opacityModifiesColor_ = on;
    displayedColorChanged();
}

void ColorNode::setCascadeColorEnabled(bool on) {
    if (on == cascadeColor_) return;
    cascadeColor_ = on;
    handDownColor(on ? displayedColor_ : Color());
}

void ColorNode::setCascadeOpacityEnabled(bool on) {
    if (on == cascadeOpacity_) return;
    cascadeOpacity_ = on;
    handDownOpacity(on ? displayedOpacity_ : 255);
}

}
