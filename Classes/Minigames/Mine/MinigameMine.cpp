/*
 * Runs a catching game: rocks fall in columns, and a tram steered by touch collects them until
 * their mass fills it. initGame must come first, since it loads the kinds of rock, the speeds and
 * the seed, and starts the generator. Then two clocks work on activeDrops_: in every frame update
 * moves the tram and the rocks, and every half second generateDrops may clear spent rocks and add
 * new ones. A full tram gets no more rocks, and when the last one has gone cleanupDrops calls
 * gameFinished, which sends the result and closes the board.
 */
#include "Classes/Minigames/Mine/MinigameMine.h"

#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Utils/Utils.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"
#include "NQ/Time.h"
#include "engine/input/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Point;
using engine::Ref;

static constexpr int kTouchPriority = -1000;
static constexpr float kGeneratorPeriod = 0.5f;
static constexpr int kColumns = 9;
// Added to a rock's column when it has given it back.
static constexpr int kLeftColumn = 10;

static float deviceFactor() { return byDevice(2); }

static void showFarm(bool shown) {
    if (engine::Node* const view = MainMap::instance()->getParent()) view->setVisible(shown);
}

// Only the first finger counts. Taking off the centre gives the coordinates that tramRect_ and the
// rocks use.
static Point placeOf(const engine::TouchSet& touches) {
    return touches.first()->getLocation() - NQDefine::getScreenCenter();
}

MinigameMine::MinigameMine()
    : winSize_{NQDefine::width(), NQDefine::height()}, scale_(winSize_.height / byDevice(1536)),
      animationScale_(scale_ * deviceFactor()), lastTick_(getmtime()) {
    callLater(0.1f, this, &MinigameMine::registerTouches);
    setAnchorPoint({0, 0});
    setScale(1 / getWindowScale());
    addInterface();
    addShaft();
    for (int column = 0; column < kColumns; ++column) freeColumns_.insert(column);
    // In every frame: a deferred call would come in every third one at best, and the rocks would stutter.
    scheduleUpdate();
}

std::string MinigameMine::getMinigameType() const { return MinigameMineDescription::getMinigameType(); }

// --- Beginning and end ---

void MinigameMine::initGame() {
    const MinigameMineDescription* const mine = MinigameMineDescription::current();
    if (!mine) return;
    const auto* const difficulty =
        dynamic_cast<const MineDifficulty*>(mine->getDifficultyByLevel(mine->getDifficulty()));
    if (!difficulty) return reportError("difficulty wrong value");

    const NQ::NQAmfCpp* const kinds = DataHolder::instance()->mineRocks;
    for (const DropDescr& rock : difficulty->rocks) {
        const std::string key = std::to_string(rock.id);
        if (!kinds || !kinds->isSet(key)) continue;
        // Both lists grow together, so that an index drawn by weight also finds the kind; a rock
        // missing from the table goes into neither.
        dropWeights_.push_back(rock.weight);
        dropKinds_.emplace_back(kinds->at(key));
    }
    // The base is shared through Utils: getRewardChests puts its own seed there for the chests.
    Utils::pseudoRandomBase = mine->getSeed();
    capacity_ = mine->getTramCapacity();
    // A speed of 50 gives 0.5 points a millisecond before scaling. moveTram applies scale_ later,
    // while fallSpeed_ already holds it within animationScale_.
    tramStep_ = mine->getTramSpeed() / 100.0f * deviceFactor();
    fallSpeed_ = difficulty->speed / 100.0f * animationScale_;
    rockRate_ = difficulty->rpm / 60.0f;
    showLoad();
    callEvery(kGeneratorPeriod, this, &MinigameMine::generateDrops);
}

void MinigameMine::open() {
    Window::open();
    showFarm(false);
}

void MinigameMine::close() {
    Window::close();
    showFarm(true);
}

void MinigameMine::safeRemove() {
    // A reload clears the stack without closing its windows.
    showFarm(true);
    Window::safeRemove();
}

void MinigameMine::setIsPaused(bool paused) {
    // On resuming, the tram stays where it stands instead of running on to the target from before
    // the pause.
    if (std::exchange(paused_, paused) && !paused) tramTarget_ = tramRect_.origin.x;
}

