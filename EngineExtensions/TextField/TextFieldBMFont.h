#pragma once

#include "EngineExtensions/TextField/TextField.h"

class HtmlLabel;

enum EditBoxLabelJusterung : int {
    // At the left edge of the touch frame, behind the indent.
    EditBoxLabelInFrame = 0,
    EditBoxLabelAtOrigin = 1,
};

// A text field in a bitmap font. Until something is typed it shows the placeholder in its own colour.
class TextFieldBMFont : public TextField {
public:
    static TextFieldBMFont* textFieldWithPlaceHolder(const std::string& placeholder,
                                                     const std::string& fontFile);
    ~TextFieldBMFont() override;
    using TextField::initWithPlaceHolder;
    virtual bool initWithPlaceHolder(const std::string& placeholder, const std::string& fontFile);
    void initialization() override;

    void setString(const char* text) override { setString(text, false); }
    virtual void setString(const std::string& text, bool isPlaceholder);
    // Empty while the placeholder shows.
    const char* getString() const override;
    bool getIsShowPlaceHolder() const override { return isShowPlaceHolder_; }

    // Shows a dot for each character, as for passwords.
    virtual bool getIsMasked() const { return isMasked_; }
    virtual void setIsMasked(bool on);

    // Set the touch frame first.
    virtual void setLabelJusterung(EditBoxLabelJusterung justerung);
    virtual void setXLabelIdent(int indent);
    void setVisibleFrame(const engine::Rect& frame) override;

    // Of the typed text. What is asked for is the colour that shows.
    engine::Color getColor() const override;
    void setColor(engine::Color color) override;
    void setColorSpaceHolder(engine::Color color) override;

    engine::Size getContentSize() const override;
    void draw() override {}
    void insertText(const char* text, int length) override;
    void deleteBackward() override;

private:
    HtmlLabel* label_ = nullptr;
    bool isShowPlaceHolder_ = true;
    bool isMasked_ = false;
    engine::Color textColor_;
    EditBoxLabelJusterung labelJusterung_ = EditBoxLabelAtOrigin;
    int xLabelIdent_ = 0;
};
