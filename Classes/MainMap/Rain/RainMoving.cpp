/*
 * Moves the rain cloud over the map in two ways: in random drifts with a pause after each, and
 * under the finger that holds it. Both go through moveOnDelta, which keeps lastTarget_ and tilt_
 * in step with the move and ends in onMoveComplete, where the next drift is scheduled. While
 * finger_ is set, no new drift starts. A grab therefore clears away the running drift and the
 * waiting call, and a release empties finger_ before it asks for the next drift.
 */
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/input/TouchDispatcher.h"

#include <algorithm>

// How the cloud drifts, and how it is dragged.

using engine::Point;

static constexpr int kMoveTag = 12345;
static constexpr int kTouchPriority = -1010;
// Points a second, as an average over a drift: 150 points take 10 seconds.
static constexpr float kSpeed = 15;
static constexpr float kMostTilt = 8;
static constexpr float kShortestMove = 100;
static constexpr float kLongestMove = 350;
// Bounds the search for a drift, since a cloud far outside the box may have no offset that leads
// into it.
static constexpr int kMostDraws = 30;
// The part of the screen at each edge into which it is not dragged.
static constexpr float kScreenMargin = 0.1f;

// In the map layer.
static engine::Rect roamingBox() {
    // Each of the four cells gives one edge of the box: (9, 4) the left, (98, 11) the bottom, (74,
    // 131) the right and (-6, 102) the top.
    const Point bottomLeft{MainMapModel::positionOf({9, 4}).x, MainMapModel::positionOf({98, 11}).y};
    const Point topRight{MainMapModel::positionOf({74, 131}).x, MainMapModel::positionOf({-6, 102}).y};
    return {bottomLeft.x, bottomLeft.y, topRight.x - bottomLeft.x, topRight.y - bottomLeft.y};
}

static bool isInterfaceLocked() {
    const MainMapInterface* const hud = MainMapInterface::existing();
    return hud && hud->getLockMapInterface();
}

// The shop and the friends' bar leave the interface unlocked.
static bool isUnderPanel(Point onScreen) {
    const MainMapInterface* const hud = MainMapInterface::existing();
    return hud && !hud->showsButtonsAt(onScreen);
}

static Point awayFromEdges(Point onScreen) {
    // On a screen 1000 wide, x is kept between 100 and 900.
    const auto clamped = [](float place, float extent) {
        return std::clamp(place, kScreenMargin * extent, (1 - kScreenMargin) * extent);
    };
    return {clamped(onScreen.x, NQDefine::width()), clamped(onScreen.y, NQDefine::height())};
}

static void tellRainLesson(bool isHeld) {
    TutorialManager& tutorial = *TutorialManager::instance();
    if (tutorial.isActive() && !UserController::instance()->getIsRainShown()) tutorial.onCloudTouch(isHeld);
}

// --- Drifting ---

Point Rain::getNextMovePoint() const {
    // The result is an offset from where the cloud is now, not a place. Without a holder it is
    // zero.
    const CellPlaceholder* const holder = getHolder();
    if (!holder) return {};
    const engine::Rect box = roamingBox();
    // The cloud's position is relative to its holder, but the box is in the map layer, so the two
    // positions are added.
    const Point here = holder->getPosition() + getPosition();
    for (int draw = 0; draw < kMostDraws; ++draw) {
        // A fraction of 0.4 gives 100 + 250 * 0.4 = 200 points.
        const float length = kShortestMove + (kLongestMove - kShortestMove) * randomFraction();
        const Point offset = Point{length, 0}.rotated(360 * randomFraction());
        if (box.contains(here + offset)) return offset;
    }
    // It was dragged far out.
    return (box.origin.midpoint({box.maxX(), box.maxY()}) - here).normalized() * kLongestMove;
}

