/*
 * Builds a balloon with a speaking figure and lets a tap end it. The figure stands still until
 * windowOpened. A tap counts if its start and its end both come while the bubble takes touches; it
 * then gives up the singleton, closes the window and, with advance_, asks for the next step.
 */
#include "Classes/Tutorial/TutorialBubble.h"

#include "Classes/Dialog/Portrait.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/NQDefine.h"

#include <utility>

void TutorialBubble::show(int guestId, const std::string& text, bool advance, Side side) {
    TutorialManager::instance()->closeTutorialWindows();
    TutorialBubble* const bubble = instance();
    bubble->initialize(guestId, text, advance, side);
    showOrDiscard(bubble);
}

void TutorialBubble::initialize(int guestId, const std::string& text, bool advance, Side side) {
    advance_ = advance;
    // The sign mirrors the whole layout. On a screen 1000 wide at window scale 1, the figure
    // stands at -300 for Left and at 300 for Right, with balloon and text on the other side of the
    // middle.
    const float toTheRight = side == Left ? 1 : -1; // of the figure
    figure_ = addPortrait(this, guestId < 1 ? "anim_courier" : portraitOfGuest(guestId),
                          at(NQDefine::width() / getWindowScale() * -0.3f * toTheRight, 0).whole().z(-10));
    if (figure_) {
        figure_->isPaused = true;
        figure_->setScaleX(toTheRight);
    }

    const engine::Size size{byDevice(1338, 669, 335), byDevice(420)};
    auto* const balloon = addTo(this, GroupSpriteBalloon::create(size, BubbleTailDown),
                                at(size.width / 7.5f * toTheRight, size.height * 0.8f));
    balloon->moveTailTo(size.width / -2.35f);
    balloon->setScaleX(toTheRight);
    HtmlLabel* const label = addLabel(this, centered(text), Font::Description, at(0, 0).anchor(0.5f, 1),
                                      size.width - byDevice(200));
    // The label hangs from its top edge, so half its height is added to center it there, however
    // many lines it has.
    label->setPosition(
        {size.width * 0.125f * toTheRight, byDevice(532) * 0.65f + label->getRealLabelHeight() / 2});
}

void TutorialBubble::windowOpened() {
    if (figure_) figure_->isPaused = false;
    FarmWindow::windowOpened();
}

void TutorialBubble::clcClose(Node* sender) {
    removePortrait(figure_);
    FarmWindow::clcClose(sender);
}

bool TutorialBubble::takesTouches() const {
    const WindowManager& windows = *WindowManager::instance();
    return getIsOpened() && buttonsController->getIsActive() && !getIsClosing() && !closed &&
           !windows.haveWindow("Rate") && !windows.haveWindow("RateFeedback");
}

void TutorialBubble::touchesBegan(const engine::TouchSet&) {
    // A touch that began before the bubble was ready leaves no mark, so its end doesn't close the
    // bubble.
    if (takesTouches()) isTouchStarted_ = true;
}

void TutorialBubble::touchesEnded(const engine::TouchSet&) {
    if (!takesTouches() || !std::exchange(isTouchStarted_, false)) return;
    // Closing may drop the last other reference, and advance_ is still read afterwards.
    const engine::Ref<TutorialBubble> hold(this);
    // The next step may open the next bubble.
    resetInstance();
    disableButtons();
    Window::clcClose(this);
    WindowManager::instance()->removeDelegate(this);
    if (advance_) TutorialManager::instance()->showNextStep();
}
