#pragma once

#include "engine/input/TextInput.h"
#include "engine/node/ColorNode.h"

#include <set>
#include <string>

namespace engine {

class TextFieldBase;

// Follows the text fields that it was given to. It knows the fields that it serves.
class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate();

    // True refuses the keyboard.
    virtual bool onTextFieldAttachWithIME(TextFieldBase*) { return false; }
    virtual bool onTextFieldDetachWithIME(TextFieldBase*) { return false; }
    // True keeps the change out.
    virtual bool onTextFieldInsertText(TextFieldBase*, const char* /*text*/, int /*length*/) { return false; }
    virtual bool onTextFieldDeleteBackward(TextFieldBase*, const char* /*text*/, int /*length*/) {
        return false;
    }
    // The player wants to go on to the next field.
    virtual void onTextFieldLeft(TextFieldBase*) {}
    virtual bool onDraw(TextFieldBase*) { return false; }
    virtual void onTextFieldTextChanged(TextFieldBase*, const char* /*text*/, int /*length*/) {}

private:
    friend class TextFieldBase;
    std::set<TextFieldBase*> fields_;
};

// Stores what is typed, and a placeholder with its colour. Showing them is up to subclasses.
class TextFieldBase : public ColorNode, public TextInputReceiver {
public:
    TextFieldBase() = default;
    ~TextFieldBase() override;
    virtual bool initWithPlaceHolder(const std::string& placeholder, const std::string& fontName,
                                     float fontSize);

    virtual const char* getString() const { return text_.c_str(); }
    // The delegate hears of typed changes only.
    virtual void setString(const char* text) { text_ = text; }
    const std::string& getPlaceHolder() const { return placeholder_; }
    virtual void setPlaceHolder(const std::string& placeholder) { placeholder_ = placeholder; }
    virtual bool getIsShowPlaceHolder() const { return text_.empty(); }
    virtual Color getColorSpaceHolder() const { return placeholderColor_; }
    virtual void setColorSpaceHolder(Color color) { placeholderColor_ = color; }

    TextFieldDelegate* getDelegate() const { return delegate_; }
    virtual void setDelegate(TextFieldDelegate* delegate);
    virtual void unregisterTouchDelegate() {}

    // The delegate may refuse both.
    bool canAttachKeyboard() override;
    bool canDetachKeyboard() override;
    void insertText(const char* text, int length) override;
    // Takes away the last character, not the last byte.
    void deleteBackward() override;

    void draw() override;

protected:
    // Tells the delegate of a typed change.
    void notifyChanged();

private:
    friend class TextFieldDelegate;

    std::string text_;
    std::string placeholder_;
    Color placeholderColor_{127, 127, 127};
    TextFieldDelegate* delegate_ = nullptr;
};

}
