#pragma once

#include "engine/node/Colored.h"
#include "engine/node/Node.h"

namespace engine {

// A node with colour and opacity; it paints nothing itself.
class ColorNode : public Node, public Colored {
public:
    static ColorNode* create();

    Color getColor() const override { return color_; }
    void setColor(Color color) override;
    Color getDisplayedColor() const override { return displayedColor_; }
    std::uint8_t getOpacity() const override { return opacity_; }
    // Never goes above the opacity limit.
    void setOpacity(std::uint8_t opacity) override;
    std::uint8_t getDisplayedOpacity() const override { return displayedOpacity_; }

    std::uint8_t getOpacityLimit() const { return opacityLimit_; }
    virtual void setOpacityLimit(std::uint8_t limit) { opacityLimit_ = limit; }

    bool isOpacityModifyRGB() const override { return opacityModifiesColor_; }
    void setOpacityModifyRGB(bool on) override;
    bool isCascadeColorEnabled() const override { return cascadeColor_; }
    void setCascadeColorEnabled(bool on) override;
    bool isCascadeOpacityEnabled() const override { return cascadeOpacity_; }
    void setCascadeOpacityEnabled(bool on) override;
    void updateDisplayedColor(Color parentColor) override;
    void updateDisplayedOpacity(std::uint8_t parentOpacity) override;

protected:
    // Sets the real and the displayed value as they are, without limit or parent.
    void storeOpacity(std::uint8_t opacity);
    // Called after the displayed colour or opacity changed.
    virtual void displayedColorChanged() {}

private:
    void showColor(Color color);
    void showOpacity(std::uint8_t opacity);
    void handDownColor(Color color);
    void handDownOpacity(std::uint8_t opacity);

    Color color_;
    Color displayedColor_;
    std::uint8_t opacity_ = 255;
    std::uint8_t displayedOpacity_ = 255;
    std::uint8_t opacityLimit_ = 255;
    bool opacityModifiesColor_ = false;
    bool cascadeColor_ = false;
    bool cascadeOpacity_ = false;
};

}
