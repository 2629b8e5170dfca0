/*
 * A map object is carried here from the long press until it is put down, bought, put back or
 * thrown away. processLongPressAction lifts it and remembers its cell and flip; carryMovingObject
 * then shifts its lifted placeholders from cell to cell, and endCarrying decides what follows. A
 * new object, whose record is not yet placed, is acquired or discarded at once, while a placed one
 * stays lifted until a tap settles it. movingObject_ ties the steps together, and resetMoving
 * clears what they share.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Tint.h"

using namespace engine;

static constexpr Color kCannotPlaceColor{255, 120, 120};
// The part of the screen, at each edge, in which a carried object takes the map along.
static constexpr float kFollowingEdge = 0.2f;

// Not the opposite of isOwned: an object without a record is neither new nor owned. Code that must
// also catch such objects asks for !isOwned.
static bool isNew(const BaseMapObject& object) {
    const auto record = object.getObjectData();
    return record && !record->getIsPlaced();
}

static bool isOwned(const BaseMapObject& object) {
    const auto record = object.getObjectData();
    return record && record->getIsPlaced();
}

static bool livesInYard(BaseMapObject* object) {
    const auto* const animal = dynamic_cast<YardAnimalMapObject*>(object);
    return animal && animal->getCurrentYard() && animal->getCurrentYard()->isMapObjectPartOfYard(object);
}

// Pays for a new object, or takes it from the storage, and puts it down. Gives whether the rules allow that.
static bool acquire(BaseMapObject& object, const MapObjectDataBase& record, const CellPlaceholder& cell) {
    GameLogic& logic = *GameLogic::instance();
    const bool isStored = record.getIsPaid();
    // A bought animal belongs to the yard that owns the cell, so it gets no cell of its own and
    // fails where there is no yard. An animal from the storage takes the common way below.
    if (!isStored && record.typeChoice == "animal") {
        const BaseMapObject* const yard = cell.getPlaceholderOwner();
        if (!yard || !logic.buyAnimal(record.objectId, yard->getObjectId())) return false;
        object.setMovingMode(false);
        return true;
    }
    // Payment comes first. If it is refused, the object is still in its moving mode, and the
    // caller has to remove it.
    if (!(isStored ? logic.placeFromObjectsStorage(record.objectId) : logic.buyArtikul(record.objectId)))
        return false;
    object.finishMovingModeAtPos(cell.getX(), cell.getY());
    // Only a bought building starts being built; one from the storage is put down as it is.
    if (!isStored && (record.typeChoice == "manufacture" || record.typeChoice == "fabric")) {
        if (auto* const factory = dynamic_cast<ManufactureMapObject*>(&object)) factory->runBuilding();
        object.onClick(nullptr);
    }
    return true;
}

// --- Lifting and carrying ---

void MainMap::processLongPressAction() {
    BaseMapObject* const object = clickedObject_.get();
    const auto record = object ? object->getObjectData() : nullptr;
    if (!record) return;
    // The blinking goes on until resetMoving stops it by its tag.
    Action* const blinking = object->runAction(RepeatForever::create(
        Sequence::create({EaseIn::create(TintTo::create(0.7f, kNormalColor), 1.5f),
                          EaseOut::create(TintTo::create(0.7f, kSelectedColor), 0.5f)})));
    blinking->setTag(kLongPressTag);
    // A placed object that cannot move leaves state_ as it was, so settleMovingObject puts it back
    // instead of finishing the move.
    if (record->canMove() || !record->getIsPlaced()) state_ = State::Moving;
    movingObject_ = object;
    // guardWrongObjectPlacing uses this cell and the flip below to undo a bad move.
    returnCell_ = object->getCellPlaceholder();
    savedFlip_ = record->isFlipped;
    hasLeftEdge_ = !isNew(*object);
    if (isNew(*object)) schedule(&MainMap::dropLostPurchase, 0);
    object->enableMovingMode();
    // The finger now carries the object and must not drag the map too. The lock holds back touches
    // only, so followMapToMovingObject can still scroll.
    setLockMapScrolling(this, true);
    applyStartOffsetForMovingObject();
}

// A tap on the carried object accepts its present cell and flip as the ones to return to, if it
// can stand there. A tap on an animal of a yard takes hold of the carried object again. Any other
// tap tries to put it down.
void MainMap::clickWhileMoving(BaseMapObject* object) {
    BaseMapObject* const moving = movingObject_.get();
    const auto record = moving ? moving->getObjectData() : nullptr;
    if (record && object == moving) {
        CellPlaceholder* const cell = getCellUnderMovingObject();
        if (moving->canPlaceWholeObjectAtPlaceholder(cell)) {
            returnCell_ = cell;
            savedFlip_ = record->isFlipped;
        }
    } else if (moving && livesInYard(object)) {
        clickedObject_ = moving;
        grabAt(moving, lastTouchPoint_);
    } else {
        return finishMovingObjectAtCurrentPos();
    }
    setLockMapScrolling(this, true);
}

void MainMap::grabAt(const BaseMapObject* object, Point finger) {
    const CellPlaceholder* const cell = object ? object->getCellPlaceholder() : nullptr;
    // Finger plus offset gives the middle of the cell, so the object does not jump to the finger.
    // With the cell at (400, 300) and the finger at (410, 290) the offset is (-10, 10), and a
    // finger at (500, 290) then points to (490, 300).
    startOffset_ = cell ? toWorld(cell->getPosition()) - finger : Point();
    lift_ = {};
}

// The object rides up and to the left of the finger, so that it can be seen.
void MainMap::applyStartOffsetForMovingObject() {
    // Set before the early return; resetMoving releases it in either case.
    dayNightHold_.emplace();
    if (!getCellUnderMovingObject() || !returnCell_) return;
    // The further out the zoom, the more cells of lift, up to 3. With a start zoom of 1.11, a
    // scale of 1.11 gives 2 steps and a lift of (-60, 30), while a scale of 0.4 gives 5.55,
    // rounded up to 6 and cut to 3.
    const float steps = std::min(std::ceil(2 * getStartZoom() / getMapScale()), 3.0f);
    lift_ = MainMapModel::positionOf({-steps, 0});
    startOffset_ += lift_;
}

bool MainMap::isMovingNewObject() const { return movingObject_ && isNew(*movingObject_.get()); }

CellPlaceholder* MainMap::getCellUnderMovingObject() const {
    const CellPlaceholder* const lifted =
        movingObject_ ? movingObject_.get()->getMainMovingPlaceholder() : nullptr;
    // Null when nothing is carried, when the object has no lifted placeholder, or when there is no
    // cell below. A cell found here therefore proves that movingObject_ is set, which endCarrying
    // and guardBuyOrTakeFromStorage rely on.
    return lifted ? getCellAtPos(lifted->getPosition()) : nullptr;
}

void MainMap::update(float seconds) {
    MainMapLayer::update(seconds);
    // A finger that rests at the edge keeps what it holds.
    if (isCarrying() && isMapDraggingStarted_) carryMovingObject(lastTouch_->getLocation() + startOffset_);
}

void MainMap::carryMovingObject(Point point) {
    CellPlaceholder* const cell = getCellAtScreenPos(point);
    BaseMapObject* const object = movingObject_.get();
    if (cell && object && cell != object->getCellPlaceholder()) {
        showCanPlaceMovingObject(cell);
        const CellPlaceholder* const lifted = object->getMainMovingPlaceholder();
        if (!lifted) {
            reportErrorAt(kPath, 894, "handleMoving", "Wrong object!");
            return discardMovingObject();
        }
        // The shift is the way from the main lifted placeholder to the target cell, and all the
        // others make the same one, so the object keeps its shape. From (90, -15) to (120, 0) it
        // is (30, 15).
        object->moveMovingPlaceholders(cell->getPosition() - lifted->getPosition());
    }
}

void MainMap::showCanPlaceMovingObject(CellPlaceholder* cell) {
    BaseMapObject* const object = movingObject_.get();
    if (!cell || !object) return;
    if (object->canPlaceWholeObjectAtPlaceholder(cell)) return object->resume();
    // The pause holds the blinking still, which would otherwise paint over this colour. Once the
    // object can stand again, resume lets the blinking take the colour back.
    object->setColor(kCannotPlaceColor);
    object->pause();
}

void MainMap::followMapToMovingObject(Point point) {
    if (getAreMapObjectsDisabled()) return;
    // The scroll under way ends even if no new one follows, so the map stops once the object
    // leaves the edge.
    cancelMoving();
    // On a height of 640 the edge is 128: a point at 600 gives -128, one at 50 gives 128, and
    // those between give 0.
    const auto scrollFor = [](float place, float extent) {
        const float edge = kFollowingEdge * extent;
        return place > extent - edge ? -edge : place < edge ? edge : 0;
    };
    const float vertical = scrollFor(point.y, NQDefine::height());
    // In a corner the vertical edge wins, so the map never scrolls slantwise.
    const Point offset = vertical != 0 ? Point{0, vertical} : Point{scrollFor(point.x, NQDefine::width()), 0};
    if (offset == Point())
        hasLeftEdge_ = true;
    else if (hasLeftEdge_)
        moveMapToDistance(offset, 1);
}

void MainMap::endCarrying() {
    CellPlaceholder* const cell = getCellUnderMovingObject();
    if (!cell) return;
    BaseMapObject& object = *movingObject_.get();
    const bool canStand = object.canPlaceWholeObjectAtPlaceholder(cell);
    if (isNew(object)) return endBuying(canStand);
    // The object is not put down here. It stays lifted over this cell, and the touch point moves
    // with it for a later grabAt.
    if (canStand)
        lastTouchPoint_ = getScreenCoordsOfObject(&object);
    else
        guardWrongObjectPlacing();
    reopenFanOfMovingObject();
}

void MainMap::endBuying(bool canStand) {
    // Taken as a copy, because the guards below may remove the object together with its record.
    const std::string kind = movingObject_.get()->getObjectData()->typeChoice;
    canStand ? guardBuyOrTakeFromStorage() : guardWrongObjectPlacing();
    // He goes on with what he has built, and else with the shop.
    const bool isBuilt = canStand && (kind == "manufacture" || kind == "yard");
    MainMapInterface* const hud = MainMapInterface::existing();
    if (hud && !isBuilt && !TutorialManager::instance()->isActive()) hud->forceShop();
}

void MainMap::reopenFanOfMovingObject() {
    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    // Asked again, since guardWrongObjectPlacing drops an object that has no record.
    if (movingObject_) SowingFan::instance()->showLongPressMode(movingObject_.get()->getObjectId(), false);
}

// --- Putting down ---

void MainMap::finishMovingObjectAtCurrentPos() {
    const Ref<BaseMapObject> object = movingObject_.get();
    if (!object || !object->getMainMovingPlaceholder()) {
        reportErrorAt(kPath, 718, "finishMovingObjectAtCurrentPos", "moing object uncorrect");
        return resetMoving();
    }
    CellPlaceholder* const cell = getCellUnderMovingObject();
    // Off the grid the move is not ended, and the object stays lifted.
    if (!cell) return reportErrorAt(kPath, 723, "finishMovingObjectAtCurrentPos", "Ph is NULL!");
    if (!object->canPlaceWholeObjectAtPlaceholder(cell)) return guardWrongObjectPlacing();
    if (isNew(*object)) return guardBuyOrTakeFromStorage();
    object->finishMovingModeAtPos(cell->getX(), cell->getY());
    GameLogic::instance()->moveObject(object->getObjectId());
    endMoving();
}

void MainMap::guardWrongObjectPlacing() {
    BaseMapObject* const object = movingObject_.get();
    if (!object) return;
    // Whatever is not owned has no cell to go back to, so it is dropped.
    if (!isOwned(*object)) {
        // Above the shop, which is about to come back.
        if (const CellPlaceholder* const cell = getCellUnderMovingObject())
            MapMessageController::instance()->showOneInTime(
                phrase("shop_cannot_stand_here"),
                MapMessageController::convertToWorldCordsRelativeCenter(this, cell->getPosition()),
                MessageShopItem, true);
        // This comes after the message, whose place is found through the moving object.
        return dropPurchase();
    }
    const CellPlaceholder* const lifted = object->getMainMovingPlaceholder();
    if (!lifted || !returnCell_) return;
    // The move is not over: the object goes back to its last good cell but stays lifted.
    object->moveMovingPlaceholders(returnCell_.get()->getPosition() - lifted->getPosition());
    // Rotating flips the object over, so it is done only if the flip has changed since it was
    // saved.
    if (object->getObjectData()->isFlipped != savedFlip_) object->rotateObject();
    object->resume();
    lastTouchPoint_ = getScreenCoordsOfObject(object);
}

void MainMap::guardBuyOrTakeFromStorage() {
    const CellPlaceholder* const cell = getCellUnderMovingObject();
    const Ref<BaseMapObject> object = movingObject_.get();
    // Without a cell nothing happens, and the object is not even looked at.
    const auto record = cell ? object->getObjectData() : nullptr;
    if (!record) return;
    // The cell goes into the record before acquire, which passes no coordinates on to GameLogic.
    record->x = cell->getX();
    record->y = cell->getY();
    if (!acquire(*object, *record, *cell)) MapController::instance()->removeObjectFromMap(object.get());
    endMoving();
}

void MainMap::settleMovingObject() {
    BaseMapObject* const object = movingObject_.get();
    if (SowingFan* const fan = object ? SowingFan::existing() : nullptr) fan->hideSowingFan();
    // A new object never passes this test, so settling discards it and buys nothing.
    const bool mayStay = object && isMoving() && !isNew(*object) &&
                         object->canPlaceWholeObjectAtPlaceholder(getCellUnderMovingObject());
    mayStay ? finishMovingObjectAtCurrentPos() : putBackMovingObject();
}

void MainMap::putBackMovingObject() {
    BaseMapObject* const object = movingObject_.get();
    // A new object has no earlier place, so it is removed; a placed one only leaves its moving
    // mode.
    if (object && isNew(*object)) return discardMovingObject();
    if (object) object->cancelMovingMode();
    resetMoving();
}

void MainMap::discardMovingObject() {
    // This reference keeps the object alive after the map has let it go, as resetMoving still
    // stops its blinking and resets its colour.
    const Ref<BaseMapObject> object = movingObject_.get();
    MapController::instance()->removeObjectFromMap(object.get());
    resetMoving();
    unselectClickedObject();
}

void MainMap::dropPurchase() {
    // An owned object is left alone, so a late call cannot remove something that has been paid
    // for.
    if (!movingObject_ || isOwned(*movingObject_.get())) return;
    discardMovingObject();
    TutorialManager& tutorial = *TutorialManager::instance();
    if (tutorial.isActive()) tutorial.objectWrongPlacing();
}

// A window may have taken the finger's touch, and the next tap would buy what is left in the air.
void MainMap::dropLostPurchase(float) {
    if (!isCarrying()) dropPurchase();
    // The check ends itself once the new object is bought or gone.
    if (!isMovingNewObject()) unschedule(&MainMap::dropLostPurchase);
}

void MainMap::endMoving() {
    // The object is cleaned up while movingObject_ still points to it; the selection goes
    // afterwards.
    resetMoving();
    unselectClickedObject();
    resetCurClickedMapObject();
}

void MainMap::resetMoving() {
    if (BaseMapObject* const object = movingObject_.get()) {
        // The blinking stops before the colour is reset, or it would tint the object again. resume
        // is needed because showCanPlaceMovingObject may have left the object paused.
        object->stopActionByTag(kLongPressTag);
        object->resume();
        object->setColor(kNormalColor);
    }
    resetCurrentSessionMovingObject();
    resetMovingMode();
    dayNightHold_.reset();
}

void MainMap::cleanupMainMapBeforeReconnect() {
    returnCell_ = {};
    savedFlip_ = false;
    // A purchase in the air is discarded. A placed object stays in its new cell if it can stand
    // there, and otherwise its move is cancelled.
    settleMovingObject();
    stopLongPressAnimation();
}
