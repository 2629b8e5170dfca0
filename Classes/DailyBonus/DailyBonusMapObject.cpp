/*
 * Puts one gift chest on a fixed cell of the map and opens the bonus window when it is tapped. A
 * weak reference to the current chest keeps a second one from being placed.
 */
#include "Classes/DailyBonus/DailyBonusMapObject.h"

#include "Classes/DailyBonus/DailyBonus.h"
#include "Classes/MainMap/MapController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

static constexpr int kCellX = 37;
static constexpr int kCellY = 4;

void DailyBonusMapObject::place() {
    if (instance()) return;
    auto* const chest = createMapObject<DailyBonusMapObject>("presentbox_1x1");
    if (!chest) return;
    current = chest;
    chest->settleAt(kCellX, kCellY, "dailyBonusChest");
}

void DailyBonusMapObject::remove() { MapController::instance()->removeObjectFromMap(instance()); }

void DailyBonusMapObject::start() {
    playAnimation("phase_1");
    AnimatedMapObject::start();
}

void DailyBonusMapObject::onClick(engine::Touch*) {
    playAnimation("phase_2");
    WindowManager::instance()->addWindow(DailyBonus::instance());
}

void DailyBonusMapObject::removeFromMap() {
    // Another chest may be the current one by now, and must not be forgotten with this one.
    if (instance() == this) current = {};
    OneCellMapObject::removeFromMap();
}
