/*
 * Types into a text field through the simulated keyboard and checks the stored text, the label
 * that shows it, the pixels on the screen and the calls to the delegate. Text reaches the field
 * only while it has the keyboard, which it gets by a tap, by a click or by a direct call. The
 * stored text and the shown text are compared apart, because the placeholder and the masking dots
 * appear in the label alone.
 */
#include "EngineExtensions/TextField/TextFieldBMFont.h"

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "engine/input/TextInput.h"
#include "tests/support/Finger.h"
#include "tests/support/GlScreen.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;
using input_method::typeText;
using testing::ElementsAre;

namespace {

struct Listener : TextFieldDelegate {
    // The text is taken from the pointer and the length together, so it need not end in a zero.
    // Returning true does not keep the letter out of the field.
    bool onTextFieldInsertText(TextFieldBase*, const char* text, int length) override {
        calls.push_back("insert " + std::string(text, static_cast<std::size_t>(length)));
        return true;
    }
    void onTextFieldTextChanged(TextFieldBase*, const char* text, int length) override {
        calls.push_back("text " + std::string(text, static_cast<std::size_t>(length)));
    }
    std::vector<std::string> calls;
};

class TextFieldTest : public testing::Test {
protected:
    TextFieldTest() {
        writeFont("pixels.fnt");
        field = TextFieldBMFont::textFieldWithPlaceHolder("Enter Name", "pixels.fnt");
        field->setPosition({100, 100});
        // The frame is relative to the field's position, so on the screen it spans x from 50 to
        // 150 and y from 90 to 110.
        field->setTouchFrame({-50, -10, 100, 20});
        field->registerTouch();
        field->setDelegate(&listener);
        scene->addChild(field.get());
    }
    ~TextFieldTest() override { field = nullptr; }

    void type(const std::string& text) {
        field->attachKeyboard();
        typeText(text);
    }
    // Of the row of text, from the field's left edge on.
    std::string pixels(int count, int left = 50) {
        screen.draw(scene.get());
        std::string letters;
        for (int x = left; x < left + count; ++x) {
            // White has green in it and the red text colour has none, which tells the two apart;
            // no red at all counts as background.
            const ColorAlpha pixel = screen.pixel(x, 100);
            letters += pixel.r == 0 ? '.' : pixel.g == 0 ? 'R' : 'W';
        }
        return letters;
    }
    // Relies on the label being the field's first child; the cast is not checked.
    const char* shownText() { return static_cast<HtmlLabel*>(field->getChildren().at(0))->getString(); }

    TestFolders folders;
    GlScreen screen;
    RunningScene scene;
    Listener listener;
    Ref<TextFieldBMFont> field;
};

}

TEST_F(TextFieldTest, ShowsThePlaceholderUntilSomethingIsTyped) {
    field->setColor({255, 0, 0});
    EXPECT_STREQ(field->getString(), "");
    EXPECT_STREQ(shownText(), "Enter Name");
    EXPECT_EQ(field->getColor(), (Color{100, 100, 100}));

    // Nobody has the keyboard yet, so this text goes nowhere and the delegate hears nothing of it.
    typeText("lost");
    Finger::tap({140, 100});
    typeText("a");
    typeText("b");
    EXPECT_STREQ(field->getString(), "ab");
    EXPECT_STREQ(shownText(), "ab");
    EXPECT_EQ(field->getColor(), (Color{255, 0, 0}));
    field->setLabelJusterung(EditBoxLabelInFrame);
    // The cursor stands a little behind the text.
    EXPECT_EQ(pixels(5), "RR..W");
    input_method::erase();
    input_method::erase();
    // One more than there are letters: the field is empty by now, and the list of calls below has
    // no entry for this one.
    input_method::erase();
    EXPECT_STREQ(field->getString(), "");
    EXPECT_STREQ(shownText(), "Enter Name");
    EXPECT_EQ(field->getColor(), (Color{100, 100, 100}));
    EXPECT_THAT(listener.calls, ElementsAre("insert a", "text a", "insert b", "text ab", "text a", "text "));
}

