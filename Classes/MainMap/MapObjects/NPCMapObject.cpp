/*
 * Moves a visitor through his states. After setup() and start() he walks to his destination, and
 * moveComplete() decides what follows the walk: waiting, more idling or removal. While he waits,
 * idle animations call each other in a loop, broken now and then by a short stroll that leaves the
 * state at Waiting. An answer comes in through showState(), which plays a reaction, and its end
 * sends him to the exit.
 */
#include "Classes/MainMap/MapObjects/NPCMapObject.h"

#include "Classes/Dialog/Dialog.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/RoadMapObject.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/Random.h"

#include <cmath>
#include <utility>

using engine::Point;

static constexpr int kMostIdleAnimations = 9;
static constexpr int kIdleAnimationWithSound = 3;
// Shared by all idle animations but the first.
static constexpr int kPercentOfRareIdles = 60;

static std::string idleAnimation(int number) { return "idle_" + std::to_string(number); }

NPCMapObject* NPCMapObject::create(const std::string& name, const NQ::NQAmfCpp& record) {
    NPCMapObject* const visitor = createMapObject<NPCMapObject>(name);
    if (visitor) visitor->loadSounds(record);
    return visitor;
}

void NPCMapObject::setup(Point entry, Point spot, Point exit, float startDelay, int speed) {
    entry_ = entry;
    spot_ = spot;
    exit_ = exit;
    // If the fraction is spread evenly from 0 to 1, about one visitor in five heads for the spot
    // itself. The others get a free cell near it, or the spot after all when none is found.
    destination_ = randomFraction() > 0.8f ? spot : getRandomNearEmptyPlace(spot);
    if (destination_ == kNoCell) destination_ = spot;
    state_ = Arriving;
    startDelay_ = startDelay;
    moveSpeed_ = speed;
}

Point NPCMapObject::getEmptyPoint(Point cell) const {
    return checkPlaceEmpty(cell) ? cell : getRandomNearEmptyPlace(cell);
}

void NPCMapObject::start() {
    if (state_ == Waiting)
        showIdleState();
    else if (startDelay_ > 0)
        callLater(startDelay_, this, &NPCMapObject::tryMoveToDestination);
    else
        tryMoveToDestination();
}

void NPCMapObject::onClick(engine::Touch* touch) {
    RoamingMapObject::onClick(touch);
    if (state_ == Waiting) Dialog::show(UserController::instance()->getGuestBySlot(slotId_));
}

// --- Walking ---

void NPCMapObject::walkTo(Point cell, int state) {
    state_ = state;
    destination_ = cell;
    tryMoveToDestination();
}

void NPCMapObject::arrive() { walkTo(destination_, Arriving); }

void NPCMapObject::goFromSpot() { walkTo(exit_, Leaving); }

bool NPCMapObject::isPlaceAvailable(Point cell) const {
    const CellPlaceholder* const holder = getPlaceholderAt(cell);
    // The cell must be on the road layer and also occupied there, since an empty one has no road
    // to walk on.
    return holder && holder->getLayerId() == RoadMapObject::kLayerId &&
           !MainMapModel::instance()->isPlaceholderEmptyAtPos(holder->getX(), holder->getY());
}

void NPCMapObject::onStepStart(Point offset) {
    const bool walksAway = offset.y > 0;
    playAnimation(walksAway ? "walk_back" : "walk");
    // The picture is mirrored when both comparisons agree: an offset of (1, 1) or (-1, -1) flips
    // it, (1, -1) does not.
    setFlipX(walksAway == (offset.x > 0));
}

void NPCMapObject::moveComplete(bool arrived) {
    RoamingMapObject::moveComplete(arrived);
    // Here a stroll has ended, as the walk to the spot still runs under Arriving.
    if (state_ == Waiting) {
        showIdleState();
    } else if (state_ == Leaving) {
        // He is removed even if he did not get as far as the exit.
        MapController::instance()->removeObjectFromMap(this);
    } else if (state_ == Arriving) {
        // A blocked way must not keep him from waiting, so he is put near his spot first.
        if (!arrived) jumpToSpot();
        showState(Waiting);
    }
}

