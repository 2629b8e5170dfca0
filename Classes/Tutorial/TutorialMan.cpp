/*
 * Shows a speaker as two parts that live in different places: a figure hung into a cell of the
 * map, and a balloon with a label inside this window. addSpeaker builds both, setWords measures
 * the figure on the screen and puts the balloon beside its head, and update shifts the balloon
 * each frame when tools are in the way. Touches pass a row of checks and then either open the
 * longer text or go to TutorialManager with the kind set along with the words. As the map holds
 * the figure, each way of closing has to take it off the map separately.
 */
#include "Classes/Tutorial/TutorialMan.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Tutorial/LessonWindows.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Point;
using engine::Size;

static Size balloonSize() { return {byDevice(669, 334.5f, 167.5f), byDevice(230)}; }

// One lock is the tutorial's own.
static bool isScrollingLockedByOthers() {
    // A single lock doesn't count, so touches still get through while only the tutorial holds the
    // map.
    return MainMap::instance()->getLockMapScrollingTargets().size() >= 2;
}

// He and the map are in use together.
static bool isCovered(const TutorialMan* speaker) {
    const Window* const inUse = WindowManager::instance()->lastActiveWindow();
    // With no active window at all, nothing covers him.
    return inUse && inUse != speaker && inUse != MainMapInterface::existing();
}

// On the screen.
static std::vector<engine::Rect> framesOfTools() {
    constexpr float withPlate = 1.2f; // at the upper right
    std::vector<engine::Rect> frames;
    const SowingFan* const fan = SowingFan::existing();
    if (!fan) return frames;
    // Only the size grows, not the corner: a tool of 100 by 50 gives a frame of 120 by 60 that
    // reaches further up and right.
    for (const SowingButton* const tool : fan->getItems())
        frames.push_back(tool->getWorldTransform().apply({{}, tool->getContentSize() * withPlate}));
    return frames;
}

TutorialMan::TutorialMan() { scheduleUpdate(); }

TutorialMan::~TutorialMan() { removeMan(); }

TutorialMan* TutorialMan::create(const char* animationName, Point cell, int guestId) {
    auto* const speaker = new TutorialMan;
    // Everything is built before the window is shown, because update and the touch methods use the
    // balloon and label without a null check.
    speaker->addSpeaker(animationName, cell, guestId);
    return showOrDiscard(speaker) ? speaker : nullptr;
}

// --- The figure ---

void TutorialMan::addSpeaker(const char* animationName, Point cell, int guestId) {
    figure_ = SkeletAnimation::create(animationName);
    // Without an animation the window still opens; the methods that need the figure then return
    // early.
    if (figure_) figure_->playAnimation("idle_1", false);
    guestId_ = guestId;
    moveMan(cell);
    // The bubble must exist before hideWords, which dereferences both of its parts.
    createBubble();
    hideWords();
}

void TutorialMan::moveMan(Point cell) {
    if (!figure_) return;
    const int x = static_cast<int>(cell.x);
    const int y = static_cast<int>(cell.y);
    // The new place is looked up before the figure leaves the old one, so a cell without a
    // placeholder leaves him where he stood. Fractions are cut off: 12.7 becomes 12.
    CellPlaceholder* const placeholder = MainMapModel::instance()->getPlaceholderAtPos(x, y);
    if (!placeholder) return reportError(formatString("Can't get plceholder at pos %d %d", x, y));
    figure_->removeFromParent(false);
    placeholder->addChild(figure_.get());
}

void TutorialMan::removeMan() {
    // Can be called repeatedly: closing the window and then destroying it both come through here,
    // and the second call finds null.
    if (figure_) figure_->removeFromParent();
    figure_ = nullptr;
}

engine::Rect TutorialMan::figureRect() const {
    const Node* const placeholder = figure_ ? figure_->getParent() : nullptr;
    if (!placeholder || !placeholder->getParent()) return {};
    const engine::Rect frame = figure_->frame();
    const float zoom = MainMap::instance()->getMapScale();
    const Size size = frame.size * zoom;
    // The frame's origin is used as the offset of the figure's middle, so half the size is taken
    // off to get the corner. A frame of 160 by 320 at zoom 0.5 is 80 by 160 on the screen; with
    // its middle at (500, 300) the corner is (460, 220).
    const Point middle = figure_->anchoredToWorld({}) + frame.origin * zoom;
    return {middle - middleOf(size), size};
}

// --- His words ---

void TutorialMan::createBubble() {
    const Size size = balloonSize();
    balloon_ = addTo(this, GroupSpriteBalloon::create(size, BubbleTailDown), at(0, 0));
    label_ = addLabel(this, "", Font::Description, at(0, 0), size.width - byDevice(60));
}