// Some windows open by themselves, above whatever is there.
bool MinigameMine::isStill() const {
    const auto* const above = dynamic_cast<FarmWindow*>(WindowManager::instance()->lastStackWindow());
    return paused_ || (above && !above->getIsClosing());
}

void MinigameMine::gameFinished() {
    // Stops generateDrops and update, so that neither works on a board that is closing.
    cancelCalls(this);
    unscheduleUpdate();
    MinigameManager& manager = *MinigameManager::instance();
    manager.sendFinish(score_, events_);
    // Done before the rewards are shown, because getRewardChests draws as many chests as this
    // sets.
    if (MinigameMineDescription* const mine = MinigameMineDescription::current())
        mine->setRewardCount(score_);
    manager.showRewards(getMinigameType());
    clcClose(this);
}

// --- Touches ---

void MinigameMine::registerTouches() {
    engine::TouchDispatcher::instance().addReceiver(this, kTouchPriority);
}

void MinigameMine::touchesBegan(const engine::TouchSet& touches) {
    const Point point = placeOf(touches);
    if (isStill() || pauseButton_->getBoundingBox().contains(point)) return;
    for (const Ref<Drop>& drop : activeDrops_) {
        // A tapped bomb goes without freezing the tram, since blowUp marks it as passed. The rock
        // stays in activeDrops_ until cleanupDrops, so the loop can go on.
        if (!drop->getIsPassed() && drop->getData()->freezes() && drop->contains(point)) blowUp(*drop);
    }
    steerTo(point.x);
}

void MinigameMine::touchesMoved(const engine::TouchSet& touches) {
    if (!isStill()) steerTo(placeOf(touches).x);
}

void MinigameMine::steerTo(float x) { tramTarget_ = std::clamp<float>(x, -halfRange_, halfRange_); }

// --- The tick ---

void MinigameMine::update(float) {
    const std::int64_t now = getmtime();
    // The device's clock can be set back.
    const float milliseconds = std::max(std::round((now - std::exchange(lastTick_, now)) / 1000.0f), 0.0f);
    // Comes after lastTick_ has moved on, so that the time of a pause is not made up in one leap
    // afterwards.
    if (isStill()) return;
    // A freeze caught in second 100 with a debuffParam of 3 sets 103, and the tram moves again in
    // 104.
    if (freezeUntil_ > 0 && freezeUntil_ < NQTime()) {
        if (tram_) tram_->playAnimation("default", false);
        freezeUntil_ = 0;
    }
    // A frozen tram stands but can still catch what falls on it, as the rocks move on regardless.
    if (!full_ && freezeUntil_ == 0) moveTram(milliseconds);
    for (const Ref<Drop>& drop : activeDrops_) moveDrop(*drop, milliseconds);
}

void MinigameMine::moveTram(float milliseconds) {
    float& x = tramRect_.origin.x;
    const float way = tramTarget_ - x;
    const float step = std::trunc(milliseconds * tramStep_ * scale_);
    // Near its target the tram lands exactly on it and cannot overshoot: with a step of 16 it goes
    // from 0 to 16, but from 90 straight to 100.
    x = std::abs(way) < 1 || std::abs(way) <= step ? tramTarget_ : x + std::copysign(step, way);
    if (tram_) tram_->setPosition(tramRect_.origin);
}

void MinigameMine::moveDrop(Drop& drop, float milliseconds) {
    const Point place = drop.getPosition() - Point{0, milliseconds * fallSpeed_};
    drop.setPosition(place);
    // On a screen 1000 high a rock starts near 500 and frees its column at 100, so the next one
    // can follow before it lands.
    if (place.y < 0.1f * winSize_.height) releaseColumn(drop);
    // A long step can take a rock past the tram's upper edge and the track at once; blowUp then
    // marks it as passed, and it is not caught.
    if (!drop.isEmpty() && place.y < trackY_) blowUp(drop);

    if (drop.getIsPassed() || place.y >= tramRect_.origin.y + tramRect_.size.height / 2) return;
    // Set whether or not the tram is below, so that a missed rock cannot be caught from the side
    // further down.
    drop.setIsPassed(true);
    if (mass_ < capacity_ && std::abs(place.x - tramRect_.origin.x) < tramRect_.size.width / 2)
        catchDrop(drop);
}

