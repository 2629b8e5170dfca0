/*
 * Runs the chest on its fixed cell from its placing to its removal. It goes from closed through
 * opening to opened, or from closed to timed out, and either end plays a last animation whose
 * callback takes it off the map. A repeated check compares its end time with the server's. A
 * static weak reference marks the current chest and keeps a second from being placed.
 */
#include "Classes/MainMap/MapObjects/ChestMapObject.h"

#include "Classes/Chest/Chest.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"

static constexpr int kCellX = 37;
static constexpr int kCellY = 7;

void ChestMapObject::placeAtFarm() {
    if (instance()) return;
    if (auto* const chest = createMapObject<ChestMapObject>(kSkeleton)) chest->createChest();
}

void ChestMapObject::createChest() {
    _currentChest = this;
    // The chest keeps its own copy, because openChest sets the player's value to 0 while checkTime
    // still needs the real end.
    aliveTill_ = UserController::instance()->getChestData().aliveTill;
    callEvery(1, this, &ChestMapObject::checkTime);
    settleAt(kCellX, kCellY, "chest");
}

void ChestMapObject::start() {
    playAnimation("phase_1");
    AnimatedMapObject::start();
}

void ChestMapObject::onClick(engine::Touch* touch) {
    if (!canOpen()) return;
    AnimatedMapObject::onClick(touch);
    SowingFan::instance()->showForObject(getObjectId(), -1);
}

void ChestMapObject::openChest() {
    if (!canOpen()) return;
    // Leaving Closed at once makes canOpen false, so a second call cannot give the goods twice.
    state_ = State::Opening;
    setNeedIgnoreClick(true);
    playAnimation("phase_2", true);
    callLater(Chest::kOpeningSeconds, this, &ChestMapObject::openChestComplete);
    ServerConnection::instance()->openChest();

    UserController& user = *UserController::instance();
    // This is a copy, so the zeroed time counts only after setChestData.
    ChestData chest = user.getChestData();
    if (chest.resource.id > 0) user.addResource(chest.resource.id, chest.resource.count, true);
    chest.aliveTill = 0;
    user.setChestData(chest);
}

void ChestMapObject::openChestComplete() {
    state_ = State::Opened;
    playAnimation("phase_3");
}

void ChestMapObject::collectChest() {
    if (state_ == State::Opened) leaveAfter("phase_4");
}

void ChestMapObject::checkTime() {
    if (aliveTill_ > serverTime()) return;
    // Cancelled first, so that the timeout runs once.
    cancelCalls(this, &ChestMapObject::checkTime);
    chestTimeout();
}

// A chest that is still opening matches neither branch and stays until collectChest.
void ChestMapObject::chestTimeout() {
    if (state_ == State::Opened) {
        collectChest();
        if (Chest* const window = Chest::existing()) window->closeChest();
    } else if (state_ == State::Closed) {
        // Keeps the chest from being opened while its last animation plays.
        state_ = State::TimedOut;
        leaveAfter("phase_5");
    }
}

void ChestMapObject::leaveAfter(const std::string& animation) {
    playAnimation(animation, true, BoundCallCreator::create(this, &ChestMapObject::removeCurChest));
}

void ChestMapObject::removeCurChest() {
    if (instance() == this) MapController::instance()->removeObjectFromMap(this);
}

void ChestMapObject::removeFromMap() {
    // Only the current chest clears the reference, so removing another leaves it alone.
    if (instance() == this) _currentChest = {};
    OneCellMapObject::removeFromMap();
}
