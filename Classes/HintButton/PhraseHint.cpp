#include "Classes/HintButton/PhraseHint.h"

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/Localization/NQStringsFromAmf.h"
#include "NQ/NQDefine.h"

PhraseHint* HintButton::createAsPhrase(const Node* node, const std::string& text, bool literal,
                                       int priority) {
    return enlisted(new PhraseHint(node, priority, text, literal));
}

PhraseHint::PhraseHint(const Node* node, int priority, const std::string& text, bool literal)
    : HintButton(node, priority) {
    PhraseHint::changeText(text, literal);
}

void PhraseHint::changeText(std::string text, bool literal) {
    text_ = literal ? std::move(text) : NQStringsFromAmf::instance()->getString(text);
}

void PhraseHint::pushButton() {
    if (text_.empty()) return;
    HtmlLabel* const label = HtmlLabel::create(text_, "font_description.fnt");
    if (!label) return;
    const int margin = NQDefine::choose(20, 10, 5);
    const int widest = static_cast<int>(NQDefine::width() / 4);
    int width = static_cast<int>(label->getRealLabelWidth()) + margin;
    if (width > widest) {
        width = widest;
        label->setLabelContentWidth(static_cast<float>(widest - margin));
    }
    const int height = static_cast<int>(label->getRealLabelHeight()) + margin;
    if (GroupSprite9x* const bubble = createHintWindow(width + 2 * margin, height + 2 * margin))
        bubble->addChild(label);
}
