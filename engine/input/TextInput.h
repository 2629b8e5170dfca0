#pragma once

#include "engine/geometry/Geometry.h"

#include <string>

namespace engine {

// The place where the keyboard covers the screen, and how long it moves.
struct KeyboardNotification {
    Rect begin;
    Rect end;
    float duration = 0;
};

// Takes characters from the keyboard while it is attached to the input method.
class TextInputReceiver {
public:
    virtual ~TextInputReceiver();

    // False when the receiver refuses.
    virtual bool attachKeyboard();
    virtual bool detachKeyboard();
    virtual bool canAttachKeyboard() { return true; }
    virtual bool canDetachKeyboard() { return true; }
    virtual void keyboardAttached() {}
    virtual void keyboardDetached() {}

    // Enter arrives as "\n", and the key for the next field as "\t".
    virtual void insertText(const char* text, int length) = 0;
    virtual void deleteBackward() = 0;

    virtual void keyboardWillShow(const KeyboardNotification&) {}
    virtual void keyboardDidShow(const KeyboardNotification&) {}
    virtual void keyboardWillHide(const KeyboardNotification&) {}
    virtual void keyboardDidHide(const KeyboardNotification&) {}
};

// The platform's side of text input.
namespace input_method {

// The receiver that is attached at present, or null.
TextInputReceiver* attached();
void typeText(const std::string& text);
void erase();

}

}
