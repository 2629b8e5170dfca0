/*
 * Lifts a map object's cells off the grid into temporary placeholders, drags and turns them, then
 * lands, cancels or removes them. enableMovingMode comes first, as it fills movingPlaceholders_,
 * on which the other steps work. Dragging leaves the record's x and y alone, so cancelMovingMode
 * can return to them; finishMovingModeAtPos writes new ones. A lifted placeholder's own x and y
 * are offsets within the footprint, not map coordinates.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"

#include <algorithm>

using engine::Point;
using engine::Ref;

static CellPlaceholder* gridCellUnder(const CellPlaceholder& lifted) {
    return MainMap::instance()->getCellAtPos(lifted.getPosition());
}

// One beyond the middle of each side of a footprint.
static void addArrows(CellPlaceholder* origin, float width, float height) {
    // The footprint runs from 0 to width - 1 in x and from 0 down to -(height - 1) in y. For 2 by
    // 2 the arrows stand at (0.5, 1), (2, -0.5), (0.5, -2) and (-1, -0.5).
    Batch* const group = addBatch(origin, "Interface", -100);
    const auto addArrow = [group](const char* picture, Point cell, Point anchor) {
        addPicture(group, picture, at(MainMapModel::positionOf(cell)).anchor(anchor.x, anchor.y))
            ->setScale(NQDefine::choose(0.5f, 1.0f, 2.0f));
    };
    addArrow("arrow_move_1.png", {(width - 1) / 2, 1}, {0, 0});
    addArrow("arrow_move_2.png", {width, -(height - 1) / 2}, {0, 1});
    addArrow("arrow_move_3.png", {(width - 1) / 2, -height}, {1, 1});
    addArrow("arrow_move_4.png", {-1, -(height - 1) / 2}, {1, 0});
}

bool BaseMapObject::haveLongPressAction() const {
    const auto record = getObjectData();
    return record && (record->canMoveToStorage() || record->canDestroyToTrash() || record->canMove());
}

void BaseMapObject::enableMovingMode() {
    if (!movingPlaceholders_.empty()) return;
    setMovingMode(true);
    const auto record = getObjectData();
    if (!record) return reportError("Can't enable moving mode: object data is NULL");
    // Kept before any turn, so that a placement check can notice a turn and a cancel can undo it.
    wasFlippedWhenLifted_ = record->isFlipped;

    for (int i = 0; i < record->getWidth(); ++i) {
        for (int j = 0; j < record->getHeight(); ++j) {
            const int x = record->x + i;
            // Rows count downwards. A 2 by 3 object at (10, 20) covers x 10 to 11 and y 20 to 18;
            // its last placeholder gets the offsets (1, 2) and stands for (11, 18).
            const int y = record->y - j;
            CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(x, y);
            if (!cell) {
                return reportError(formatString(
                    "Try to enable moving mode at impossible placeholder! Coords: {%d, %d}", x, y));
            }
            // Landing gives a whole footprint one depth, so a cell that is left gets back the
            // depth of its own coordinates.
            cell->setZOrder(MainMapModel::zOrderOf(x, y));
            // The main one goes below the others, which carry the animals of a yard.
            const int zOrder = CellPlaceholder::kAboveAll - (movingPlaceholders_.empty() ? 1 : 0);
            CellPlaceholder* const lifted =
                addTo(MainMap::instance(), engine::autoreleased(new CellPlaceholder),
                      at(cell->getPosition()).z(zOrder));
            lifted->setX(i);
            lifted->setY(j);
            movingPlaceholders_.emplace_back(lifted);
            cell->moveAllMapObjectsToPlaceholder(lifted);
        }
    }
    if (CellPlaceholder* const origin = getMainMovingPlaceholder())
        addArrows(origin, static_cast<float>(record->getWidth()), static_cast<float>(record->getHeight()));
    updateSelfRect();
}

// The first one lifted has the offsets (0, 0), which a turn leaves unchanged, so the arrows and
// the rotation use it as their fixed point.
CellPlaceholder* BaseMapObject::getMainMovingPlaceholder() const {
    return movingPlaceholders_.empty() ? nullptr : movingPlaceholders_.front().get();
}

void BaseMapObject::moveMovingPlaceholders(Point delta) {
    for (const Ref<CellPlaceholder>& lifted : movingPlaceholders_)
        lifted->carryTo(lifted->getPosition() + delta);
}

// Compares with the grid cells now beneath the lifted ones, so a tap counts where the object
// hovers, not where it was taken from.
bool BaseMapObject::isClickedMovingObjectCell(const CellPlaceholder* cell) const {
    return cell && std::ranges::any_of(movingPlaceholders_, [cell](const Ref<CellPlaceholder>& lifted) {
               return gridCellUnder(*lifted) == cell;
           });
}

bool BaseMapObject::canPlaceWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    const auto record = getObjectData();
    if (!record || !cell) return false;
    const int left = cell->getX();
    const int top = cell->getY();
    // Where it has stood it fits, unless it was turned to cover other cells.
    const bool isTurned =
        movingMode_ && record->isFlipped != wasFlippedWhenLifted_ && record->width != record->height;
    if (left == record->x && top == record->y && record->getIsPlaced() && !isTurned) return true;

    const int width = std::max(record->getWidth(), 1);
    const int height = std::max(record->getHeight(), 1);
    // The object extends down from its top row: with height 3 and top 1 it would need rows 1, 0
    // and -1, and 1 + 1 < 3 rejects that.
    if (left < 0 || left + width > mapWidth || top + 1 < height || top >= mapHeight) return false;
    for (int x = left; x < left + width; ++x) {
        for (int y = top; y > top - height; --y) {
            const CellPlaceholder* const covered = MainMapModel::instance()->getPlaceholderAtPos(x, y);
            if (!covered) return false;
            const BaseMapObject* const owner = covered->getPlaceholderOwner();
            // Cells that this object owns do not block it, so it can be shifted by less than its
            // own size.
            if (owner && owner != this) return false;
        }
    }
    return true;
}

void BaseMapObject::rotateObject() {
    const auto record = getObjectData();
    if (!record) return;
    if (record->width != record->height) {
        // Swapping the offsets turns the footprint: for 1 by 2, (0, 0) and (0, 1) become (0, 0)
        // and (1, 0). The main placeholder stays put and the rest are laid out from it. With
        // nothing lifted, just the picture flips.
        for (const Ref<CellPlaceholder>& lifted : movingPlaceholders_) {
            const int i = lifted->getY();
            const int j = lifted->getX();
            lifted->setX(i);
            lifted->setY(j);
            lifted->carryTo(getMainMovingPlaceholder()->getPosition() +
                            MainMapModel::getPositionOfPlaceholder(i, -j));
        }
    }
    record->isFlipped = !record->isFlipped;
    setFlipX(record->isFlipped);
}

void BaseMapObject::finishMovingModeAtPos(int x, int y) {
    const auto record = getObjectData();
    if (!record) return reportError("Failed finish moving: object data is NULL");
    record->x = x;
    record->y = y;
    int xc = 0;
    int yc = 0;
    // Works from the record, so the new x and y have to be in it by now.
    getXcYc(record.get(), xc, yc);
    MainMapModel& grid = *MainMapModel::instance();
    if (!grid.getPlaceholderAtPos(xc, yc)) {
        return reportError(
            formatString("Trying to finish moving at impossible placeholder. Coords: {%d, %d}", xc, yc));
    }

    // The member list is emptied before anything lands, while the local references keep each
    // placeholder alive until it has left its parent.
    for (const Ref<CellPlaceholder>& lifted : std::exchange(movingPlaceholders_, {})) {
        if (CellPlaceholder* const cell = grid.getPlaceholderAtPos(x + lifted->getX(), y - lifted->getY())) {
            cell->getParent()->reorderChild(cell, MainMapModel::zOrderOf(xc, yc));
            lifted->moveAllMapObjectsToPlaceholder(cell);
        }
        lifted->removeFromParent();
    }
    setMovingMode(false);
    updateSelfRect();
}

void BaseMapObject::cancelMovingMode() {
    const auto record = getObjectData();
    if (!record || movingPlaceholders_.empty()) return;
    // Has to happen while the cells are still lifted, because the landing reads their offsets.
    // Swapping those a second time restores them.
    if (record->isFlipped != wasFlippedWhenLifted_) rotateObject();
    finishMovingModeAtPos(record->x, record->y);
}

void BaseMapObject::removeMovingObject() {
    // Taking the object off its placeholders may drop the last reference to it, and its members
    // are still used below.
    const Ref<BaseMapObject> hold(this);
    for (const Ref<CellPlaceholder>& lifted : std::exchange(movingPlaceholders_, {})) {
        lifted->removeMapObject(this);
        // Who walked there when it was lifted stays on the farm.
        CellPlaceholder* const cell = lifted->isCellEmpty() ? nullptr : gridCellUnder(*lifted);
        if (cell) {
            lifted->setLayerId(cell->getLayerId());
            lifted->moveAllMapObjectsToPlaceholder(cell);
        }
        lifted->removeFromParent();
    }
    setMovingMode(false);
    Utils::stopAllForTraget(this, this);
}