void TutorialMan::placeBalloon() {
    const engine::Rect figure = figureRect();
    if (figure == engine::Rect()) return;
    const Size size = balloonSize();
    const Point head = figure.origin + Point{figure.size.width / 2, figure.size.height};
    const Point halfOfScreen = NQDefine::center() / getWindowScale();
    // How far the balloon's middle may lie from the middle of the screen with the balloon still
    // wholly visible. It must not be negative, or the clamps below would get a lower bound above
    // the upper one.
    const Point reach = halfOfScreen - middleOf(size);
    const Point above = head / getWindowScale() - halfOfScreen + Point{0, size.height * 0.85f};
    // Away from the middle of the screen, where the tools appear, if there is room.
    const float toTheLeft = size.width / 2.3f;
    const float toTheRight = size.width / 2.75f;
    // For a balloon 669 wide and half a screen of 1024, reach.x is 689.5 and the shifts are about
    // 291 and 243. At -300 he speaks to the left, since -591 is still inside; at -500 that would
    // be -791, so he speaks to the right. At 500 the right side would end at 743, so he speaks to
    // the left.
    const bool speaksToTheLeft =
        above.x < 0 ? above.x - toTheLeft > -reach.x : above.x + toTheRight > reach.x;
    const float aside = speaksToTheLeft ? toTheLeft : toTheRight;
    balloon_->setScaleX(speaksToTheLeft ? -1 : 1);
    // The tail goes back by as much as the balloon moves aside, so that it points at his head. The
    // mirrored scale turns the sign round for the left side.
    balloon_->moveTailTo(-aside);
    wordsPlace_ = {std::clamp(above.x + aside * balloon_->getScaleX(), -reach.x, reach.x),
                   std::clamp(above.y, -reach.y, reach.y)};
    moveWordsTo(wordsPlace_);
}

void TutorialMan::moveWordsTo(Point place) {
    balloon_->setPosition(place);
    label_->setPosition(place);
}

// Out of the way of the tools that he speaks of.
void TutorialMan::update(float) {
    if (!balloon_->isVisible() || SowingFan::isToolDragged()) return;
    const Size size = balloonSize() * getWindowScale();
    const Point corner = NQDefine::center() + wordsPlace_ * getWindowScale() - middleOf(size);
    const std::vector<engine::Rect> tools = framesOfTools();
    // The offset is worked out anew from wordsPlace_ and not from the present position, so shifts
    // don't add up and the words return when the tools are gone.
    const Point offset = tools.empty() ? Point() : offsetToFreePlace({corner, size}, tools);
    moveWordsTo(wordsPlace_ + offset / getWindowScale());
}

void TutorialMan::setWords(const std::string& text, int touchKind, const std::string& moreText,
                           DemoMode mode) {
    moreText_ = moreText;
    mode_ = mode;
    balloon_->setVisible(true);
    label_->setVisible(true);
    if (!figure_ || !figure_->getParent()) return;
    placeBalloon();
    label_->setString(centered(text));
    // Back to full size first, or a long text shown earlier would leave the next one small.
    label_->setScale(1);
    shrinkToFit(label_, balloonSize().width, balloonSize().height - byDevice(24));
    touchKind_ = touchKind;
}

void TutorialMan::hideWords() {
    balloon_->setVisible(false);
    label_->setVisible(false);
    touchKind_ = 0;
}

void TutorialMan::showMoreText() {
    if (mode_ == DemoNone) return TutorialBubble::show(guestId_, moreText_, false);
    TutorialDemoWindow::show(mode_, guestId_, moreText_, false);
}

// --- Touches ---

void TutorialMan::touchesBegan(const engine::TouchSet& touches) {
    // Remembered for the matching touchesEnded. It is set before the other checks, so a touch that
    // stops at a lock or a dragged map can still have its end reported.
    tellsTouchEnd_ = !isLessonOpen() && !isCovered(this);
    const MainMap& map = *MainMap::instance();
    if (!tellsTouchEnd_ || isScrollingLockedByOthers() || map.getIsDragging() || map.getLockMapClicking())
        return;
    if (!getIsOpened()) return;
    if (!buttonsController->getIsActive()) enableButtons();
    if (!moreText_.empty() && figureRect().contains(touches.first()->getLocation())) {
        tellsTouchEnd_ = false;
        showMoreText();
    } else {
        TutorialManager::instance()->onScreenTouchBegin(touchKind_);
    }
}

void TutorialMan::touchesEnded(const engine::TouchSet&) {
    // The flag is cleared as it is read, so one beginning gives at most one end. The kind is that
    // of the words shown now, which may have changed since the touch began.
    if (std::exchange(tellsTouchEnd_, false) && !isScrollingLockedByOthers() && getIsOpened())
        TutorialManager::instance()->onScreenTouchEnd(touchKind_);
}

// --- Closing ---

void TutorialMan::clcClose(Node* sender) {
    // Closing may drop the last other reference, and this object is still needed for
    // removeDelegate.
    const engine::Ref<TutorialMan> hold(this);
    removeMan();
    Window::clcClose(sender);
    WindowManager::instance()->removeDelegate(this);
}

void TutorialMan::safeRemove() {
    removeMan();
    FarmWindow::safeRemove();
}
