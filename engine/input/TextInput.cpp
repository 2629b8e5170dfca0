#include "engine/input/TextInput.h"

#include "engine/base/Ref.h"

namespace engine {

static TextInputReceiver* current = nullptr;

TextInputReceiver::~TextInputReceiver() {
    if (current == this) current = nullptr;
}

bool TextInputReceiver::attachKeyboard() {
    if (current == this) return true;
    if (!canAttachKeyboard() || (current && !current->detachKeyboard())) return false;
    current = this;
    keyboardAttached();
    return true;
}

bool TextInputReceiver::detachKeyboard() {
    if (current != this) return true;
    if (!canDetachKeyboard()) return false;
    current = nullptr;
    keyboardDetached();
    return true;
}

namespace input_method {

TextInputReceiver* attached() { return current; }

void typeText(const std::string& text) {
    const Ref<Object> hold(dynamic_cast<Object*>(current));
    if (current) current->insertText(text.c_str(), static_cast<int>(text.size()));
}

void erase() {
    const Ref<Object> hold(dynamic_cast<Object*>(current));
    if (current) current->deleteBackward();
}

}

}
