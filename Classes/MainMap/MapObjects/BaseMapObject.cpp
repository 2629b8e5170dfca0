/*
 * Ties an object to the cells of the map and keeps its picture, hit button and record in step.
 * Placement reads the record, takes the cells and joins the map controller's container; removal
 * reverses that. The object's position is counted from its cell, so code that works in the map
 * layer adds the cell's position, and a change of cell has to convert it. Moves are driven by
 * update or by a tagged action, while reorderZ hands the object from cell to cell. A cell may hold
 * the last reference, so removal and a change of cell take one first.
 */
#include "Classes/MainMap/MapObjects/BaseMapObject.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/LoadingScreen/ProgressAction.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/MapObjectButton.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "engine/sprite/Sprite.h"

#include <algorithm>

using engine::Point;
using engine::Rect;
using engine::Ref;

static constexpr int kTimedMoveTag = 112233;
static constexpr float kRehomingInterval = 0.2f;
static constexpr float kMoveToCellSpeed = 360;

static CellPlaceholder* cellAt(int x, int y) { return MainMapModel::instance()->getPlaceholderAtPos(x, y); }

bool checkAnimationName(const std::string& name) {
    if (name.empty()) reportError("Try to load emty animation");
    return !name.empty();
}

static bool hidesAt(const engine::Node& branch, Point point) {
    // An invisible node hides its whole branch, whatever its children would show.
    if (!branch.isVisible()) return false;
    const auto* const picture = dynamic_cast<const engine::Sprite*>(&branch);
    return (picture && picture->hidesAt(point)) ||
           std::ranges::any_of(branch.getChildren(),
                               [point](const Ref<engine::Node>& child) { return hidesAt(*child, point); });
}

BaseMapObject::BaseMapObject()
    : buttons_(ButtonsController::create(this, false, 0)),
      hitButton_(engine::autoreleased(new MapObjectButton)) {
    // The map takes the touches for all of its objects.
    ButtonsProtocol::setTouchEnabled(false);
    addChild(buttons_, 10);
    hitButton_->setTarget(this);
    buttons_->addChild(hitButton_, 0, 0);
    MainMap::instance()->addMapObjectButtonController(buttons_);
}

BaseMapObject::~BaseMapObject() {
    if (MainMap* const map = MainMap::existing()) map->removeMapObjectButtonController(buttons_);
    // One observer may take another one away.
    while (!observers_.empty()) observers_.extract(observers_.begin()).value()->objectDestroying(this);
}

void BaseMapObject::setObjectId(int id) {
    hitButton_->setTag(id);
    objectId_ = id;
    const auto record = getObjectData();
    const NQ::NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    const std::string soundId = artikul ? artikul->at("clickSound").toStr() : "";
    // Without a record or a sound id the earlier click sound stays.
    if (soundId.empty()) return;
    setClickSoundName(Benchmark::instance()->isLowMemoryDevice()
                          ? "ClickInWindow"
                          : DataHolder::instance()->getSoundNameById(soundId));
}

std::shared_ptr<MapObjectDataBase> BaseMapObject::getObjectData() const {
    return UserController::instance()->getMapObjectDataForObjectId(objectId_);
}

// --- Its cells ---

void BaseMapObject::getXcYc(const MapObjectDataBase* record, int& xc, int& yc) {
    struct Centre {
        int width, height, dx, dy;
    };
    // Offsets from the record's cell, by footprint size. A 4 by 4 object at {10, 20} is sorted by
    // cell {12, 19}; a size that isn't listed is sorted by the record's cell itself.
    static constexpr Centre centres[] = {{1, 2, 0, -1},  {2, 1, 1, 0},   {2, 2, 1, 0},  {4, 1, 1, 0},
                                         {3, 15, 1, -7}, {4, 4, 2, -1},  {5, 3, 3, -1}, {6, 6, 3, -2},
                                         {8, 8, 4, -3},  {10, 10, 5, -4}};
    if (!record) return reportError("Can't calculate: object data is NULL");
    xc = record->x;
    yc = record->y;
    for (const Centre& centre : centres) {
        if (centre.width != record->getWidth() || centre.height != record->getHeight()) continue;
        xc += centre.dx;
        yc += centre.dy;
    }
}

