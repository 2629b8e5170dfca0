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
    TextField() { setAnchorPoint({0.5f, 0.5f}); }
    // The last step of creation.
    virtual void initialization() {}

    virtual void showKeyboard() { attachKeyboard(); }
    virtual void hideKeyboard() { detachKeyboard(); }
    virtual bool getIsShowKeyboard() const { return isShowKeyboard_; }

    // In bytes; 0 means no limit.
    virtual int getMaxLength() const { return maxLength_; }
    virtual void setMaxLength(int length) { maxLength_ = length; }
    // Around the anchor point; what lies outside is cut off. Zero means no clipping.
    virtual engine::Rect getVisibleFrame() const { return visibleFrame_; }
    virtual void setVisibleFrame(const engine::Rect& frame) { visibleFrame_ = frame; }

    // Whether the scene moves up, in so many seconds, when the keyboard would cover the field.
    virtual bool getIsAutoShift() const { return isAutoShift_; }
    virtual void setIsAutoShift(bool on) { isAutoShift_ = on; }
    virtual float getShowKeyboardDuration() const { return showKeyboardDuration_; }
    virtual void setShowKeyboardDuration(float duration) { showKeyboardDuration_ = duration; }
    virtual int getSpaceBetweenKeyboard() const { return spaceBetweenKeyboard_; }
    virtual void setSpaceBetweenKeyboard(int space) { spaceBetweenKeyboard_ = space; }
    // Stops that movement where it is.
    void completeKeyboardAction();

    void click() override { showKeyboard(); }
    bool canAttachKeyboard() override;
    void unregisterTouchDelegate() override { unregisterTouch(); }
    void insertText(const char* text, int length) override;
    void drawBranch() override;

    void keyboardWillShow(const engine::KeyboardNotification& keyboard) override;
    void keyboardWillHide(const engine::KeyboardNotification&) override { hideKeyboard(); }
    void keyboardDetached() override;

protected:
    // What typing does besides inserting: Enter closes the keyboard, Tab tells the delegate, and a full field
    // takes nothing.
    bool takesText(const std::string& text);

private:
    void moveScene(float height);

    int maxLength_ = 0;
    engine::Rect visibleFrame_;
    bool isAutoShift_ = false;
    bool isShowKeyboard_ = false;
    int spaceBetweenKeyboard_ = 20;
    float showKeyboardDuration_ = 0.3f;
    engine::Ref<engine::Action> keyboardAction_;
};
