#include "engine/input/TextFieldBase.h"

#include "engine/text/Utf8.h"

namespace engine {

TextFieldDelegate::~TextFieldDelegate() {
    for (TextFieldBase* const field : fields_) field->delegate_ = nullptr;
}

TextFieldBase::~TextFieldBase() {
    if (delegate_) delegate_->fields_.erase(this);
}

bool TextFieldBase::initWithPlaceHolder(const std::string& placeholder, const std::string&, float) {
    placeholder_ = placeholder;
    return ColorNode::init();
}

void TextFieldBase::setDelegate(TextFieldDelegate* delegate) {
    if (delegate_) delegate_->fields_.erase(this);
    delegate_ = delegate;
    if (delegate_) delegate_->fields_.insert(this);
}

bool TextFieldBase::canAttachKeyboard() { return !delegate_ || !delegate_->onTextFieldAttachWithIME(this); }

bool TextFieldBase::canDetachKeyboard() { return !delegate_ || !delegate_->onTextFieldDetachWithIME(this); }

void TextFieldBase::insertText(const char* text, int length) {
    if (delegate_ && delegate_->onTextFieldInsertText(this, text, length)) return;
    text_.append(text, static_cast<std::size_t>(length));
    notifyChanged();
}

void TextFieldBase::deleteBackward() {
    if (text_.empty()) return;
    const std::size_t last = utf8::lastPosition(text_);
    const std::string erased = text_.substr(last);
    if (delegate_ &&
        delegate_->onTextFieldDeleteBackward(this, erased.c_str(), static_cast<int>(erased.size())))
        return;
    text_.resize(last);
    notifyChanged();
}

void TextFieldBase::notifyChanged() {
    // The delegate may set the text while it reads this one.
    const std::string text = getString();
    if (delegate_) delegate_->onTextFieldTextChanged(this, text.c_str(), static_cast<int>(text.size()));
}

void TextFieldBase::draw() {
    if (delegate_) delegate_->onDraw(this);
}

}
