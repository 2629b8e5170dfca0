/*
 * Applies the rain to the four cells below the cloud: beds and puddles are watered, and open
 * ground may get a mushroom or a puddle. reorderZ notices that the cloud has come to another cell,
 * ends the watering of what was left behind, and has startAffect called after a short wait.
 * wateredIds_ holds the objects whose watering was started here, so that each is started once and
 * can be stopped later.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/FieldMapObject.h"
#include "Classes/MainMap/MapObjects/MushroomMapObject.h"
#include "Classes/MainMap/MapObjects/PuddleMapObject.h"
#include "Classes/MainMap/OpenGround.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"

#include <array>
#include <set>
#include <string>
#include <utility>

// What the rain does to the cells below the cloud.

using engine::Point;

// The wait begins anew at each change of cell, so a cloud that passes quickly starts nothing on
// its way.
static constexpr float kSettlingSeconds = 0.5f;

static Point cellOf(const CellPlaceholder& holder) {
    return {static_cast<float>(holder.getX()), static_cast<float>(holder.getY())};
}

static std::array<Point, 4> cellsBelow(const CellPlaceholder& holder) {
    const Point cell = cellOf(holder);
    // For a holder at (10, 20) these are (10, 20), (9, 20), (9, 21) and (10, 21).
    return {cell, cell + Point{-1, 0}, cell + Point{-1, 1}, cell + Point{0, 1}};
}

// The bed or puddle on that cell; 0 for anything else.
static int getRainedObjectId(int x, int y) {
    const CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(x, y);
    const BaseMapObject* const owner = cell ? cell->getPlaceholderOwner() : nullptr;
    const auto record = owner ? owner->getObjectData() : nullptr;
    return record && (record->typeChoice == "bed" || record->typeChoice == "puddle") ? record->objectId : 0;
}

static void setWatered(int objectId, bool isWatered) {
    const MapController& map = *MapController::instance();
    if (auto* const bed = map.getObject<FieldMapObject>(objectId))
        isWatered ? bed->startWater() : bed->stopWater();
    if (auto* const puddle = map.getObject<PuddleMapObject>(objectId))
        isWatered ? puddle->startWater() : puddle->stopWater();
}

static void leaveTraceAt(int x, int y) {
    const RainDrop drop = UserController::instance()->getNextRainDrop();
    // A drop may be neither, and then the ground stays bare.
    if (!drop.isMushroom() && !drop.isPuddle()) return;
    const std::string name = DataHolder::instance()->getGraphicNameById(drop.model);
    OneCellMapObject* trace = nullptr;
    if (drop.isMushroom())
        trace = MushroomMapObject::create(name);
    else
        trace = PuddleMapObject::create(name);
    if (trace) trace->settleAt(x, y, drop.dropType);
}

void Rain::reorderZ(float) {
    CellPlaceholder* const holder = getHolder();
    if (!holder) return;
    const Point cell = MainMap::instance()->getCellMapCoords(this);
    if (cell == cellOf(*holder)) return;
    holder->setX(static_cast<int>(cell.x));
    holder->setY(static_cast<int>(cell.y));
    // Comes after the holder has got its new cell, since stopAffect looks at the cells below to
    // find what still gets rain.
    stopAffect();
    // Leaves at most one call waiting.
    cancelCalls(this, &Rain::startAffect);
    callLater(kSettlingSeconds, this, &Rain::startAffect);
}

void Rain::startAffect() {
    // The phase is checked here because the call comes late and the rain may be over by then.
    const CellPlaceholder* const holder = phase_ != 0 ? getHolder() : nullptr;
    if (!holder) return;
    for (const Point cell : cellsBelow(*holder)) startAffectAtPos(cell);
}

void Rain::startAffectAtPos(Point cell) {
    if (!isOnFarm(cell)) return;
    const int x = static_cast<int>(cell.x);
    const int y = static_cast<int>(cell.y);
    // Open ground has nothing to water, so the trace is all that happens there.
    if (isOpenGround(x, y)) return leaveTraceAt(x, y);
    const int id = getRainedObjectId(x, y);
    // The insertion fails for an object that is already being watered, such as a bed under two of
    // the cells or one that stayed below the cloud during a move. It is not started twice.
    if (id != 0 && wateredIds_.insert(id).second) setWatered(id, true);
}

void Rain::stopAffect() {
    // A copy, because the loop below erases from wateredIds_. If the cloud goes from (10, 20) to
    // (11, 20), a bed in column 10 is taken out of the copy and stays watered, while one that lies
    // only in column 9 is stopped. Without a placeholder everything is stopped. Erasing 0 does no
    // harm, as it is never inserted.
    std::set<int> leftBehind = wateredIds_;
    if (const CellPlaceholder* const holder = getCellPlaceholder()) {
        for (const Point cell : cellsBelow(*holder))
            leftBehind.erase(getRainedObjectId(static_cast<int>(cell.x), static_cast<int>(cell.y)));
    }
    for (const int id : leftBehind) {
        wateredIds_.erase(id);
        setWatered(id, false);
    }
}

// Only then do they tell the server what they have gained. Puddles find out by themselves that it is over.
void Rain::stopWateringBeds() {
    // The member is already empty when the first bed is stopped.
    for (const int id : std::exchange(wateredIds_, {})) {
        if (auto* const bed = MapController::instance()->getObject<FieldMapObject>(id)) bed->stopWater();
    }
}
