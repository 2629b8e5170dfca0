#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/MainMap/MapObjects/WhatIsMeant.h"
#include "Classes/Tutorial/LessonWindows.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Tint.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/sprite/RadialTimer.h"

#include <ranges>

using namespace engine;

static constexpr int kTouchPriority = -980;
static constexpr float kRingDelay = 0.2f;
static constexpr float kRingTime = 0.5f;
// An object that is not as wide as that on the screen can be missed by a finger.
static constexpr float kFinger = 80;
// How far, on the map, a sign or a plant may reach beyond the frame of what it belongs to.
static constexpr float kOverhang = 60;

static bool takesClicks(const BaseMapObject& object) {
    if (object.getNeedIgnoreClick()) return false;
    return UserController::instance()->getIsUserFarm() || !object.ignoreClickIfNotUsersObject();
}

// Whether the first is drawn in front. Both must stand on cells.
static bool buttonZComporator(const BaseMapObject& object, const BaseMapObject& other) {
    const auto depth = [](const BaseMapObject& of) {
        return std::tuple(of.getCellPlaceholder()->getZOrder(), of.getZOrder(), of.getObjectId());
    };
    return depth(object) > depth(other);
}

// Whether it stands before the locked land of that cell.
static bool hides(const BaseMapObject& object, const CellPlaceholder& landCell) {
    return !object.isLand() && object.getCellPlaceholder()->getZOrder() > landCell.getZOrder();
}

// The part of the map in which things are that can reach to that point of the screen.
static Rect surroundingsOf(Point point, const MainMap& map) {
    return {map.toLocal(point) - Point{kOverhang, kOverhang}, {2 * kOverhang, 2 * kOverhang}};
}

// The foremost of the objects whose buttons are at that point of the screen.
static BaseMapObject* foremostObjectAt(Point point, const MainMap& map,
                                       const MainMap::Controllers& controllers,
                                       bool (*accepts)(const BaseMapObject&)) {
    const Rect surroundings = surroundingsOf(point, map);
    BaseMapObject* foremost = nullptr;
    for (const ButtonsController* const controller : controllers) {
        auto* const object = static_cast<BaseMapObject*>(controller->getTarget());
        if (!object || !object->getSelfRect().intersects(surroundings)) continue;
        if (!object->isHitAt(point) || !accepts(*object)) continue;
        if (!foremost || buttonZComporator(*object, *foremost)) foremost = object;
    }
    return foremost;
}

// --- Which object is meant ---

BaseMapObject* MainMap::getClickedMapObject(const Touch* touch, const Controllers* controllers) const {
    const CellPlaceholder* const cell = touch ? getCellAtScreenPos(touch->getLocation()) : nullptr;
    if (!cell) return nullptr;
    BaseMapObject* const owner = cell->getPlaceholderOwner();
    if (owner && !owner->getNeedIgnoreClick()) return owner;
    return foremostObjectAt(touch->getLocation(), *this, controllers ? *controllers : controllers_,
                            [](const BaseMapObject&) { return true; });
}

BaseMapObject* MainMap::getSeenObject(Point point) {
    const Rect surroundings = surroundingsOf(point, *this);
    for (const Ref<Node>& child : getNearbyChildren() | std::views::reverse) {
        const auto* const cell = dynamic_cast<const CellPlaceholder*>(child.get());
        if (!cell || cell == rainHolder_ || !cell->isVisible() || !cell->showsAnythingIn(surroundings))
            continue;
        for (const Ref<Node>& thing : cell->getChildren() | std::views::reverse) {
            auto* const object = dynamic_cast<BaseMapObject*>(thing.get());
            // Land lies below all others, and is found by its cells.
            if (!object || object->isLand() || !object->showsAt(point)) continue;
            BaseMapObject& meant = whatIsMeantBy(*object);
            if (!meant.getNeedIgnoreClick()) return &meant;
        }
    }
    return nullptr;
}

bool MainMap::isSmallOnScreen(const BaseMapObject& object) const {
    return object.getSelfRect().size.width * getMapScale() < byDevice(kFinger);
}

bool MainMap::isAllowed(const BaseMapObject& object) const {
    return !allowedObjectIds_ || allowedObjectIds_->contains(object.getObjectId());
}

BaseMapObject* MainMap::findTouchedObject(Point point) {
    BaseMapObject* const byPlace = findObjectByPlace(point);
    if (isMoving()) return byPlace;
    // The newspaper's bubble floats over whatever stands behind the letterbox.
    NewspaperMapObject* const newspaper = NewspaperMapObject::existing();
    if (newspaper && newspaper->isAlertAt(point)) return newspaper;
    BaseMapObject* const seen = getSeenObject(point);
    if (!seen || !takesClicks(*seen) || !isAllowed(*seen)) return byPlace;
    // The finger need not meet the cloud's picture, nor that of a lamp post, to mean it.
    const bool isEasilyMissed =
        byPlace && (byPlace->getCellPlaceholder() == rainHolder_ || isSmallOnScreen(*byPlace));
    return isEasilyMissed && buttonZComporator(*byPlace, *seen) ? byPlace : seen;
}

