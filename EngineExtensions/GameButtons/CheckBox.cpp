/*
 * Builds a button with a mark and a caption, and switches the mark at each click. The box makes
 * itself the click target and keeps the caller's target and selector aside; runCheckBoxSelector
 * flips the state and then calls them. The mark may be null, and the box then still keeps its
 * state.
 */
#include "EngineExtensions/GameButtons/CheckBox.h"

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "NQ/NQDefine.h"

// Between the box and its caption.
static int captionGap() { return NQDefine::choose(20, 10, 5); }

CheckBox* CheckBox::create(engine::Sprite* boxSprite, engine::Sprite* markSprite, engine::Object* target,
                           NodeSelector selector, const std::string& text, const std::string& font) {
    auto* const box = engine::autoreleased(new CheckBox);
    box->init(boxSprite, markSprite, target, selector, text, font);
    return box;
}

void CheckBox::init(engine::Sprite* boxSprite, engine::Sprite* markSprite, engine::Object* target,
                    NodeSelector selector, const std::string& text, const std::string& font) {
    initWithSprite(boxSprite);
    pressedScale = 1;
    userTarget_ = target;
    userSelector_ = selector;
    setTarget(this);
    setSelector(&CheckBox::runCheckBoxSelector);

    const int width = getWidth();
    const int height = getHeight();
    const auto at = [this](int x, int y) {
        return childPosition({static_cast<float>(x), static_cast<float>(y)});
    };
    checkMark_ = markSprite;
    if (markSprite) {
        markSprite->setPosition(at(width / 2, height / 2));
        addChild(markSprite);
    }
    if (HtmlLabel* const label = HtmlLabel::create(text, font)) {
        label->setAnchorPoint({0, 0.5f});
        // Anchored at its left edge: beside a box 40 wide, a gap of 10 starts the caption at x =
        // 50.
        label->setPosition(at(width + captionGap(), height / 2));
        addChild(label);
        label_ = label;
    }
    setSelected(false);
}

// Changes only the state and the mark; the caller's selector is not called from here.
void CheckBox::setSelected(bool selected) {
    selected_ = selected;
    if (engine::Sprite* const mark = checkMark_.get()) mark->setVisible(selected);
}

void CheckBox::setString(const std::string& text) {
    if (HtmlLabel* const label = getLabel()) label->setString(text);
}

void CheckBox::runCheckBoxSelector(Node*) {
    // Flipped first, so that the selector finds the new state in the box it is given.
    setSelected(!selected_);
    const engine::Ref<engine::Object> target(userTarget_.get());
    if (userSelector_ && target) userSelector_.call(target.get(), this);
}
