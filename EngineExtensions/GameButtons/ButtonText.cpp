/*
 * Puts a caption on a picture button and keeps it within the picture's width. init hands over the
 * picture before it adds the caption, whose place and scale are worked out from pictureSize.
 * Changes of text, alignment, anchor, scale or press state all end in scaleCaption, and alignment_
 * and indent_ are kept so that the caption can be placed again.
 */
#include "EngineExtensions/GameButtons/ButtonText.h"

#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

using engine::Point;

// The widest caption, in parts of the button.
static constexpr float kWidestCaption = 0.9f;

// Less than that, if it would not fit into what the indent leaves.
static void scaleCaption(HtmlLabel* caption, float scale, float buttonWidth, int indent) {
    if (!caption) return;
    const float widest = kWidestCaption * buttonWidth - static_cast<float>(indent);
    const float width = caption->getRealLabelWidth();
    // For a button 200 wide and an indent of 20 the limit is 0.9 * 200 - 20 = 160: a caption 320
    // wide at scale 1 gets 0.5, one 100 wide keeps 1.
    caption->setScale(width * scale > widest ? widest / width : scale);
}

ButtonText* ButtonText::create(engine::Sprite* sprite, engine::Object* target, NodeSelector selector,
                               const std::string& text, const std::string& font) {
    auto* const button = engine::autoreleased(new ButtonText);
    button->init(sprite, target, selector, text, font);
    return button;
}

void ButtonText::init(engine::Sprite* sprite, engine::Object* target, NodeSelector selector,
                      const std::string& text, const std::string& font) {
    initWithSprite(sprite);
    setTarget(target);
    setSelector(selector);
    addLabel(text, font);
}

void ButtonText::addLabel(const std::string& text, const std::string& font) {
    HtmlLabel* const label = HtmlLabel::create("", font);
    // Must come before setString and setAlignment, which reach the new label through getLabel.
    setLabel(label);
    addChild(label);
    setString(text);
    setAlignment(alignment_, indent_);
}

void ButtonText::setLabel(HtmlLabel* label) { label_ = label; }

void ButtonText::setString(const std::string& text) {
    HtmlLabel* const label = getLabel();
    if (!label) return;
    // Compared before the label takes the new text; setting the same text again skips this.
    if (text != label->getString()) keepPricesUnread(this);
    label->setString(text);
    // The label takes a colour only when it changes.
    label->setColor(engine::Color());
    label->setColor(getColor());
    // Starts from the present scale, so it can shrink the caption but not enlarge it; pushButton
    // and releaseButton start from 1.
    scaleCaption(label, label->getScale(), pictureSize().width, indent_);
}

void ButtonText::setAlignment(_ButtonTextAlignment alignment, int indent) {
    alignment_ = alignment;
    indent_ = indent;
    HtmlLabel* const label = getLabel();
    if (!label) return;
    const int width = static_cast<int>(pictureSize().width);
    const int height = static_cast<int>(pictureSize().height);
    scaleCaption(label, label->getScale(), pictureSize().width, indent);
    // x is where the anchored edge or middle goes: with width 200 and indent 20 that is 20 for
    // left, 110 for centre and 180 for right.
    const auto place = [&](float anchor, int x) {
        label->setAnchorPoint({anchor, 0.5f});
        label->setPosition(childPosition({static_cast<float>(x), static_cast<float>(height / 2)}));
    };
    switch (alignment) {
    case ButtonTextLeft:
        return place(0, indent);
    case ButtonTextCenter:
        return place(0.5f, width / 2 + indent / 2);
    case ButtonTextRight:
        return place(1, width - indent);
    }
}

void ButtonText::setAnchorPoint(Point anchor) {
    ScaleButton::setAnchorPoint(anchor);
    setAlignment(alignment_, indent_);
}

void ButtonText::setScale(float scale) {
    ScaleButton::setScale(scale);
    scaleCaption(getLabel(), scale, pictureSize().width, indent_);
}

void ButtonText::pushButton() {
    ScaleButton::pushButton();
    scaleCaption(getLabel(), 1, pictureSize().width, indent_);
}

void ButtonText::releaseButton() {
    ScaleButton::releaseButton();
    scaleCaption(getLabel(), 1, pictureSize().width, indent_);
}
