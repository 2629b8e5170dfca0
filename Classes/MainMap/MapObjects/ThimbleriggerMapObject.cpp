/*
 * Puts the man on the map, either at the entry, from where start walks him to his spot, or at the
 * spot itself, where start lets him idle. The state set by showAt decides which, so it must come
 * before start. A tap opens the game only while he waits.
 */
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"

void ThimbleriggerMapObject::showAt(engine::Point cell, State state) {
    // Set before the record is looked up, since start chooses by it.
    state_ = state;
    const auto record = getObjectData();
    if (!record) return;
    record->x = static_cast<int>(cell.x);
    record->y = static_cast<int>(cell.y);
    placeWholeObjectAtPlaceholder(getPlaceholderAt(cell));
}

void ThimbleriggerMapObject::start() {
    if (!getObjectData()) return reportError("getObjectData() == NULL");
    if (state_ == Waiting) showIdleState();
    if (state_ != Arriving) return;
    // Beside the spot he could stand behind a building that takes the taps meant for him.
    destination_ = spot_;
    tryMoveToDestination();
}

void ThimbleriggerMapObject::onClick(engine::Touch* touch) {
    if (state_ != Waiting) return;
    AnimatedMapObject::onClick(touch);
    WindowManager::instance()->addWindow(FortuneWindow::instance());
}

void ThimbleriggerMapObject::showIdleState() {
    if (state_ != Waiting) return;
    playAnimation("idle_" + std::to_string(getIdleAnimNum()), true,
                  BoundCallCreator::create(this, &ThimbleriggerMapObject::idleAnimationCallback));
}

void ThimbleriggerMapObject::showReaction(bool happy) {
    // If he has begun to leave before the reaction ends, showIdleState sees another state and does
    // nothing.
    playAnimation(happy ? "happy" : "sorry", true,
                  BoundCallCreator::create(this, &ThimbleriggerMapObject::showIdleState));
}

void ThimbleriggerMapObject::goAway() {
    if (FortuneWindow* const game = FortuneWindow::existing()) game->clcClose(nullptr);
    // He may still be on his way in.
    finishMoving();
    // The old walk must be over before the way out begins.
    goFromSpot();
}
