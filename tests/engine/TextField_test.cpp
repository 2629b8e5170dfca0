/*
 * Types through `input_method` and checks which field gets the text and what its delegate can
 * prevent. Typed text goes to the one field that is attached; the delegate is asked before
 * attaching and inserting, and is told the new text after a change.
 */
#include "engine/input/TextFieldBase.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Guard : TextFieldDelegate {
    // Here and for inserting, true prevents the step: the field stays unattached, or the text is
    // dropped.
    bool onTextFieldAttachWithIME(TextFieldBase*) override { return refuses; }
    bool onTextFieldInsertText(TextFieldBase*, const char* text, int) override { return *text == '!'; }
    void onTextFieldTextChanged(TextFieldBase* field, const char* text, int length) override {
        changes.emplace_back(text, static_cast<std::size_t>(length));
        // Setting the text here must not report another change, or `changes` would hold more than
        // the two entries expected.
        field->setString(text);
    }
    bool refuses = false;
    std::vector<std::string> changes;
};

}

TEST(TextField, TakesWhatIsTypedWhileItHasTheKeyboard) {
    const auto field = makeRef<TextFieldBase>();
    const auto other = makeRef<TextFieldBase>();
    Guard guard;
    ASSERT_TRUE(field->initWithPlaceHolder("", "Arial", 1));
    field->setDelegate(&guard);
    input_method::typeText("lost");
    EXPECT_TRUE(field->attachKeyboard());
    input_method::typeText("aя");
    input_method::typeText("!");
    EXPECT_STREQ(field->getString(), "aя");
    // The last letter takes two bytes in UTF-8 and must go as one character.
    input_method::erase();
    EXPECT_STREQ(field->getString(), "a");
    EXPECT_THAT(guard.changes, ElementsAre("aя", "a"));

    EXPECT_TRUE(other->attachKeyboard());
    input_method::typeText("b");
    EXPECT_STREQ(field->getString(), "a");
    EXPECT_STREQ(other->getString(), "b");
    guard.refuses = true;
    EXPECT_FALSE(field->attachKeyboard());
    EXPECT_EQ(input_method::attached(), other.get());
}

TEST(TextField, FieldAndDelegateMayDieInAnyOrder) {
    auto field = makeRef<TextFieldBase>();
    {
        Guard guard;
        field->setDelegate(&guard);
        // `second` dies before the guard and `field` after it, so both orders occur.
        const auto second = makeRef<TextFieldBase>();
        second->setDelegate(&guard);
    }
    EXPECT_EQ(field->getDelegate(), nullptr);
    field->attachKeyboard();
    // The field still has the keyboard when it dies.
    field = nullptr;
    EXPECT_EQ(input_method::attached(), nullptr);
}
