/*
 * Moves and animates an animal inside its yard, driven by the state that the yard sets. In the
 * active state it goes round in a loop: it chooses to stand or to walk, and the end of the pause
 * or walk chooses again. Any other state breaks this loop at the next choice or step. The animal
 * asks its yard which cells it may enter, while its record follows the cell under its picture. A
 * harvest clears the state, plays its animation and ends in hunger.
 */
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"

using engine::Point;
using enum YardAnimalState;

static constexpr int kPauseTag = 1;

YardAnimalMapObject* YardAnimalMapObject::create(const std::string& name, const std::string& behavior) {
    if (behavior == "fish") return createMapObject<FishAnimalMapObject>(name);
    return createMapObject<YardAnimalMapObject>(name);
}

void YardAnimalMapObject::start() {
    const auto record = getObjectData();
    if (!record || !record->getArtikulData()) return;
    const NQ::NQAmfCpp& type = record->getArtikulData()->at("typeInfo");
    // The longer side counts, and at least 1, so a record without a size still finds neighbour
    // cells.
    searchDistance_ = std::max({record->width, record->height, 1});
    moveSpeed_ = static_cast<float>(type.at("speed").intValue());
    showState(Hungry);
    if (type.at("behavior").toStr() != "bee") setFlipX(randomFraction() >= 0.5f);
}

void YardAnimalMapObject::setYard(YardMapObject* yard, int slot) {
    // The reference is weak, so an animal that outlives its yard gets null instead of a dead
    // pointer.
    currentYard_ = yard;
    currentSlot_ = slot;
}

YardMapObject* YardAnimalMapObject::getCurrentYard() const {
    // The cast holds because setYard takes nothing but yards.
    return static_cast<YardMapObject*>(currentYard_.get());
}

// --- Its place ---

bool YardAnimalMapObject::canPlaceWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    const auto record = getObjectData();
    const auto* const yard = cell ? dynamic_cast<YardMapObject*>(cell->getPlaceholderOwner()) : nullptr;
    return record && yard && yard->hasRoomFor(record->getArtikulId());
}

void YardAnimalMapObject::removeFromMap() {
    if (!getObjectData()) {
        return reportError("objectData not set for yard animal map object id " +
                           std::to_string(getObjectId()));
    }
    // While it is being moved it leaves the map in the base class's way. Otherwise it just leaves
    // the cell that holds it.
    if (getMovingMode()) return RoamingMapObject::removeFromMap();
    if (!getCellPlaceholder()) return reportError("Failed to get placeholder");
    leaveCell();
}

void YardAnimalMapObject::reorderZ(float) {
    const CellPlaceholder* const holder = getCellPlaceholder();
    const auto record = getObjectData();
    if (!holder || !record) return;
    const Point under = MainMap::instance()->getCellMapCoords(this);
    const CellPlaceholder* const cell = getPlaceholderAt(under);
    // Over the yard's own cell there is nothing to write here; updateCoords gives the record that
    // cell.
    if (cell == holder) return;
    if (!cell) {
        return reportError(formatString(
            "Someobject moved over iso game field! Requested dest cell coord: %.0f %.0f", under.x, under.y));
    }
    record->x = cell->getX();
    record->y = cell->getY();
    // The position is relative to the yard's cell, so this sorts the animals among themselves, on
    // the same scale as the back layer's 0 and the front layer's height times 60.
    setZOrder(static_cast<int>(std::abs(getPosition().y)));
}

void YardAnimalMapObject::updateCoords() {
    const auto record = getObjectData();
    if (!record || !getCellPlaceholder()) return;
    record->x = getCellPlaceholder()->getX();
    record->y = getCellPlaceholder()->getY();
    forgetStep();
}

// --- What it shows ---

void YardAnimalMapObject::showState(YardAnimalState state) {
    // The new state is stored before changeState reads it. Setting the same state again does
    // nothing, so a repeated phase update doesn't restart the animation or the walk.
    if (std::exchange(currentState_, state) != state) changeState();
}

