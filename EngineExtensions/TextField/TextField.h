#pragma once

#include "EngineExtensions/TouchDispatcherExtension/TouchDispatcherExtension.h"
#include "engine/action/Action.h"
#include "engine/input/TextFieldBase.h"

// A text field that takes the keyboard when it is tapped and gives it back on Enter. Its owner registers
// the touch.
class TextField : public engine::TextFieldBase, public TouchDispatcherExtension<TextField> {
public:
    static TextField* textFieldWithPlaceHolder(const std::string& placeholder, const std::string& fontName,
                                               float fontSize);
    TextField();
    ~TextField() override;
    virtual void initialization();

    virtual void showKeyboard();
    virtual void hideKeyboard();
    virtual bool getIsShowKeyboard() const { return isShowKeyboard_; }

    // In bytes; 0 means no limit.
    virtual int getMaxLength() const { return maxLength_; }
    virtual void setMaxLength(int length) { maxLength_ = length; }
    // What lies outside is cut off; around the anchor point. Zero means no clipping.
    virtual engine::Rect getVisibleFrame() const { return visibleFrame_; }
    virtual void setVisibleFrame(const engine::Rect& frame) { visibleFrame_ = frame; }

    // Whether the scene moves so far up that the field stands above the keyboard.
    virtual bool getIsAutoShift() const { return isAutoShift_; }
    virtual void setIsAutoShift(bool on) { isAutoShift_ = on; }
    virtual int getSpaceBetweenKeyboard() const { return spaceBetweenKeyboard_; }
    virtual void setSpaceBetweenKeyboard(int space) { spaceBetweenKeyboard_ = space; }
    // Of that movement, in seconds.
    virtual float getShowKeyboardDuration() const { return showKeyboardDuration_; }
    virtual void setShowKeyboardDuration(float duration) { showKeyboardDuration_ = duration; }
    void completeKeyboardAction();

    void click() override { showKeyboard(); }
    void unregisterTouchDelegate() override { unregisterTouch(); }
    void insertText(const char* text, int length) override;
    void keyboardWillShow(const engine::KeyboardNotification& keyboard) override;
    void keyboardWillHide(const engine::KeyboardNotification&) override { hideKeyboard(); }
    void drawBranch() override;

private:
    int maxLength_ = 0;
    engine::Rect visibleFrame_;
    bool isAutoShift_ = false;
    bool isShowKeyboard_ = false;
    int spaceBetweenKeyboard_ = 20;
    float showKeyboardDuration_ = 0.3f;
    // The scene's movement.
    engine::Ref<engine::Action> keyboardAction_;
};
