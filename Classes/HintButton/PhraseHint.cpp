/*
 * Shows a text in a bubble that is at most about a quarter of the screen wide. The text is kept as
 * a string and laid out at each push, so changeText takes effect from the next bubble on.
 */
#include "Classes/HintButton/PhraseHint.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQDefine.h"

PhraseHint* HintButton::createAsPhrase(const Node* node, const std::string& text, bool literal,
                                       int priority) {
    return engine::autoreleased(new PhraseHint(node, priority, text, literal));
}

PhraseHint::PhraseHint(const Node* node, int priority, const std::string& text, bool literal)
    : HintButton(node, priority) {
    PhraseHint::changeText(text, literal);
}

void PhraseHint::changeText(std::string text, bool literal) {
    text_ = literal ? std::move(text) : phrase(text);
}

void PhraseHint::pushButton() {
    if (text_.empty()) return;
    HtmlLabel* const label = makeLabel(text_, Font::Description);
    const int margin = byDevice(20);
    // The bubble is scaled by the same factor, so at a scale of 2 on a screen of 2000 the limit is
    // 250.
    const int widest = static_cast<int>(NQDefine::width() / std::max(Window::getWindowScale(), 1.0f) / 4);
    int width = static_cast<int>(label->getRealLabelWidth()) + margin;
    if (width > widest) {
        width = widest;
        label->setLabelContentWidth(static_cast<float>(widest - margin));
    }
    // Read after the narrowing, which can add lines to the text.
    const int height = static_cast<int>(label->getRealLabelHeight()) + margin;
    if (GroupSprite9x* const bubble = createHintWindow(width + 2 * margin, height + 2 * margin))
        bubble->addChild(label);
}
