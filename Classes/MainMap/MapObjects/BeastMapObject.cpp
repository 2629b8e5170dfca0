/*
 * Lets an animal roam the farm in a loop of walking and idling. A finished move or an elapsed wait
 * leads to chooseState, which draws the next state, and changeState carries it out. A tap breaks
 * into the loop, and its reaction leads back through processWalk or, after a time out of sight,
 * through appear.
 */
#include "Classes/MainMap/MapObjects/BeastMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/Random.h"

#include <utility>

using engine::Point;

static constexpr int kTurnChances[] = {35, 15, 15, 10, 10, 5, 5};

void BeastMapObject::start() {
    const auto record = getObjectData();
    if (!record || !record->getArtikulData()) return;
    moveSpeed_ = static_cast<float>(record->getArtikulData()->at("typeInfo").at("speed").intValue());
    appear();
}

void BeastMapObject::appear() {
    if (comeOut()) processWalk();
}

// --- Wandering ---

bool BeastMapObject::isPlaceAvailable(Point cell) const {
    if (MainMapModel::instance()->isPlaceholderEmptyAtPos(static_cast<int>(cell.x), static_cast<int>(cell.y)))
        return true;
    const CellPlaceholder* const holder = getPlaceholderAt(cell);
    if (!holder) return false;
    // From under what was put down on it, it finds its way out.
    const CellPlaceholder* const own = getCellPlaceholder();
    // A cell that is not empty will still do if its layer is 0 or the same as that of the cell the
    // animal is on.
    return holder->getLayerId() == 0 || (own && own->getLayerId() == holder->getLayerId());
}

bool BeastMapObject::checkPlaceEmpty(Point cell) const {
    return isOnFarm(cell) && WildMapObject::checkPlaceEmpty(cell);
}

void BeastMapObject::processWalk() {
    state_ = State::Walking;
    const Point destination = findNewDestinaton(kTurnChances).destination;
    if (destination != kNoCell) return move(destination);
    // Boxed in, it turns around and waits.
    heading = heading * -1;
    processIdle();
}

void BeastMapObject::moveComplete(bool arrived) {
    WildMapObject::moveComplete(arrived);
    if (!arrived) heading = heading * -1;
    chooseState();
}

void BeastMapObject::chooseState() {
    // The old state is needed to spot the change from walking to idling, where "stay" is played
    // first. The new one is already stored by then, so changeState can simply read it as the
    // callback. A draw below 20 means idling.
    const State before = std::exchange(state_, randomPercent() < 20 ? State::Idle : State::Walking);
    const bool comesToRest = before == State::Walking && state_ == State::Idle;
    if (!comesToRest) return changeState();
    playAnimation("stay", true, BoundCallCreator::create(this, &BeastMapObject::changeState));
}

void BeastMapObject::changeState() { state_ == State::Walking ? processWalk() : processIdle(); }

void BeastMapObject::processIdle() {
    state_ = State::Idle;
    playAnimation("idle");
    callLater(2 + 6 * randomFraction(), this, &BeastMapObject::chooseState);
}

// --- Taps ---

void BeastMapObject::onClick(engine::Touch* touch) {
    // A tap where it vanished would call its return off.
    if (!isVisible()) return;
    WildMapObject::onClick(touch);
    if (!reactionsOn_) return;
    // Drops the pending wait or animation callback; otherwise it would start a second loop beside
    // the one begun here.
    Utils::stopAllForTraget(this, this);
    heading = heading * -1;
    const int drawn = randomPercent();
    // Below 75 it runs off, from 75 to 80 it vanishes, and above 80 it does its trick.
    if (drawn < 75) return processWalk();
    if (drawn <= 80) return showClick1Reaction();
    showClick2Reaction();
}

void BeastMapObject::showClick1Reaction() {
    reactionsOn_ = false;
    playAnimation("click_1", true, BoundCallCreator::create(this, &BeastMapObject::click1Callback));
}

void BeastMapObject::showClick2Reaction() {
    reactionsOn_ = false;
    playAnimation("click_2", true, BoundCallCreator::create(this, &BeastMapObject::click2Callback));
}

void BeastMapObject::click1Callback() {
    reactionsOn_ = true;
    setVisible(false);
    // Stays hidden for 5 to 15. Reactions are already on again, so the visibility check in onClick
    // is what keeps taps from cancelling this call.
    callLater(5 + 10 * randomFraction(), this, &BeastMapObject::appear);
}

void BeastMapObject::click2Callback() {
    reactionsOn_ = true;
    processWalk();
}
