/*
 * Shows five text fields in different states, one below the other. addField() puts a field on a
 * backing of its own and gives it the same frame for touch and for sight; the caller then sets the
 * state and, if wanted, brings in text, by keyboard or directly.
 */
#include "EngineExtensions/TextField/TextFieldBMFont.h"

#include "EngineExtensions/Skins/GroupSprite9x.h"
#include "NQ/NQDefine.h"
#include "engine/input/TextInput.h"
#include "tests/pictures/Picture.h"

#include <cmath>

static TextFieldBMFont* addField(Stage& stage, const char* placeholder, float y) {
    const float width = NQDefine::width() * 0.4f;
    // Rounded to whole units: 0.18 of a height of 320 is 57.6 and becomes 58.
    const engine::Point place{0, std::round(y * NQDefine::height())};
    TextFieldBMFont* const field = TextFieldBMFont::textFieldWithPlaceHolder(placeholder, "font_caption.fnt");
    const float height = field->getContentSize().height;
    GroupSprite9x* const back = GroupSprite9x::createWithGroupName("slot", {width * 1.1f, height * 1.5f});
    back->setPosition(place);
    stage.root().addChild(back);
    const engine::Rect frame{-width / 2, -height / 2, width, height};
    field->setTouchFrame(frame);
    field->setVisibleFrame(frame);
    field->setXLabelIdent(static_cast<int>(width / 20));
    field->setPosition(place);
    stage.root().addChild(field);
    return field;
}

// From above: empty, typed, a password, a text that is too long, and one in the middle.
static const Picture fields("textfield", [](Stage& stage) {
    const auto type = [](TextFieldBMFont* field, const char* text) {
        field->setLabelJusterung(EditBoxLabelInFrame);
        // typeText() is not told which field is meant, so the field must have the keyboard first.
        field->attachKeyboard();
        engine::input_method::typeText(text);
    };
    addField(stage, "Enter Name", 0.36f)->setLabelJusterung(EditBoxLabelInFrame);
    type(addField(stage, "Enter Name", 0.18f), "Jolly Piggy");
    TextFieldBMFont* const password = addField(stage, "Password", 0);
    password->setIsMasked(true);
    type(password, "geheim");
    type(addField(stage, "Enter Name", -0.18f), "Солнечная ферма у реки");
    // The only field that keeps the alignment it was created with; 5 is the length of the text.
    addField(stage, "Enter Name", -0.36f)->insertText("Jolly", 5);
});
