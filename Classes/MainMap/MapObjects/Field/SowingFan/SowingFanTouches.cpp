#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/Layout/Placement.h"

using namespace engine;

// A finger that has come farther than this drags: a tap may shake, and a drag may be slow.
static float longestTap() { return byDevice(20); }
// A dragged tool is tried once in so many points of its way.
static constexpr float kToolStep = 20;

// While the items fly out the map is served first, and has made the touch a click on what lies below them.
static void takeTouchFromMap() {
    MainMap& map = *MainMap::instance();
    map.stopLongPressAnimation();
    map.unselectClickedObject();
    map.resetCurClickedMapObject();
    map.clearLastTouch();
}

// --- One finger at a time ---

void SowingFan::touchesBegan(const TouchSet& touches) {
    if (finger_ && !touches.contains(finger_.get())) return;
    finger_ = touches.first();
    handleTouch(finger_.get());
}

void SowingFan::touchesMoved(const TouchSet& touches) {
    if (finger_ && touches.contains(finger_.get())) handleMoving(finger_.get());
}

void SowingFan::touchesEnded(const TouchSet& touches) {
    if (finger_ && touches.contains(finger_.get())) handleEnd(std::exchange(finger_, {}).get());
}

// --- What it does ---

void SowingFan::handleTouch(const Touch* touch) {
    // The interface, which would say so at the beginning of a touch, is about to be locked.
    ButtonsController::setAlreadyReacted(false);
    pressPoint_ = touch->getLocation();
    lastToolPoint_.reset();
    dragging_ = false;

    AButton* button = itemButtons_->castTouchedButton(touch->getLocation());
    if (!button) button = slotButtons_->castTouchedButton(touch->getLocation());
    pressedItem_ = dynamic_cast<SowingButton*>(button);
    if (!button && !isPriceAt(touch->getLocation())) return hideSowingFan();
    takeTouchFromMap();
    lockMapClicking(true);
    lockInterface(true);
}

void SowingFan::handleMoving(const Touch* touch) {
    if (!pressedItem_) return;
    if (mode_ == Mode::LongPress) {
        // As with any button, sliding off it takes the press back.
        pressedItem_->processTouchMove(touch->getLocation());
        return;
    }
    const Point step = dragging_ ? touch->getDelta() : touch->getLocation() - pressPoint_;
    if (!dragging_ && step.length() > longestTap() && pressedItem_->getTool() != ToolNextPage) {
        dragging_ = true;
        enableSowingMode();
    }
    // A quick flick may be over with this one move.
    checkShowPreviewPlacingRecipe(touch->getLocation());
    if (!dragging_) return;
    pressedItem_->setPosition(pressedItem_->getPosition() + step / getScale());
    if (mode_ == Mode::Object) strokeTo(touch);
}

// A quick finger leaps over whole beds between two events: the tool goes all the way.
void SowingFan::strokeTo(const Touch* touch) {
    const Point end = touch->getLocationInView();
    const Point way = end - lastToolPoint_.value_or(end);
    if (lastToolPoint_ && way.length() <= kToolStep) return;
    lastToolPoint_ = end;
    const float steps = std::max(std::floor(way.length() / kToolStep), 1.0f);
    for (float left = steps - 1; left >= 0 && !isClosed(); --left)
        touchOject(Touch::create(touch->getId(), end - way * (left / steps)));
}

// The ground counts first, also where a roof hides it. A plant that hangs over it is meant where there is
// nothing to do on the ground.
void SowingFan::touchOject(const Touch* touch) {
    MainMap& map = *MainMap::instance();
    const BaseMapObject* touched = map.getClickedMapObject(touch, &sameKindObjects_);
    if (!touched || !hasWorkFor(*touched)) {
        const BaseMapObject* const seen = map.getSeenObject(touch->getLocation());
        if (seen && hasWorkFor(*seen)) touched = seen;
    }
    const CellPlaceholder* const cell = touched ? touched->getCellPlaceholder() : nullptr;
    if (!cell) return;
    for (const Ref<BaseMapObject>& object : cell->getCopyOfAllPlaceholderObjects()) {
        if (!isClosed()) tryApplyTool(object->getObjectId());
    }
}

bool SowingFan::hasWorkFor(const BaseMapObject& object) const {
    const RecordPtr current = getCurrentData();
    const RecordPtr record = object.getObjectData();
    if (!current || !record || record->typeChoice != current->typeChoice) return false;
    const FanTool tool = pressedItem_->getTool();
    if (tool != ToolHarvest && tool != ToolSow) return true;
    for (int slot = 1; slot <= record->getSlotsCount(); ++slot) {
        if (tool == ToolHarvest ? record->isSlotReady(slot) : record->isSlotEmpty(slot)) return true;
    }
    return false;
}

void SowingFan::handleEnd(const Touch* touch) {
    const bool wasDragging = std::exchange(dragging_, false);
    lockInterface(false);
    if (mode_ == Mode::Object && wasDragging) {
        // The end of the way may be shorter than a step.
        if (lastToolPoint_ != touch->getLocationInView()) touchOject(touch);
        return hideSowingFan();
    }

    if (mode_ == Mode::Production) {
        handleQueueButton(slotButtons_->castPressedButton(touch->getLocation()));
        if (isClosed()) return;
        reposSowingFanToDefault();
    }
    handlePressedButton(dynamic_cast<SowingButton*>(itemButtons_->castPressedButton(touch->getLocation())));
    if (isClosed()) return;
    if (pressedItem_) pressedItem_->setIsLocked(false);
    checkToSowPreview();
    pressedItem_ = nullptr;
}

void SowingFan::handlePressedButton(const SowingButton* item) {
    if (!item) return;
    switch (item->getTool()) {
    case ToolRotate:
        return rotateCurrentObject();
    case ToolPutAway:
        return putAwayCurrentObject();
    case ToolDelete:
        return deleteCurrentObject();
    case ToolNextPage:
        pressedItem_ = nullptr;
        removeAllButtonsFromFan();
        return showNextPage();
    default:
        if (mode_ != Mode::Object) return;
        tryApplyTool(currentObjectId_);
        hideSowingFan();
    }
}