bool BaseMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    // The cell passed in only has to be non-null. Where the object goes comes from its record, so
    // a caller that wants another place has to change the record first.
    const auto record = getObjectData();
    if (!cell || !record) return false;
    const int width = record->getWidth();
    const int height = record->getHeight();
    // The footprint covers x to x + width - 1, so with a width of 3 the largest x allowed is
    // kLastCell - 2.
    if (width < 1 || height < 1 || record->y < MainMapModel::kFirstCell + height ||
        record->x > MainMapModel::kLastCell + 1 - width) {
        return false;
    }
    int xc = 0;
    int yc = 0;
    getXcYc(record.get(), xc, yc);
    if (!cellAt(xc, yc)) {
        reportError(formatString("Can't place object at impossible placeholder. Coords: {%d, %d}", xc, yc));
        return false;
    }

    for (int x = record->x; x < record->x + width; ++x) {
        for (int y = record->y; y > record->y - height; --y) {
            CellPlaceholder* const covered = cellAt(x, y);
            if (!covered) {
                reportError(formatString("Impossible placeholder at coords: {%d, %d}", x, y));
                continue;
            }
            // Every covered cell gets the depth of the one sorting cell, so the footprint is drawn
            // before or behind its neighbours as one piece.
            covered->setZOrder(MainMapModel::zOrderOf(xc, yc));
            const bool isOrigin = x == record->x && y == record->y;
            isOrigin ? covered->addMapObject(this) : covered->setLinkedMapObject(this);
            if (isPlaceholderOwner_) covered->setLayerId(record->objectId);
        }
    }
    // Has to follow the loop, since the rectangle is counted from the origin cell, which the
    // object only gets there.
    updateSelfRect();
    MapController::instance()->addObjectInContainer(this);
    return true;
}

void BaseMapObject::removeFromMap() {
    const auto record = objectId_ != 0 ? getObjectData() : nullptr;
    if (!record) return reportError("objectData not set for map object id" + std::to_string(objectId_));
    if (!movingMode_ && !cell_) return;
    // Leaving the cells can drop the last reference, and the container still has to be told
    // afterwards.
    const Ref<BaseMapObject> hold(this);
    movingMode_ ? removeMovingObject() : leaveCells(*record);
    MapController::instance()->removeObjectFromContainer(this);
}

void BaseMapObject::leaveCells(const MapObjectDataBase& record) {
    Utils::stopAllForTraget(this, this);
    // Read before the loop, since the first pass takes the object out of its origin cell, which
    // clears cell_. Counting from this cell, not from the record, finds the right cells even if
    // the record has changed.
    const int left = cell_->getX();
    const int top = cell_->getY();
    for (int i = 0; i < record.getWidth(); ++i) {
        for (int j = 0; j < record.getHeight(); ++j) {
            if (CellPlaceholder* const covered = cellAt(left + i, top - j)) {
                covered->removeMapObject(this);
                continue;
            }
            const NQ::NQAmfCpp* const artikul = record.getArtikulData();
            reportError(formatString("Failed to get placeholder at pos {%d %d}, object artikul: ",
                                     record.x + i, record.y - j) +
                        (artikul ? artikul->dump() : "objectData->getArtikulData() is NULL!"));
        }
    }
    // A cell outside the grid.
    if (cell_) cell_->removeMapObject(this);
}

bool BaseMapObject::placeOnCell(CellPlaceholder* cell) {
    if (!cell) return false;
    cell->addMapObject(this);
    updateSelfRect();
    MapController::instance()->addObjectInContainer(this);
    return true;
}

void BaseMapObject::leaveCell() {
    if (!cell_) return;
    const Ref<BaseMapObject> hold(this);
    Utils::stopAllForTraget(this, this);
    cell_->removeMapObject(this);
    MapController::instance()->removeObjectFromContainer(this);
}

void BaseMapObject::changeObjectPosition(Point cell) {
    CellPlaceholder* const target = cellAt(static_cast<int>(cell.x), static_cast<int>(cell.y));
    if (!target) return;
    const Ref<BaseMapObject> hold(this);
    // The old cells are left before the record changes, and the new ones are taken after it,
    // because placement goes by the record. In between, hold may be all that keeps the object
    // alive.
    removeFromMap();
    const auto record = getObjectData();
    if (!record) return;
    record->x = target->getX();
    record->y = target->getY();
    placeWholeObjectAtPlaceholder(target);
}

// --- What it shows, and where it is hit ---

void BaseMapObject::onClick(engine::Touch*) {
    if (!clickSoundName_.empty()) SoundController::instance()->playSound(clickSoundName_, this);
}

bool BaseMapObject::isHitAt(Point point) const {
    // A button without a size would still cover its own place.
    return isOnScreen_ && cell_ && hitButton_->getIsEnabled() && hitButton_->getWidth() > 0 &&
           hitButton_->covers(point);
}

bool BaseMapObject::showsAt(Point point) const { return isOnScreen_ && hidesAt(*this, point); }

void BaseMapObject::updateFrame() {
    hitButton_->setPosition(touchFrame().origin);
    updateSelfRect();
}

void BaseMapObject::updateSelfRect() {
    const Rect frame = visibleFrame();
    const Point middle = frame.origin + getPosition() + (cell_ ? cell_->getPosition() : Point());
    // The frame's origin is its middle, but this rectangle starts at a corner: a middle of {100,
    // 50} and a size of 40 by 20 give {80, 40}.
    setSelfRect({middle - Point{frame.size.width, frame.size.height} / 2, frame.size});
}

