/*
 * Turns touches into presses, releases and clicks of the child buttons. touchesBegan and
 * touchesMoved go through processButtonsTouch to castTouchedButton, which asks the buttons in
 * child order until one changes; touchesEnded goes through castPressedButton, which lets all of
 * them go. The flags alreadyTouched and alreadyReacted are static, so a click taken in one
 * controller bars the others from clicking. Loops run over a copied list of strong references, so
 * that handlers can add or remove buttons meanwhile.
 */
#include "EngineExtensions/GameButtons/ButtonsController.h"

#include "EngineExtensions/ColoredChildren.h"
#include "engine/input/TouchDispatcher.h"

#include <utility>
#include <vector>

using engine::Point;
using engine::Ref;

ButtonsController* ButtonsController::create(ButtonsProtocol* target, bool selfHandleTouches, int priority) {
    registrationPriority = priority;
    return engine::autoreleased(new ButtonsController(target, selfHandleTouches));
}

ButtonsController::ButtonsController(ButtonsProtocol* target, bool selfHandleTouches)
    : target_(target), selfHandleTouches_(selfHandleTouches) {
    setTouchEnabled(true);
}

// --- Buttons ---

// The buttons of this moment: handlers may change them.
static std::vector<Ref<AButton>> buttonsOf(const ButtonsController* controller) {
    std::vector<Ref<AButton>> buttons;
    for (const Ref<engine::Node>& child : controller->getChildren())
        if (auto* const button = dynamic_cast<AButton*>(child.get())) buttons.emplace_back(button);
    return buttons;
}

AButton* ButtonsController::addButton(AButton* button) {
    addChild(button, 0);
    return button;
}

AButton* ButtonsController::getButtonByTag(int tag) const {
    for (const Ref<AButton>& button : buttonsOf(this))
        if (button->getTag() == tag) return button.get();
    return nullptr;
}

void ButtonsController::setButtonEnabled(int tag, bool enabled) {
    for (const Ref<AButton>& button : buttonsOf(this))
        if (tag == 0 || button->getTag() == tag) button->setIsEnabled(enabled);
}

void ButtonsController::setOpacity(std::uint8_t opacity) {
    storeOpacity(opacity);
    setChildrenOpacity(this, opacity);
}

// --- Touches ---

void ButtonsController::registerTouches() {
    if (selfHandleTouches_) engine::TouchDispatcher::instance().addReceiver(this, registrationPriority);
}

void ButtonsController::reregisterTouchDispatcherWithPriority(int priority) {
    engine::TouchDispatcher::instance().removeReceiver(this);
    registrationPriority = priority;
    if (isInScene()) registerTouches();
    // Later controllers fall back to 0 unless create or another call sets a priority first.
    registrationPriority = 0;
}

void ButtonsController::touchesBegan(const engine::TouchSet& touches) {
    if (!getIsActive()) return;
    // Without this the click of one touch would bar the clicks of those that follow.
    alreadyReacted = false;
    processButtonsTouch(touches.first()->getLocation());
}

static bool isUsable(const AButton& button) { return button.isVisible() && button.getIsEnabled(); }

// For a button that was switched off under the finger; nobody is told.
static void releaseIfLeft(AButton& button, Point point) {
    // On a pressed button processTouchMove can only release or do nothing, so this never presses
    // one.
    if (button.isPressed()) button.processTouchMove(point);
}

void ButtonsController::touchesMoved(const engine::TouchSet& touches) {
    const Point point = touches.first()->getLocation();
    if (getIsActive()) return processButtonsTouch(point);
    for (const Ref<AButton>& button : buttonsOf(this)) releaseIfLeft(*button, point);
}

// Gives whether the button has such a handler.
static bool callHandler(NodeSelector selector, AButton* button) {
    const Ref<engine::Object> target(button->getTarget());
    // False also when the target is gone, and touchesEnded then tells the controller's own target
    // instead.
    if (!selector || !target) return false;
    selector.call(target.get(), button);
    return true;
}

void ButtonsController::processButtonsTouch(Point point) {
    const Ref<ButtonsController> hold(this);
    const Ref<ButtonsProtocol> target(getTarget());
    AButton* const button = castTouchedButton(point);
    if (!button) return;
    if (button->getButtonReactionEvent() == ReactOnTouch) callHandler(button->getTouchSelector(), button);
    if (!target) return;
    // castTouchedButton has set the flag for this very change: true for a press, false for a
    // release.
    alreadyTouched ? target->ButtonPushed(button) : target->ButtonReleased(button);
}

void ButtonsController::touchesEnded(const engine::TouchSet& touches) {
    alreadyTouched = false;
    if (!getIsActive()) {
        for (const Ref<AButton>& button : buttonsOf(this)) button->processRelease({});
        return;
    }
    const Ref<ButtonsController> hold(this);
    const Ref<ButtonsProtocol> target(getTarget());
    AButton* const button = castPressedButton(touches.first()->getLocation());
    // A selector that ran takes the click for itself; only without one does the target hear, of
    // the release first and then of the click.
    if (!button || callHandler(button->getSelector(), button) || !target) return;
    target->ButtonReleased(button);
    target->ButtonClicked(button);
}

// What a button does when it changes may remove it: it lives on until the end of the frame.
static AButton* keptForFrame(const Ref<AButton>& button) {
    // autoreleased gives back this extra reference later, so callers get a plain pointer that they
    // must not release.
    button->retain();
    return engine::autoreleased(button.get());
}

AButton* ButtonsController::castTouchedButton(Point point) {
    for (const Ref<AButton>& button : buttonsOf(this)) {
        if (!isUsable(*button)) {
            releaseIfLeft(*button, point);
            continue;
        }
        const AButton::TouchResult result = button->processTouchMove(point);
        if (result == AButton::Unchanged) continue;
        alreadyTouched = result == AButton::Pressed;
        // One change per call: sliding from a button onto a later one releases the first now and
        // presses the second at the next move.
        return keptForFrame(button);
    }
    return nullptr;
}

AButton* ButtonsController::castPressedButton(Point point) {
    AButton* clicked = nullptr;
    for (const Ref<AButton>& button : buttonsOf(this)) {
        // processRelease is asked first, so that a button switched off while pressed is still let
        // go, though not clicked.
        if (button->processRelease(point) != AButton::Released || !isUsable(*button)) continue;
        // The first released button takes the click; if something has reacted already, none does.
        if (!std::exchange(alreadyReacted, true)) clicked = keptForFrame(button);
    }
    return clicked;
}
