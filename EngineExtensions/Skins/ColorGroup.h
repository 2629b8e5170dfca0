#pragma once

#include "engine/node/ColorNode.h"

// Several pictures that have one colour and one opacity: a new value reaches everything below.
class ColorGroup : public engine::ColorNode {
public:
    engine::Color getColor() const override { return color_; }
    void setColor(engine::Color color) override;
    std::uint8_t getOpacity() const override { return opacity_; }
    void setOpacity(std::uint8_t opacity) override;

private:
    // Apart from the base's own, which a cascade would multiply in a second time.
    engine::Color color_;
    std::uint8_t opacity_ = 255;
};
