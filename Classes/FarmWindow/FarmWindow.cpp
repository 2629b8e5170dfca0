/*
 * Gives windows their life cycle: a shade, a delayed pop-up, a shrinking exit and the final
 * clean-up. Opening runs as one tagged sequence, so that a close that comes early can stop it.
 * Closing is split in two: clcClose disables the buttons and starts the animation, and
 * baseClcClose takes the window down, after the animation or as soon as another window is added.
 * Taps outside count only when they both begin and end there, and only for the top window.
 */
#include "Classes/FarmWindow/FarmWindow.h"

#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/Skins/GroupSprite1x.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <utility>

using engine::EaseIn;
using engine::Node;

static constexpr int kShadeTag = 45387;
static constexpr int kShadeZOrder = -1000;
static constexpr int kOpeningTag = 45388;

// In seconds.
static constexpr float kShadeTime = 0.25f;
static constexpr float kOpeningTime = 0.25f;
static constexpr float kClosingTime = 0.15f;
// Fast at first.
static constexpr float kEaseRate = 0.2f;
// Where windows begin to grow and end to shrink.
static constexpr float kSmallScale = 0.8f;

FarmWindow::FarmWindow() { WindowManager::instance()->addDelegate(this); }

// --- The shade ---

static Node* makeShade(Window* window) {
    Node* const parent = window->getWindowNode();
    // A window node that has its shade already keeps it, so asking twice adds no second one.
    if (Node* const shade = parent->getChildByTag(kShadeTag)) return shade;
    const engine::Size screen{NQDefine::width(), NQDefine::height()};
    auto* const shade = GroupSprite1x::createWithGroupName("bg.png", screen / parent->getScale());
    // With another background showing, the new shade appears at full strength, as a fade would
    // make the screen flicker brighter.
    if (!WindowManager::instance()->getIsAnyBgAlreadyShowen()) {
        shade->setOpacity(0);
        shade->runAction(EaseIn::create(engine::FadeIn::create(kShadeTime), kEaseRate));
    }
    parent->addChild(shade, kShadeZOrder, kShadeTag);
    return shade;
}

void FarmWindow::addWindowBackground() { setBackgroundWithFunc(makeShade); }

// --- Opening ---

void FarmWindow::open() {
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    addWindowBackground();
    Window::open();
}

bool FarmWindow::addingNewWindow(Window* window) {
    if (window == this) {
        SoundController::instance()->playSound(openingWindowSound());
        startAddingAnimation();
    } else if (isClosing_) {
        // Another window arrives while this one still shrinks, so the rest of the animation is
        // dropped and the window taken down now.
        stopAllActions();
        baseClcClose();
    }
    return true;
}

void FarmWindow::startAddingAnimation() {
    isOpening_ = true;
    setOpacity(0);
    // A scale of 0 also tells isTappedOutside that nothing is to be seen yet. It lasts for the
    // shade's 0.25 seconds; windowOpened follows after another 0.25.
    setScale(0);
    engine::Action* const opening = engine::Sequence::create({
        engine::Delay::create(kShadeTime),
        engine::Call::create([this](Node*) { setScale(kSmallScale); }),
        engine::Parallel::create({EaseIn::create(engine::FadeIn::create(kOpeningTime), kEaseRate),
                                  EaseIn::create(engine::ScaleTo::create(kOpeningTime, 1), kEaseRate)}),
        engine::Call::create([this](Node*) { windowOpened(); }),
    });
    runAction(opening->setTag(kOpeningTag));
    keepPricesUnread(this, kShadeTime);
}

void FarmWindow::windowOpened() {
    isOpening_ = false;
    isOpened_ = true;
}

// --- Closing ---

void FarmWindow::clcClose(Node*) {
    if (closed) return;
    // Reset as the closing starts, not after the animation, so that this window is no longer the
    // instance while it shrinks.
    if (singltonProtocol) singltonProtocol->resetInstance();
    disableButtons();
    SoundController::instance()->playSound(closingWindowSound());
    startRemovingAnimation();
}

void FarmWindow::startRemovingAnimation() {
    // It may not have opened yet, and would come back.
    stopActionByTag(kOpeningTag);
    isOpening_ = false;
    isClosing_ = closeStarted = true;
    runAction(EaseIn::create(engine::FadeOut::create(kClosingTime), kEaseRate));
    runAction(EaseIn::create(engine::ScaleTo::create(kClosingTime, kSmallScale), kEaseRate));
    // As long as the animations above, so the window is taken down when they end.
    callLater(kClosingTime, this, &FarmWindow::baseClcClose);
}

void FarmWindow::baseClcClose() {
    // Leaving the parent may drop the last reference, and members are still used below.
    const engine::Ref<FarmWindow> hold(this);
    proxyNode->removeAllChildren();
    proxyNode->removeFromParent();
    backgroundNode = nullptr;
    isClosing_ = false;
    isClosed_ = true;
    // The base version is named outright, as the virtual one would start the closing animation
    // again.
    Window::clcClose(this);
    WindowManager::instance()->removeDelegate(this);
}

void FarmWindow::safeRemove() {
    const engine::Ref<FarmWindow> hold(this);
    disableButtons();
    // The back key gets the animated way, which does its own clean-up.
    if (closingByBackKey) return clcClose(this);
    // A second call ends here, before anything is removed or released twice.
    if (std::exchange(closed, true)) return;
    hideBackground();
    removeFromParent();
    removeAllChildren();
    WindowManager::instance()->removeWindow(this);
    release();
}

// --- Taps and keys ---

void FarmWindow::setWindowRect(const engine::Rect& rect) {
    const float scale = getWindowScale();
    // From design units to points: at a scale of 0.5, a width of 600 becomes 300.
    windowRect_ = {rect.origin * scale, rect.size * scale};
}

bool FarmWindow::isTappedOutside(const engine::TouchSet& touches) const {
    // An empty area means that no tap is outside. Windows below the top one ignore such taps too.
    if (windowRect_ == engine::Rect() || WindowManager::instance()->lastStackWindow() != this) return false;
    // The second tap of two quick ones: the first has just opened the window, or closed it.
    if (getScale() == 0 || isClosing_ || !takesTaps()) return false;
    // The touch is moved to the centre of the screen, where the area has its origin.
    return !windowRect_.contains(touches.first()->getLocation() - NQDefine::getScreenCenter());
}

void FarmWindow::touchesBegan(const engine::TouchSet& touches) { pressedOutside_ = isTappedOutside(touches); }

void FarmWindow::touchesEnded(const engine::TouchSet& touches) {
    // A drag that starts inside and ends outside, or the other way round, does not count.
    if (pressedOutside_ && isTappedOutside(touches)) clickOutsideWindow();
}

bool FarmWindow::onBackKey() {
    // Until a window that came by itself has opened, the key stops here with true and does not
    // reach Window, provided that the buttons are active.
    return (buttonsController->getIsActive() && !takesTaps()) || Window::onBackKey();
}