BaseMapObject* MainMap::findObjectByPlace(Point point) const {
    const CellPlaceholder* const cell = getCellAtScreenPos(point);
    BaseMapObject* object = cell ? cell->getPlaceholderOwner() : nullptr;
    BaseMapObject* const moving = isMoving() ? movingObject_.get() : nullptr;
    if (!object && moving && moving->isClickedMovingObjectCell(cell)) object = moving;
    if (object && !takesClicks(*object)) object = nullptr;
    if (object && !object->isLand()) return object;
    BaseMapObject* const seen = processMapButtonClick(point);
    return object && (!seen || !hides(*seen, *cell)) ? object : seen;
}

BaseMapObject* MainMap::processMapButtonClick(Point point) const {
    BaseMapObject* const object = foremostObjectAt(point, *this, controllers_, takesClicks);
    if (!object) return nullptr;
    // The crown of a tree on locked land may reach over the player's own.
    BaseMapObject& meant = whatIsMeantBy(*object);
    return takesClicks(meant) ? &meant : object;
}

void MainMap::mapObjectButtonPushed(AButton* button) { pushedButtons_.emplace_back(button); }

void MainMap::clecnupButtonsCast() {
    for (const WeakRef<AButton>& button : std::exchange(pushedButtons_, {})) {
        if (button) button.get()->processRelease({});
    }
}

// --- Locks ---

void MainMap::enableMapObject(int objectId, bool enable) {
    if (objectId == 0) {
        allowedObjectIds_ = enable ? std::nullopt : std::optional(std::set<int>());
    } else if (enable && allowedObjectIds_) {
        allowedObjectIds_->insert(objectId);
    }
    for (ButtonsController* const controller : controllers_) controller->setButtonEnabled(objectId, enable);
}

void MainMap::setLockMapClicking(const Node* node, bool lock) {
    if (lock) {
        clickLocks_.insert(node);
    } else {
        clickLocks_.erase(node);
    }
}

bool MainMap::canTouchMainMap() const { return !isLessonOpen(); }

bool MainMap::isLockedByOthers() {
    MainMapInterface* const hud = MainMapInterface::existing();
    return getLockMapClicking() || (hud && hud->getLockMapInterface() && !hud->isLockedOnlyByTarget(this));
}

void MainMap::releaseLocks() {
    stopLongPressAnimation();
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->setLockMapInteface(this, false);
    setLockMapScrolling(this, false);
}

// --- The ways in ---

void MainMap::registerTouches() { TouchDispatcher::instance().addReceiver(this, kTouchPriority); }

// An open panel hands on to the map what it does not need of a touch.
void MainMap::touchesBegan(const TouchSet& touches) {
    if (isLockedByOthers() || MainMapInterface::isPanelOpen()) return;
    isOwnGesture_ = true;
    touchesBeganRedirect(touches);
}

void MainMap::touchesMoved(const TouchSet& touches) {
    if (!isLockedByOthers() && !MainMapInterface::isPanelOpen()) touchesMovedRedirect(touches);
}

void MainMap::touchesEnded(const TouchSet& touches) {
    if (isLockedByOthers()) {
        clearLastTouch();
        abandonGesture();
    } else if (MainMapInterface::isPanelOpen()) {
        abandonGesture();
    } else {
        touchesEndedRedirect(touches);
    }
}

void MainMap::touchesCancelled(const TouchSet& touches) {
    dropPurchase();
    isLockedByOthers() ? touchesEnded(touches) : touchesEndedRedirect(touches);
}

// While a finger carries something, the others mean nothing: null.
Touch* MainMap::getMeantTouch(const TouchSet& touches) const {
    if (!isCarrying() || !lastTouch_) return touches.first();
    return touches.contains(lastTouch_.get()) ? lastTouch_.get() : nullptr;
}

void MainMap::touchesBeganRedirect(const TouchSet& touches) {
    MainMapLayer::touchesBegan(touches);
    Touch* const touch = getMeantTouch(touches);
    if (touch && !isMultitouch()) handleTouch(touch);
}

void MainMap::touchesMovedRedirect(const TouchSet& touches) {
    MainMapLayer::touchesMoved(touches);
    if (Touch* const touch = getMeantTouch(touches)) handleMoving(touch);
}

void MainMap::touchesEndedRedirect(const TouchSet& touches) {
    MainMapLayer::touchesEnded(touches);
    if (Touch* const touch = getMeantTouch(touches)) handleEnd(touch);
}

// --- A finger on the farm ---