bool NPCMapObject::isNearSpot(Point cell) const {
    const auto reach = static_cast<float>(getSearchDistance());
    // The reach is a square: with a search distance of 2, a spot at (10, 10) takes in cells 8 to
    // 12 on both axes.
    return std::abs(cell.x - spot_.x) <= reach && std::abs(cell.y - spot_.y) <= reach;
}

void NPCMapObject::jumpToSpot() {
    const auto record = getObjectData();
    if (!record || isNearSpot(record->getPosition())) return;
    const Point place = getEmptyPoint(spot_);
    if (place == kNoCell) return;
    forgetStep();
    setPosition({});
    MapController::instance()->changeObjectPosition(record, place, false);
}

// --- Waiting ---

void NPCMapObject::showIdleState() {
    if (state_ != Waiting) return;
    // About one time in ten he strolls instead. The loop goes on from moveComplete() when he
    // stops.
    if (randomFraction() < 0.1f) return walkAround();
    const int number = getIdleAnimNum();
    playAnimation(idleAnimation(number), true,
                  BoundCallCreator::create(this, &NPCMapObject::idleAnimationCallback));
    if (number == kIdleAnimationWithSound) playSound(idleSound_);
}

void NPCMapObject::idleAnimationCallback() {
    clearAnimationId();
    showIdleState();
}

int NPCMapObject::getIdleAnimNum() {
    // This only counts the animations that exist, so they must be numbered from 1 without gaps for
    // the choice below to hit real ones.
    if (idleAnimationCount_ == 0) {
        for (int number = 1; number <= kMostIdleAnimations; ++number)
            idleAnimationCount_ += haveAnimation(idleAnimation(number));
    }
    if (idleAnimationCount_ < 2) return 1;
    // With 4 animations each rare one gets 60 / 3 = 20 percent: a roll of 45 gives 2 + 2 = 4,
    // while 60 or more gives at least 5 and falls back to 1. The early return for fewer than two
    // prevents a division by zero.
    const int percentOfEach = kPercentOfRareIdles / (idleAnimationCount_ - 1);
    const int number = 2 + randomPercent() / percentOfEach;
    return number <= idleAnimationCount_ ? number : 1;
}

void NPCMapObject::walkAround() {
    const auto record = getObjectData();
    if (!record) return;
    const Point place = getRandomNearEmptyPlace(record->getPosition());
    // Strolls start from where he stands, so without this check several in a row could carry him
    // far from his spot.
    if (place == kNoCell || !isNearSpot(place)) return showIdleState();
    move(place);
}

// --- The answer ---

void NPCMapObject::showState(int state) {
    // Repeating the current state does nothing, so a second identical answer does not restart the
    // reaction.
    if (std::exchange(state_, state) != state) changeState();
}

void NPCMapObject::changeState() {
    if (state_ == Served)
        react("happy", positiveSound_);
    else if (state_ == Refused)
        react("sorry", negativeSound_);
    else
        showIdleState();
}

void NPCMapObject::react(const std::string& animation, const std::string& sound) {
    // He may have begun a stroll while the player made up his mind.
    finishMoving();
    playAnimation(animation, true, BoundCallCreator::create(this, &NPCMapObject::goFromSpot));
    playSound(sound);
}

// --- Sounds ---

void NPCMapObject::readSound(const NQ::NQAmfCpp& record, const char* key, std::string& sound) {
    if (record.isSet(key)) sound = record.at(key).toStr();
}

void NPCMapObject::loadSounds(const NQ::NQAmfCpp& record) {
    readSound(record, "soundIdle", idleSound_);
    readSound(record, "soundPositive", positiveSound_);
    readSound(record, "soundNegative", negativeSound_);
}

void NPCMapObject::playSound(const std::string& name) {
    if (name.empty()) return;
    // His new sound cuts off the one he may still be making.
    SoundController::instance()->stopSound(this);
    SoundController::instance()->playSound(name, this);
}
