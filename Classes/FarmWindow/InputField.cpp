/*
 * Puts a strip and a text field into a parent and binds the field's touch registration to this
 * object: create registers it, the destructor takes it back.
 */
#include "Classes/FarmWindow/InputField.h"

#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"

InputField::~InputField() {
    if (field_) field_->unregisterTouch();
}

void InputField::create(engine::Node* parent, engine::TextFieldDelegate* delegate,
                        const std::string& placeholder, float length, engine::Point middle) {
    addTo(parent, GroupSprite3x::create("input_name", length), at(middle).anchor(0.5f, 0));
    field_ = addTo(parent, TextFieldBMFont::textFieldWithPlaceHolder(placeholder, Font::Caption), at(middle));
    const float height = field_->getContentSize().height;
    field_->setTouchFrame({-length / 2, -height / 2, length, height});
    const float border = byDevice(20);
    // The text keeps clear of the strip's ends: with length 400 and border 20 it shows from -180
    // to 180, while taps count from -200.
    field_->setVisibleFrame({border - length / 2, -height / 2, length - 2 * border, height});
    field_->setIsAutoShift(true);
    field_->registerTouch();
    field_->setDelegate(delegate);
}
