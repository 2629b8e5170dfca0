#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"

// A button that costs money. It takes taps only once the player can have seen its price: a quick finger that
// was meant for what stood there before buys nothing.
class PriceButton : public ScaleButton {
public:
    // Without a handler: its owner takes the touches.
    static PriceButton* create(engine::Sprite* picture, engine::Object* target);

    bool getIsEnabled() const override { return isPriceSeen_ && ScaleButton::getIsEnabled(); }
    // Also while it takes no taps. The point is in the scene.
    bool covers(engine::Point point) const;

    void onEnterScene() override;

private:
    bool isPriceSeen_ = false;
};
