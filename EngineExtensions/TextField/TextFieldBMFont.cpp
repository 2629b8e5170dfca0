/*
 * Shows an editable text through an HtmlLabel and a ColorLayer cursor, while the base TextField
 * keeps the string itself. Typing, deleting, masking, alignment and indent lead to the setString
 * with two arguments, which stores the text, refills the label, places label and cursor and
 * colours the label. These steps read isShowPlaceHolder_, so it is set before them. Label and
 * cursor must exist before initialization runs, as that sets the first text.
 */
#include "EngineExtensions/TextField/TextFieldBMFont.h"

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Placement.h"
#include "engine/action/Composition.h"
#include "engine/action/Tint.h"
#include "engine/node/ColorLayer.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <cmath>

// That of the letters' outline.
static constexpr engine::ColorAlpha kCursorColor{0x5b, 0x3a, 0x1e, 255};

TextFieldBMFont* TextFieldBMFont::textFieldWithPlaceHolder(const std::string& placeholder,
                                                           const std::string& fontFile) {
    // The autorelease pool owns the field, so a caller that wants to keep it must retain it or add
    // it to a parent.
    auto* const field = engine::autoreleased(new TextFieldBMFont);
    if (!field->initWithPlaceHolder(placeholder, fontFile)) return nullptr;
    field->initialization();
    return field;
}

bool TextFieldBMFont::initWithPlaceHolder(const std::string& placeholder, const std::string& fontFile) {
    // The engine's own text is never drawn.
    if (!TextField::initWithPlaceHolder(placeholder, "Arial", 1)) return false;
    label_ = HtmlLabel::create(placeholder, fontFile);
    if (!label_) return false;
    label_->setAnchorPoint({0, 0});
    addChild(label_);
    const float lineHeight = label_->getRealLabelHeight();
    // A line height of 40 gives a cursor of 2 by 28. The lower bound keeps it visible for small
    // fonts: 8 / 20 would round to 0.
    const engine::Size size{std::max(1.0f, std::round(lineHeight / 20)), std::round(lineHeight * 0.7f)};
    cursor_ = engine::ColorLayer::create(kCursorColor, size);
    cursor_->setVisible(false);
    addChild(cursor_);
    return true;
}

void TextFieldBMFont::initialization() {
    TextField::initialization();
    setColorSpaceHolder({100, 100, 100});
    setString(getPlaceHolder(), true);
}

static std::string dotsFor(const std::string& text) {
    std::string dots;
    // Counts characters, not bytes: "é" takes two bytes and gives one dot.
    for (std::size_t i = engine::utf8::length(text); i > 0; --i) dots += "•";
    return dots;
}

// An empty text does not bring the placeholder back by itself: the caller has to pass it with
// true. A mask changes what the label gets, not what is stored.
void TextFieldBMFont::setString(const std::string& text, bool isPlaceholder) {
    isShowPlaceHolder_ = isPlaceholder;
    TextField::setString(text.c_str());
    label_->setString(isMasked_ && !isPlaceholder ? dotsFor(text) : plainText(text));
    setContentSize(label_->getContentSize());
    // Letters are sharp on whole units only.
    setAnchorPointInPoints(truncated(getAnchorPointInPoints()));
    placeLabel();
    colorLabel();
}

void TextFieldBMFont::placeLabel() {
    const float left = -getTouchFrame().size.width / 2 + static_cast<float>(xLabelIdent_);
    float x = labelJusterung_ == EditBoxLabelInFrame ? left : 0;
    const engine::Size cursor = cursor_->getContentSize();
    // Between the cursor and the text, or the frame's edge.
    const float gap = 2 * cursor.width;
    // Offset from the label's left edge. With a cursor 2 wide the gap is 4: the cursor stands at
    // -4 before a placeholder, and at 104 behind a text 100 wide.
    const float toCursor = isShowPlaceHolder_ ? -gap : label_->getRealLabelWidth() + gap;
    if (getVisibleFrame() != engine::Rect() && !isShowPlaceHolder_) {
        // Shifts a long text left until the cursor and one more gap fit before the edge. With the
        // edge at 90 and that text of 100, x is 90 - 104 - 2 - 4 = -20, so the cursor covers 84 to
        // 86.
        const float edge = getAnchorPointInPoints().x + getVisibleFrame().maxX();
        x = std::min(x, edge - toCursor - cursor.width - gap);
    }
    label_->setPosition({x, 0});
    cursor_->setPosition(truncated({x + toCursor, (getContentSize().height - cursor.height) / 2}));
    if (cursor_->isVisible()) blink();
}

void TextFieldBMFont::layOutAgain() {
    const std::string text = isShowPlaceHolder_ ? getPlaceHolder() : getString();
    setString(text, isShowPlaceHolder_);
}

void TextFieldBMFont::setIsMasked(bool on) {
    isMasked_ = on;
    layOutAgain();
}

void TextFieldBMFont::setLabelJusterung(EditBoxLabelJusterung justerung) {
    labelJusterung_ = justerung;
    // In a box the label aligns left. This one is wide enough for any text.
    if (justerung == EditBoxLabelInFrame) label_->setLabelContentWidth(999999);
    layOutAgain();
}

void TextFieldBMFont::setXLabelIdent(int indent) {
    xLabelIdent_ = indent;
    setLabelJusterung(labelJusterung_);
}

engine::Size TextFieldBMFont::getContentSize() const { return label_->getContentSize(); }

// --- Colours ---

engine::Color TextFieldBMFont::getColor() const { return label_->getColor(); }

void TextFieldBMFont::setColor(engine::Color color) {
    textColor_ = color;
    colorLabel();
}

void TextFieldBMFont::setColorSpaceHolder(engine::Color color) {
    TextField::setColorSpaceHolder(color);
    colorLabel();
}

void TextFieldBMFont::colorLabel() {
    // A new text is white, and the label takes no colour that it has already.
    label_->setColor(engine::Color());
    label_->setColor(isShowPlaceHolder_ ? getColorSpaceHolder() : textColor_);
}

// --- Typing ---

void TextFieldBMFont::keyboardAttached() {
    TextField::keyboardAttached();
    cursor_->setVisible(true);
    blink();
}

void TextFieldBMFont::keyboardDetached() {
    TextField::keyboardDetached();
    cursor_->setVisible(false);
    cursor_->stopAllActions();
}

// From now on. It stays in sight while somebody types.
void TextFieldBMFont::blink() {
    cursor_->stopAllActions();
    // The action stopped above may have left the cursor half faded.
    cursor_->setOpacity(255);
    cursor_->runAction(engine::RepeatForever::create(
        engine::Sequence::create({engine::Delay::create(0.6f), engine::FadeOut::create(0.15f),
                                  engine::Delay::create(0.35f), engine::FadeIn::create(0.15f)})));
}

void TextFieldBMFont::insertText(const char* text, int length) {
    const std::string typed(text, static_cast<std::size_t>(length));
    if (!takesText(typed)) return;
    // getString is empty while the placeholder shows, so the first letter replaces it instead of
    // following it.
    setString(getString() + typed, false);
    if (getDelegate()) getDelegate()->onTextFieldInsertText(this, typed.c_str(), length);
    notifyChanged();
}

void TextFieldBMFont::deleteBackward() {
    std::string text = getString();
    if (text.empty()) return;
    // Cuts at the byte where the last character starts: "aé" has 3 bytes and shrinks to 1, so no
    // half character remains.
    text.resize(engine::utf8::lastPosition(text));
    text.empty() ? setString(getPlaceHolder(), true) : setString(text, false);
    notifyChanged();
}
