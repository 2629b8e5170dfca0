/*
 * Makes a button that stays disabled for its first half second in the scene. Each entry clears the
 * flag and starts the wait again, while covers works from the start.
 */
#include "Classes/MainMap/MapObjects/Field/PriceButton.h"

#include "engine/action/Composition.h"
#include "engine/action/Instant.h"

using namespace engine;

static constexpr float kSecondsToSeePrice = 0.5f;

PriceButton* PriceButton::create(Sprite* picture, Object* target) {
    auto* const button = autoreleased(new PriceButton);
    button->initWithSprite(picture);
    button->setTarget(target);
    return button;
}

void PriceButton::onEnterScene() {
    ScaleButton::onEnterScene();
    isPriceSeen_ = false;
    runAction(Sequence::create(
        {Delay::create(kSecondsToSeePrice), Call::create([this](Node*) { isPriceSeen_ = true; })}));
}

// The bounding box is in the parent's coordinates, so a button without a parent covers nothing.
bool PriceButton::covers(Point point) const {
    return getParent() && getBoundingBox().contains(getParent()->toLocal(point));
}