void MinigameMine::catchDrop(Drop& drop) {
    const MineDrop& kind = *drop.getData();
    if (kind.freezes()) {
        freezeUntil_ = NQTime() + kind.debuffParam;
        if (tram_) tram_->playAnimation("broken", false);
        return blowUp(drop);
    }
    // The last rock is taken whole: 8 of 10 and a rock of 5 make 13, and moveDrop then lets no
    // more in.
    mass_ += kind.mass;
    score_ += kind.score;
    events_.push_back(drop.getIndex());
    drop.hide();
    showFlyScore(drop.getPosition(), kind.score);
    showLoad();
    full_ = mass_ >= capacity_;
}

void MinigameMine::blowUp(Drop& drop) {
    drop.setIsPassed(true);
    drop.hide();
    playBlastAnimation(drop.getPosition(), drop.getData()->freezes());
}

void MinigameMine::releaseColumn(Drop& drop) {
    if (drop.getColumn() >= kLeftColumn) return;
    freeColumns_.insert(drop.getColumn());
    // Column 3 becomes 13, which marks it as given back; otherwise a second call could free a
    // column that a newer rock already holds.
    drop.setColumn(drop.getColumn() + kLeftColumn);
}

// --- New rocks ---

void MinigameMine::generateDrops() {
    if (isStill()) return;
    spawnClock_ += kGeneratorPeriod;
    // At 60 rocks a minute the first call reaches 0.5 and waits, and the second reaches 1 and adds
    // a rock; at 240 each call adds two.
    const int due = static_cast<int>(spawnClock_ * rockRate_);
    if (due < 1) return;
    // The clean-up can end the game.
    const Ref<MinigameMine> hold(this);
    cleanupDrops();
    // The clock is not reset here, so each further call cleans up again until the last rock has
    // gone and the game ends.
    if (full_) return;
    spawnClock_ = 0;
    for (int i = 0; i < due; ++i) {
        if (!addDrop()) break;
    }
}

// The server repeats the draws to learn what was caught: each one takes a number, whatever becomes of it.
bool MinigameMine::addDrop() {
    const int kind = Utils::getRandomIndexInArrayOfWeight(dropWeights_, true);
    if (kind >= std::ssize(dropKinds_)) return true;
    // Counted before the check for a free column, so that a rock without room still uses up its
    // number.
    ++dropIndex_;
    if (freeColumns_.empty()) return false;
    SkeletAnimation* const animation = addAnimation(dropLayer_, dropKinds_[kind].picture, {}, 0);
    if (!animation) return true;

    const int column = randomElement(std::vector<int>(freeColumns_.begin(), freeColumns_.end()));
    freeColumns_.erase(column);
    // The rock gets a pointer into dropKinds_, which initGame has to fill before the first rock is
    // made.
    Drop* const drop = Drop::create(animation, &dropKinds_[kind]);
    drop->setIndex(dropIndex_);
    drop->setColumn(column);
    // Reckoned in whole numbers: a halfRange_ of 400 sets the columns 100 apart, from -400 for
    // column 0 through 0 for column 4 to 400 for column 8.
    const int x = column * (2 * halfRange_ / (kColumns - 1)) - halfRange_;
    drop->setPosition(
        {static_cast<float>(x), winSize_.height / 2 + drop->getRect().size.height * 0.4f * randomFraction()});
    activeDrops_.emplace_back(drop);
    return true;
}

void MinigameMine::cleanupDrops() {
    for (const Ref<Drop>& drop : activeDrops_) {
        // A rock blown up high above has not reached the height where moveDrop frees its column,
        // and once erased it never would.
        if (drop->isEmpty()) releaseColumn(*drop);
    }
    std::erase_if(activeDrops_, [](const Ref<Drop>& drop) { return drop->isEmpty(); });
    if (full_ && activeDrops_.empty()) gameFinished();
}