void BaseMapObject::setSelfRect(const Rect& rect) {
    // The map gets the old and the new rectangle together, so selfRect_ may be overwritten only
    // afterwards.
    if (MainMap* const map = MainMap::existing()) map->shownRectChanged(selfRect_, rect);
    if (cell_) cell_->shownRectChanged();
    selfRect_ = rect;
}

void BaseMapObject::drawBranch() {
    // isHitAt and showsAt rely on this flag, so an object off the screen can't be hit.
    isOnScreen_ = screenRect.intersects(getSelfRect());
    if (isOnScreen_) ButtonsProtocol::drawBranch();
}

void BaseMapObject::setColor(engine::Color color) {
    ButtonsProtocol::setColor(color);
    setChildrenColor(this, color);
}

void BaseMapObject::setOpacity(std::uint8_t opacity) {
    ButtonsProtocol::setOpacity(opacity);
    setChildrenOpacity(this, opacity);
}

// --- Moves ---

void BaseMapObject::reorderZ(float) {
    if (!cell_) return reportError("ph == NULL");
    const Point under = MainMap::instance()->getCellMapCoords(this);
    const int x = static_cast<int>(under.x);
    const int y = static_cast<int>(under.y);
    if (x == cell_->getX() && y == cell_->getY()) return;
    CellPlaceholder* const next = cellAt(x, y);
    if (!next)
        return reportError(
            formatString("Someobject moved over iso game field! Requested dest cell coord: %d %d", x, y));

    const Ref<BaseMapObject> hold(this);
    // Kept in the map layer so that the picture doesn't jump. At {30, 10} in a cell at {100, 0}
    // the object stands at {130, 10}; in a next cell at {120, 0} its position becomes {10, 10}.
    const Point place = cell_->getPosition() + getPosition();
    cell_->removeMapObject(this);
    next->addMapObject(this);
    setPosition(place - next->getPosition());
    if (const auto record = getObjectData()) {
        record->x = x;
        record->y = y;
    }
    next->reorderChild(this, static_cast<int>(place.y));
}

void BaseMapObject::moveToCell(int x, int y) {
    if (!cell_ || (x == cell_->getX() && y == cell_->getY())) return;
    // Ends an earlier move of either kind, so that two can't steer the object at once.
    stopSteering();
    moveTarget_ = MainMapModel::getPositionOfPlaceholder(x, y);
    scheduleUpdate();
    schedule(&BaseMapObject::reorderZ, kRehomingInterval);
}

void BaseMapObject::update(float seconds) {
    if (!cell_) return;
    // Worked out anew on each call, since reorderZ may have changed the cell since the last one.
    const Point target = moveTarget_ - cell_->getPosition();
    const Point rest = target - getPosition();
    const float step = kMoveToCellSpeed * seconds;
    // Lands exactly instead of overshooting: a frame of 1/60 second moves 6 points, so a rest of 5
    // arrives. This also keeps a rest of zero from being normalized.
    const bool arrives = rest.length() <= step;
    setPosition(arrives ? target : getPosition() + rest.normalized() * step);
    updateSelfRect();
    if (arrives) finishMoving();
}

float BaseMapObject::moveToPoint(Point offset, float speed) {
    if (!cell_) {
        reportError("ph == NULL");
        return 0;
    }
    stopSteering();
    moveStart_ = cell_->getPosition() + getPosition();
    moveTarget_ = moveStart_ + offset;
    // A distance of 200 at speed 50 takes 4 seconds; a speed of 0 or less gives a duration of 0.
    const float duration = speed > 0 ? offset.length() / speed : 0;
    ProgressAction* const move = ProgressAction::create(duration, [this](float fraction) {
        const Ref<BaseMapObject> hold(this);
        processObjectMove(fraction);
        if (fraction >= 1) onObjectMoveComplete();
    });
    runAction(move)->setTag(kTimedMoveTag);
    schedule(&BaseMapObject::reorderZ, kRehomingInterval);
    return duration;
}

void BaseMapObject::processObjectMove(float progress) {
    if (!cell_) return reportError("ph == NULL");
    // From {100, 0} to {200, 40} a progress of 0.25 gives {125, 10} in the map layer, which is
    // then made relative to the cell that holds the object now.
    setPosition(moveStart_ + (moveTarget_ - moveStart_) * progress - cell_->getPosition());
    updateSelfRect();
    if (progress >= 1) finishMoving();
}

void BaseMapObject::stopSteering() {
    stopActionByTag(kTimedMoveTag);
    unscheduleUpdate();
    unschedule(&BaseMapObject::reorderZ);
}

void BaseMapObject::finishMoving() {
    stopSteering();
    // The timer may lag by up to 0.2 seconds, so the final cell is settled here.
    reorderZ();
    if (!cell_) reportError("curCellPlaceholder == NULL, somsing wrong");
}

void BaseMapObject::abortMoving() {
    // Only moveToPoint sets this tag, so a walk begun by moveToCell goes on. The object jumps to
    // its end, but onObjectMoveComplete isn't called from here.
    if (getActionByTag(kTimedMoveTag)) processObjectMove(1);
}
