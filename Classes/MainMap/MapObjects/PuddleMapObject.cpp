/*
 * Runs a puddle on a timer of one second: its water level rises or falls, picks the picture and,
 * at zero, takes the puddle off the map.
 */
#include "Classes/MainMap/MapObjects/PuddleMapObject.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/OpenGround.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"

static constexpr int kFirstLevel = 5;
static constexpr int kHighestLevel = 15;

void PuddleMapObject::start() {
    waterLevel_ = kFirstLevel;
    checkPhase();
    callEvery(1, this, &PuddleMapObject::timer);
}

void PuddleMapObject::timer() {
    waterLevel_ += isWatered_ ? 2 : -1;
    // At the top it asks whether it still rains: 14 + 2 is cut to 15, and from then on the level
    // falls by 1 a second if the rain is over.
    if (waterLevel_ > kHighestLevel) {
        waterLevel_ = kHighestLevel;
        isWatered_ = UserController::instance()->isRainActive();
    }
    if (waterLevel_ == 0) return MapController::instance()->removeObjectFromMap(this);
    checkPhase();
}

void PuddleMapObject::checkPhase() {
    if (waterLevel_ <= 5) return playAnimation("phase_1");
    if (waterLevel_ <= 8) return playAnimation("phase_2");
    playAnimation(waterLevel_ >= 12 && hasRoomToSpread() ? "phase_4" : "phase_3");
}

bool PuddleMapObject::hasRoomToSpread() const {
    const CellPlaceholder* const cell = getCellPlaceholder();
    const auto isEmpty = [cell](int dx, int dy) {
        return isOpenGround(cell->getX() + dx, cell->getY() + dy);
    };
    // The cell is tested first, because isEmpty reads through it.
    return cell && isEmpty(1, 0) && isEmpty(1, -1) && isEmpty(0, -1);
}