void YardAnimalMapObject::changeState() {
    switch (currentState_) {
    case None:
        return;
    case Hungry:
        return playAnimation("hungry");
    case Standing:
        return playAnimation("stay");
    case Active:
        return chooseAction();
    case Ready:
        return playAnimation("ready");
    case Panic:
        return showActivity();
    }
}

void YardAnimalMapObject::showActivity() {
    abortMoving();
    processPanik();
}

void YardAnimalMapObject::stop() { Utils::stopAllForTraget(this, this); }

void YardAnimalMapObject::showHarvest() {
    // Halfway through a step it would be off the yard's grid, and never find a cell again.
    abortMoving();
    stop();
    // Whatever it was doing, feeding it now starts it anew.
    currentState_ = None;
    playAnimation("harvest", true,
                  BoundCallCreator::create(this, &YardAnimalMapObject::onHarvestAnimationComplete));
}

void YardAnimalMapObject::onHarvestAnimationComplete() {
    // The record may have been removed while the animation ran.
    if (getObjectData()) showState(Hungry);
}

// --- Wandering ---

void YardAnimalMapObject::chooseAction() {
    if (!getObjectData()) return;
    // The state may have changed during a pause. Then that state is shown and no new choice is
    // made.
    if (currentState_ != Active) return changeState();
    // A pause from before a change of state would start a second round of choices.
    stopActionByTag(kPauseTag);
    randomFraction() < 0.5f && canShowStandingState() ? processStanding() : processWalking();
}

void YardAnimalMapObject::chooseActionLater() {
    // The pause lasts between one and five seconds. It carries a tag so that chooseAction can stop
    // it alone.
    runAction(engine::Sequence::create({engine::Delay::create(1 + 4 * randomFraction()),
                                        engine::Call::create([this](Node*) { chooseAction(); })}))
        ->setTag(kPauseTag);
}

void YardAnimalMapObject::processStanding() {
    playAnimation("stay");
    chooseActionLater();
}

void YardAnimalMapObject::processWalking() {
    // An animal with no speed doesn't look for a cell and goes on as one that is boxed in.
    const Point cell = moveSpeed_ > 0 ? getRandomNearEmptyPlace(getObjectData()->getPosition()) : kNoCell;
    if (cell != kNoCell) return move(cell);
    if (canShowStandingState()) return processStanding();
    // A fish that can't get on swims on the spot.
    playAnimation("walk");
    chooseActionLater();
}

bool YardAnimalMapObject::isPlaceAvailable(Point cell) const {
    // Without a yard no cell is free to it, so it stays where it is.
    return getCurrentYard() && getCurrentYard()->isCellAvailable(cell);
}

void YardAnimalMapObject::makeStep() {
    // Once it is no longer active, the walk ends here between two cells' steps, and not halfway
    // through one.
    currentState_ == Active ? RoamingMapObject::makeStep() : moveComplete(false);
}

void YardAnimalMapObject::onStepStart(Point offset) {
    if (currentState_ == Active) playAnimation("walk");
    if (currentState_ == Panic) processPanik();
    setFlipX(offset.x > 0);
}

void YardAnimalMapObject::moveComplete(bool) {
    if (currentState_ == Panic) showActivity();
    // This closes the loop: the end of one walk chooses the next thing to do.
    if (currentState_ == Active) chooseAction();
}

bool FishAnimalMapObject::canShowStandingState() const {
    const auto record = getObjectData();
    const auto pond = getCurrentYard() ? getCurrentYard()->getObjectData() : nullptr;
    // In a pond at {20, 30} a fish may rest at {26, 27}, where the differences are 6 and -3, but
    // not at {27, 27} or {26, 26}.
    return record && pond && record->x - pond->x < 7 && record->y - pond->y > -4;
}
