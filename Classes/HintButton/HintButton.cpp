/*
 * Runs the bubble of a hint from the first touch to the last. A subclass fills it in pushButton
 * through createHintWindow or showTexts; it stays hidden until touchesBegan or touchesMoved hands
 * placeHint the finger's position. Release, scrolling, leaving the scene and destruction all end
 * in removeHintWindow. The weak reference to the bubble is the shared state: while it is set no
 * second bubble is made, and without it placing does nothing.
 */
#include "Classes/HintButton/HintButton.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/WindowFrame.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQDefine.h"
#include "engine/input/TouchDispatcher.h"

#include <algorithm>

using engine::Point;
using engine::Size;

static constexpr int kBubbleZOrder = 2147483646;

// The size is taken once, so later changes of the node don't reach it. Without a node the hint
// doesn't register for touches.
HintButton::HintButton(const Node* node, int priority) : nodeSize_(node ? node->getContentSize() : Size()) {
    setClickSound(nullptr);
    if (node) engine::TouchDispatcher::instance().addReceiver(this, priority);
}

HintButton::~HintButton() { removeHintWindow(); }

void HintButton::purgeHints(ButtonsController* controller) {
    // A copy, because removal changes the controller's children during the loop. The references
    // keep each child alive until its turn.
    const std::vector<engine::Ref<Node>> children(controller->getChildren().begin(),
                                                  controller->getChildren().end());
    for (const engine::Ref<Node>& child : children) {
        auto* const hint = dynamic_cast<HintButton*>(child.get());
        if (hint && hint->removeOnPurge) hint->removeFromParent();
    }
}

int HintButton::getWidth() { return static_cast<int>(nodeSize_.width * getScale()); }

int HintButton::getHeight() { return static_cast<int>(nodeSize_.height * getScale()); }

// --- The bubble ---

GroupSprite9x* HintButton::createHintWindow(int width, int height) {
    if (hintWindow_) return nullptr;
    GroupSprite9x* const bubble =
        addSkin(BaseGameNode::instance(), Skin::Frame, width, height, at(0, 0).z(kBubbleZOrder));
    // Windows that are made smaller don't make their texts harder to read.
    bubble->setScale(std::max(Window::getWindowScale(), 1.0f));
    bubble->setVisible(false);
    hintWindow_ = bubble;
    return bubble;
}

void HintButton::showTexts(const std::vector<HtmlLabel*>& texts, int width, int height) {
    GroupSprite9x* const bubble = texts.empty() ? nullptr : createHintWindow(width, height);
    if (!bubble) return;
    // Texts count from the upper edge, the bubble from its middle: in one 200 high, a text at -15
    // moves to 85.
    const Point upperEdge{0, static_cast<float>(height / 2)};
    for (HtmlLabel* const text : texts) addTo(bubble, text, at(text->getPosition() + upperEdge));
}

void HintButton::placeHint(Point point) {
    GroupSprite9x* const bubble = hintWindow_.get();
    if (!bubble) return;
    const float distance = byDevice(60) * bubble->getScale();
    const Size half = bubble->getContentSize() * (bubble->getScale() / 2);
    const Point corner = NQDefine::getScreenCenter();
    // Places count from the screen's middle. On a screen of 1000 by 600, with a bubble of 200 by
    // 100, a distance of 20 and a finger at (150, 300), this gives (-470, 70); the limits below
    // move it to (-400, 70), where the left edges meet.
    const Point place = point - corner + Point{-half.width - distance, half.height + distance};
    // One that is larger than the screen keeps its right and lower edges there.
    bubble->setPosition({std::min(std::max(place.x, half.width - corner.x), corner.x - half.width),
                         std::max(std::min(place.y, corner.y - half.height), half.height - corner.y)});
    bubble->setVisible(true);
}

void HintButton::removeHintWindow() {
    // The bubble is a child of the root node, so it wouldn't go away with the button.
    if (GroupSprite9x* const bubble = hintWindow_.get()) bubble->removeFromParent();
    hintWindow_ = nullptr;
}

void HintButton::releaseButton() {
    removeHintWindow();
    AButton::releaseButton();
}

// --- Touches ---

void HintButton::onExitScene() {
    AButton::onExitScene();
    engine::TouchDispatcher::instance().removeReceiver(this);
    removeHintWindow();
}

void HintButton::touchesBegan(const engine::TouchSet& touches) {
    if (getIsActive()) placeHint(touches.first()->getLocation());
}

void HintButton::touchesMoved(const engine::TouchSet& touches) {
    // The finger scrolls the list that the hint is in.
    if (ButtonsController::isAlreadyReacted()) return removeHintWindow();
    if (getIsActive()) placeHint(touches.first()->getLocation());
}

void HintButton::touchesEnded(const engine::TouchSet&) {
    if (getIsActive()) releaseButton();
}

void HintButton::touchesCancelled(const engine::TouchSet& touches) { touchesEnded(touches); }
