#pragma once

#include "EngineExtensions/TextField/TextFieldBMFont.h"

#include <string>

// A window's line to type into. A tap gives it the keyboard, for as long as this member lives.
class InputField {
public:
    InputField() = default;
    InputField(const InputField&) = delete;
    InputField& operator=(const InputField&) = delete;
    ~InputField();

    // Once. It lies on a strip of that length around the point.
    void create(engine::Node* parent, engine::TextFieldDelegate* delegate, const std::string& placeholder,
                float length, engine::Point middle);
    TextFieldBMFont* get() const { return field_.get(); }
    TextFieldBMFont* operator->() const { return get(); }

private:
    engine::Ref<TextFieldBMFont> field_;
};
