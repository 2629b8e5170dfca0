/*
 * Draws a two-state switch as a button whose picture, knob and word are rebuilt at each change of
 * state. create() hands out an autoreleased object after init() has set it up; from then on
 * setState() is the only way to change it, and it does not call the handler.
 */
#include "Classes/NewSettings/SetSwitch.h"

#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/Localization/Phrase.h"

SetSwitch* SetSwitch::create(Batch* batch, bool showsText, engine::Object* target, NodeSelector handler) {
    auto* const toggle = engine::autoreleased(new SetSwitch);
    toggle->init(batch, showsText, target, handler);
    return toggle;
}

void SetSwitch::init(Batch* batch, bool showsText, engine::Object* target, NodeSelector handler) {
    showsText_ = showsText;
    batch_ = batch;
    initWithSprite(makePicture(batch, "toggle_on.png"));
    pressedScale = 1;
    setTarget(target);
    setSelector(handler);
    // state_ starts as false, so this call gets past the early return and adds the knob and word.
    // It needs batch_ and showsText_ already set.
    setState(true);
}

void SetSwitch::setState(bool state) {
    if (state == state_) return;
    state_ = state;
    const int width = static_cast<int>(pictureSize().width);
    const int middle = static_cast<int>(pictureSize().height) / 2;
    // The knob and the word go with the picture that they stand on.
    setButtonSprite(makePicture(batch_, state ? "toggle_on.png" : "toggle_base_off.png"));
    // On a picture 120 wide the knob sits at 100 for on and 20 for off, with the word opposite at
    // 40 or 80.
    addPicture(this, batch_, "toggle_button.png", at(state ? width - width / 6 : width / 6, middle));
    if (!showsText_) return;
    addLabel(this, phrase(state ? "newsett_on" : "newsett_off"), Font::Default,
             at(state ? width / 3 : width - width / 3, middle));
}