TEST_F(TextFieldTest, TakesNoMoreThanItsLengthInBytes) {
    field->setMaxLength(4);
    // The letters take 1, 2 and 1 bytes, which fills the limit of 4, so "c" is refused. Erasing
    // removes whole characters: after "b" and "я" one byte is in use, and "€" with its three fits
    // exactly.
    for (const char* const letter : {"a", "я", "b", "c"}) type(letter);
    EXPECT_STREQ(field->getString(), "aяb");
    input_method::erase();
    input_method::erase();
    type("€");
    type("d");
    EXPECT_STREQ(field->getString(), "a€");
    input_method::erase();
    EXPECT_STREQ(field->getString(), "a");
}

TEST_F(TextFieldTest, EnterClosesTheKeyboard) {
    type("a");
    typeText("\n");
    EXPECT_EQ(input_method::attached(), nullptr);
    EXPECT_STREQ(field->getString(), "a");
    field->click();
    EXPECT_EQ(input_method::attached(), field.get());
    field->removeFromParent();
    field = nullptr;
    // References still waiting in the pool would keep the field alive. Once it is gone, the input
    // must not go on pointing to it.
    drainAutoreleasePool();
    EXPECT_EQ(input_method::attached(), nullptr);
}

TEST_F(TextFieldTest, MaskedTextShowsDotsAndIsKept) {
    field->setIsMasked(true);
    EXPECT_STREQ(shownText(), "Enter Name");
    type("<br>я—");
    // One dot stands for each character and not for each byte: six characters here, in nine bytes.
    EXPECT_STREQ(shownText(), "••••••");
    EXPECT_STREQ(field->getString(), "<br>я—");
    input_method::erase();
    EXPECT_STREQ(field->getString(), "<br>я");
    field->setIsMasked(false);
    // The label gets the text as plainText makes it, whereas getString returns it as typed.
    EXPECT_EQ(shownText(), plainText("<br>я"));
}

TEST_F(TextFieldTest, ShowsTheEndOfALongTextWithinItsFrame) {
    field->setVisibleFrame({-50, -10, 100, 20});
    for (const EditBoxLabelJusterung justerung : {EditBoxLabelInFrame, EditBoxLabelAtOrigin}) {
        field->setLabelJusterung(justerung);
        type(std::string(199, 'a') + " a");
        // Columns 48 and 49 lie left of the visible frame and stay blank, although the text of 201
        // letters is far wider than the frame's 100.
        EXPECT_EQ(pixels(4, 48), "..WW");
        // The last "a" is at 144 and the cursor at 147, still left of the frame's edge at 150.
        EXPECT_EQ(pixels(8, 142), "W.W..W..");
        field->setString("", false);
    }
}

TEST_F(TextFieldTest, TheCursorBlinksWhileTheFieldHasTheKeyboard) {
    field->setLabelJusterung(EditBoxLabelInFrame);
    field->setString("a", false);
    EXPECT_EQ(pixels(5), "W....");
    // The space takes a column of its own, so the cursor moves to the fifth: letter, space, two
    // blank columns, cursor.
    type(" ");
    const auto isSeen = [&] { return pixels(5) == "W...W"; };
    EXPECT_TRUE(isSeen());
    scene.frames(60);
    EXPECT_FALSE(isSeen());
    scene.frames(15);
    EXPECT_TRUE(isSeen());
    typeText("\n");
    EXPECT_FALSE(isSeen());
}

TEST_F(TextFieldTest, TheSceneMovesUpWhileTheKeyboardWouldCoverTheField) {
    const auto keyboardOf = [](float height) { return KeyboardNotification{{}, {0, 0, 960, height}, 0}; };
    field->setIsAutoShift(true);
    field->showKeyboard();
    // The field's lower edge is at 100 - 10 = 90, so a keyboard of 60 leaves it free and the scene
    // stays.
    field->keyboardWillShow(keyboardOf(60));
    scene.frames(30);
    EXPECT_EQ(scene->getPosition().y, 0);
    // The scene must rise by 200 + 20 - 90 = 130. The frames run afterwards give the movement time
    // to end.
    field->keyboardWillShow(keyboardOf(200));
    scene.frames(30);
    // 20 units are left between the two.
    EXPECT_EQ(scene->getPosition().y, 130);
    field->keyboardWillHide(keyboardOf(0));
    scene.frames(30);
    EXPECT_EQ(scene->getPosition().y, 0);
}
