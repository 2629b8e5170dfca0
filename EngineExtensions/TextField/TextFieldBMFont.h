#pragma once

#include "EngineExtensions/TextField/TextField.h"

class HtmlLabel;

namespace engine {
class ColorLayer;
}

enum EditBoxLabelJusterung : int {
    // At the left edge of the touch frame, behind the indent.
    EditBoxLabelInFrame = 0,
    EditBoxLabelAtOrigin = 1,
};

// A text field in a bitmap font. Until something is typed it shows the placeholder in a colour of its own. Of
// a text that is too long for the visible frame it shows the end, and a cursor while it has the keyboard.
class TextFieldBMFont : public TextField {
public:
    // Null when the font is missing.
    static TextFieldBMFont* textFieldWithPlaceHolder(const std::string& placeholder,
                                                     const std::string& fontFile);
    ~TextFieldBMFont() override { hideKeyboard(); }
    using TextField::initWithPlaceHolder;
    bool initWithPlaceHolder(const std::string& placeholder, const std::string& fontFile);
    void initialization() override;

    void setString(const char* text) override { setString(text, false); }
    virtual void setString(const std::string& text, bool isPlaceholder);
    // Empty while the placeholder shows.
    const char* getString() const override { return isShowPlaceHolder_ ? "" : TextField::getString(); }
    bool getIsShowPlaceHolder() const override { return isShowPlaceHolder_; }

    // A masked field shows a dot for each character, as for passwords.
    bool getIsMasked() const { return isMasked_; }
    void setIsMasked(bool on);

    // To be set after the touch frame.
    virtual void setLabelJusterung(EditBoxLabelJusterung justerung);
    virtual void setXLabelIdent(int indent);

    // The colour of what shows at present.
    engine::Color getColor() const override;
    // The colour of typed text.
    void setColor(engine::Color color) override;
    void setColorSpaceHolder(engine::Color color) override;

    engine::Size getContentSize() const override;
    // The label draws.
    void draw() override {}
    void insertText(const char* text, int length) override;
    void deleteBackward() override;
    void keyboardAttached() override;
    void keyboardDetached() override;

private:
    void layOutAgain();
    void placeLabel();
    void blink();
    void colorLabel();

    // Both are children.
    HtmlLabel* label_ = nullptr;
    engine::ColorLayer* cursor_ = nullptr;
    bool isShowPlaceHolder_ = true;
    bool isMasked_ = false;
    engine::Color textColor_;
    EditBoxLabelJusterung labelJusterung_ = EditBoxLabelAtOrigin;
    int xLabelIdent_ = 0;
};