void Rain::moveOnDelta(Point delta, bool immediately) {
    // Taken before a running drift is stopped, because after the jump to lastTarget_ below, the
    // delta would count from there and not from where the cloud is seen.
    const Point target = getPosition() + delta;
    if (getActionByTag(kMoveTag)) {
        stopActionByTag(kMoveTag);
        setPosition(lastTarget_);
    }
    lastTarget_ = target;
    // The x of a unit vector lies between -1 and 1, so a move to the right leans by up to 8, one
    // to the left by up to -8, and one straight up or down not at all.
    tilt_ = kMostTilt * delta.normalized().x;
    if (immediately) {
        setPosition(target);
        onMoveComplete();
    } else {
        // The control points lie on the start and on the end, so the path is straight, and the
        // cloud gathers speed and slows down along it.
        auto* const drift = engine::BezierTo::create(delta.length() / kSpeed, getPosition(), target, target);
        runAction(
            engine::Sequence::create({drift, engine::Call::create([this](Node*) { onMoveComplete(); })}))
            ->setTag(kMoveTag);
    }
    // This moves nothing here, but keeps reorderZ running.
    moveToPoint(delta, kSpeed);
}

// A drag comes through here at each step too, but then finger_ is set and nothing is scheduled.
// Otherwise the cloud rests for 1 to 3 seconds.
void Rain::onMoveComplete() {
    tilt_ = 0;
    lastTarget_ = getPosition();
    if (phase_ > 0 && !finger_) callLater(1 + 2 * randomFraction(), this, &Rain::moveToNextPoint);
}

void Rain::moveToNextPoint() {
    if (isRoaming_ && !finger_) moveOnDelta(getNextMovePoint(), false);
}

// --- Dragging ---

void Rain::addToTouchDispather() { engine::TouchDispatcher::instance().addReceiver(this, kTouchPriority); }

AButton* Rain::getObjectButton() const { return getButtons()->getButtonByTag(getObjectId()); }

// Only the picture is raised and shrunk. The node's own position, from which a drag is reckoned,
// stays as it is.
void Rain::touchCloud(bool grabbed) {
    SkeletAnimation& cloud = *getAnimation();
    cloud.setPosition({0, grabbed ? 0.3f * visibleFrame().size.height : 0});
    cloud.setScale(grabbed ? 0.8f : 1);
    cloud.setSkipFramesCount(grabbed ? 2 : 0);
}

void Rain::touchesBegan(const engine::TouchSet& touches) {
    if (!isInterfaceLocked() && !isUnderPanel(touches.first()->getLocation())) handleTouch(touches.first());
}

void Rain::touchesMoved(const engine::TouchSet& touches) {
    if (!isInterfaceLocked() && touches.contains(finger_.get())) handleMoving();
}

// Unlike the other two, this does not ask whether the interface is locked. A lock that comes
// during a drag would otherwise leave finger_ set and the map unable to scroll.
void Rain::touchesEnded(const engine::TouchSet& touches) {
    if (touches.contains(finger_.get())) handleEnd();
}

void Rain::handleTouch(engine::Touch* touch) {
    // One finger at a time: a second one is ignored until the first is lifted.
    if (finger_ || !getButtons()->castTouchedButton(touch->getLocation())) return;
    finger_ = touch;
    touchCloud(true);
    const CellPlaceholder* const holder = getHolder();
    if (!holder) return;
    finishMoving();
    stopAllActions();
    // A call still waiting could outlast a short grab and start a second drift after handleEnd has
    // started one.
    cancelCalls(this, &Rain::moveToNextPoint);
    tilt_ = 0;
    lastTarget_ = getPosition();
    MainMap& map = *MainMap::instance();
    // Where in the cloud the finger took hold. With the finger at x 500 in the layer, the holder
    // at 400 and the cloud at 60, it is 40. When the finger reaches 530, handleMoving gets 530 -
    // 40 - 400 - 60 = 30 as the delta.
    grabOffset_ = map.toLocal(touch->getLocation()) - holder->getPosition() - getPosition();
    map.setLockMapScrolling(this, true);
    tellRainLesson(true);
}

void Rain::handleMoving() {
    const CellPlaceholder* const holder = getHolder();
    if (!holder) return;
    MainMap& map = *MainMap::instance();
    const Point finger = awayFromEdges(finger_->getLocation());
    moveOnDelta(map.toLocal(finger) - grabOffset_ - holder->getPosition() - getPosition(), true);
    // After the move, so that the cell is read from the new position.
    reorderZ();
    map.followMapToMovingObject(finger);
}

void Rain::handleEnd() {
    // Must come first, because moveToNextPoint does nothing while a finger is held.
    finger_ = {};
    getObjectButton()->processRelease({});
    touchCloud(false);
    tilt_ = 0;
    MainMap::instance()->setLockMapScrolling(this, false);
    moveToNextPoint();
    tellRainLesson(false);
}
