/*
 * Filters typed text, keeps the field clear of the keyboard and clips its drawing. Text comes in
 * through insertText() and reaches the base class only if takesText() agrees. Keyboard
 * notifications raise the running scene and bring it back, both through moveScene(), which holds
 * the one current movement in keyboardAction_.
 */
#include "EngineExtensions/TextField/TextField.h"

#include "engine/action/Motion.h"
#include "engine/director/Director.h"
#include "engine/graphics/GlState.h"

#include <cstring>

TextField* TextField::textFieldWithPlaceHolder(const std::string& placeholder, const std::string& fontName,
                                               float fontSize) {
    auto* const field = engine::autoreleased(new TextField);
    if (!field->initWithPlaceHolder(placeholder, fontName, fontSize)) return nullptr;
    field->initialization();
    return field;
}

// --- Keyboard ---

bool TextField::canAttachKeyboard() {
    return !isInInactiveWindow(*this) && TextFieldBase::canAttachKeyboard();
}

bool TextField::takesText(const std::string& text) {
    // Matches a line break that arrives alone; one inside a longer text is treated as ordinary
    // text.
    if (text == "\n" || text == "\r") {
        hideKeyboard();
        return false;
    }
    // A tab is never inserted, with or without a delegate.
    if (text == "\t") {
        if (getDelegate()) getDelegate()->onTextFieldLeft(this);
        return false;
    }
    // Counts the bytes already there, not the new ones: with a limit of 10, a field holding 9
    // still accepts a three-byte character.
    return maxLength_ == 0 || std::strlen(getString()) < static_cast<std::size_t>(maxLength_);
}

void TextField::insertText(const char* text, int length) {
    static constexpr float widestText = 2048;
    if (getContentSize().width > widestText) return;
    if (takesText({text, static_cast<std::size_t>(length)})) TextFieldBase::insertText(text, length);
}

void TextField::keyboardWillShow(const engine::KeyboardNotification& keyboard) {
    isShowKeyboard_ = true;
    const float bottom = frameOnScreen(*this, getTouchFrame()).minY();
    // With the keyboard's top at 300, a space of 20 and the field's bottom at 200, the scene rises
    // by 120. A bottom at 350 gives -30, and it stays.
    const float covered = keyboard.end.maxY() + static_cast<float>(spaceBetweenKeyboard_) - bottom;
    if (isAutoShift_ && covered > 0) moveScene(covered);
}

void TextField::keyboardDetached() {
    if (isShowKeyboard_ && isAutoShift_) moveScene(0);
    isShowKeyboard_ = false;
}

void TextField::moveScene(float height) {
    // Two movements at once would both set the scene's position, so the earlier one ends first.
    // The target is absolute: 0 leads back from wherever that one stopped.
    completeKeyboardAction();
    engine::Scene* const scene = engine::Director::instance().getRunningScene();
    if (scene) keyboardAction_ = scene->runAction(engine::MoveTo::create(showKeyboardDuration_, {0, height}));
}

void TextField::completeKeyboardAction() {
    // An action without a target has nothing left to stop.
    if (keyboardAction_ && keyboardAction_->getTarget())
        keyboardAction_->getTarget()->stopAction(keyboardAction_.get());
    keyboardAction_ = nullptr;
}

// --- Drawing ---

void TextField::drawBranch() {
    if (visibleFrame_ == engine::Rect()) return TextFieldBase::drawBranch();
    // Worked out anew for each drawing, so the clipping follows the field while the scene moves.
    const engine::Rect frame = frameOnScreen(*this, visibleFrame_);
    engine::gl::enableScissor(static_cast<int>(frame.origin.x), static_cast<int>(frame.origin.y),
                              static_cast<int>(frame.size.width), static_cast<int>(frame.size.height));
    TextFieldBase::drawBranch();
    // Left on, the clipping would also cut whatever is drawn next.
    engine::gl::disableScissor();
}