void MainMap::handleTouch(Touch* touch) {
    if (!canTouchMainMap()) return;
    lastTouch_ = touch;
    if (ButtonsController::isAlreadyTouched()) return;
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->setLockMapInteface(this, true);
    lastTouchPoint_ = touchStart_ = touch->getLocation();
    isMapDraggingStarted_ = false;
    // A long press also lifts what may only be stored or thrown away.
    if (!isMoving()) putBackMovingObject();

    Ref<BaseMapObject> object = findTouchedObject(touchStart_);
    // One that is switched off counts as grass.
    if (object && !isAllowed(*object)) object = nullptr;
    grabAt(object.get(), touchStart_);
    clickObject(object.get());
    if (isMoving() && object && object == movingObject_.get()) applyStartOffsetForMovingObject();
}

void MainMap::clickObject(BaseMapObject* object) {
    clickedObject_ = object;
    if (isMoving()) return clickWhileMoving(object);
    if (!object) return;
    object->setColor(kSelectedColor);
    if (!object->haveLongPressAction() || !getIsMoveObjectAllowed()) return;
    // A neighbour's trees and market take taps, but are not the visitor's to move.
    if (!UserController::instance()->getIsUserFarm()) return;
    Action* const longPress = runAction(
        Sequence::create({Delay::create(kRingDelay), Call::create([this](Node*) { startLongPressRing(); }),
                          Delay::create(kRingTime), Call::create([this](Node*) { onLongPress(); })}));
    longPress->setTag(kLongPressTag);
}

void MainMap::handleMoving(Touch* touch) {
    if (!touch || !canTouchMainMap()) return;
    lastTouch_ = touch;
    const float threshold = NQDefine::choose(20.0f, 10.0f, 5.0f);
    if (!isMapDraggingStarted_ && touch->getLocation().distance(touchStart_) > threshold) {
        isMapDraggingStarted_ = true;
        stopLongPressAnimation();
        if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    }
    if (!isMoving() || !clickedObject_) return;
    // What has only been lifted stays where it is until the finger goes somewhere.
    if (!isMapDraggingStarted_ && !isMovingNewObject()) return;
    const Point carriedTo = touch->getLocation() + startOffset_;
    carryMovingObject(carriedTo);
    followMapToMovingObject(carriedTo);
}

void MainMap::handleEnd(Touch* touch) {
    if (!canTouchMainMap()) return abandonGesture();
    releaseLocks();
    // What is not paid for yet is bought or dropped: it must not get the fan that would put it away.
    if (!isMapDraggingStarted_ && !isMovingNewObject()) {
        endTap(touch);
    } else if (isMoving()) {
        endCarrying();
    } else {
        unselectClickedObject();
    }
    forgetGesture();
}

void MainMap::endTap(Touch* touch) {
    CellPlaceholder* const cell = getCellUnderMovingObject();
    if (cell && !movingObject_.get()->canPlaceWholeObjectAtPlaceholder(cell)) guardWrongObjectPlacing();
    if (isMoving()) return reopenFanOfMovingObject();
    unselectClickedObject();
    const Ref<BaseMapObject> object = clickedObject_.get();
    if (object && object->getCellPlaceholder() && !ButtonsController::isAlreadyReacted())
        object->onClick(touch);
}

// Something has come between the finger and the map: nothing is clicked, and nothing stays locked.
void MainMap::abandonGesture() {
    if (!isOwnGesture_) return;
    releaseLocks();
    unselectClickedObject();
    forgetGesture();
}

void MainMap::forgetGesture() {
    dayNightHold_.reset();
    resetCurClickedMapObject();
    isMapDraggingStarted_ = false;
    isOwnGesture_ = false;
    clecnupButtonsCast();
    clearLastTouch();
}

void MainMap::setClickedObject(BaseMapObject* object) {
    if (isMoving()) finishMovingObjectAtCurrentPos();
    // What could not be put down there must not stay in the air.
    putBackMovingObject();
    clickedObject_ = object;
    startOffset_ = lift_ = {};
}

void MainMap::unselectClickedObject() {
    if (!isMoving() && clickedObject_) clickedObject_.get()->setColor(kNormalColor);
}

// --- The long press ---

void MainMap::startLongPressRing() {
    if (!clickedObject_ || !clickedObject_.get()->getCellPlaceholder()) return;
    MainMapInterface* const hud = MainMapInterface::existing();
    Node* const holder = hud ? hud->getLongPressNode() : nullptr;
    if (!holder) return;
    holder->removeAllChildren();
    RadialTimer* const ring = RadialTimer::create(makePicture(hud->getBatch(), "round_progress_full.png"));
    addTo(holder, ring, at(holder->toLocal(lastTouchPoint_)));
    ring->runAction(ProgressFromTo::create(kRingTime, 0, 100));
    longPressRing_ = ring;
}

void MainMap::onLongPress() {
    stopLongPressAnimation();
    const BaseMapObject* const object = clickedObject_.get();
    if (!object || !object->haveLongPressAction() || isLockedByOthers()) {
        unselectClickedObject();
        return resetCurClickedMapObject();
    }
    SowingFan::instance()->showLongPressMode(object->getObjectId(), true);
    processLongPressAction();
}

void MainMap::stopLongPressAnimation() {
    stopActionByTag(kLongPressTag);
    if (Node* const ring = longPressRing_.get()) ring->removeFromParent();
}
