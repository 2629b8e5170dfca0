/*
 * Makes a button in one call, without a click sound and autoreleased, so a caller must add or
 * retain it to keep it.
 */
#include "Classes/Minigames/Fortune/AnimationButton.h"

AnimationButton* AnimationButton::create(engine::Object* target, NodeSelector selector, engine::Size size,
                                         int tag) {
    AnimationButton* const button = engine::autoreleased(new AnimationButton);
    button->setClickSound(nullptr);
    button->setTarget(target);
    button->size_ = size;
    button->setSelector(selector);
    button->setTag(tag);
    return button;
}
