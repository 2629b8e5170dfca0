/*
 * Runs the train as a chain of states: hidden, running in, braking, standing, starting, running
 * out and hidden again. The end of a walk moves it on through moveComplete and changeState, while
 * checkTime, called every second, watches the timetable in the two states without a walk. setup
 * and setTime must come before start, which reads their cells and times. Each step sets the state
 * before it moves, because the speed and the sorting depend on it. The crossing is held from
 * departure until the train vanishes.
 */
#include "Classes/MainMap/MapObjects/TrainMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CrossingController.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Random.h"

#include <optional>

using engine::Point;

// start shifts the picture by this and visibleFrame shifts the frame by the same amount, so that
// taps meet what is drawn.
static constexpr Point kPictureOffset{-415, -245};
// It sets out so many seconds before its arrival.
static constexpr int kHeadStart = 5;
// The row up to which the line is out of the hill.
static constexpr int kTunnelMouth = 75;

// For the cells that the train covers from x, y. Without a z order each gets back its own.
static void setFootprintZOrder(const MapObjectDataBase& record, int x, int y,
                               std::optional<int> zOrder = {}) {
    // Columns count up from x and rows count down from y: from 10, 20 a size of 2 by 3 covers
    // columns 10 and 11 and rows 20, 19 and 18. Cells outside the grid are skipped.
    for (int column = x; column < x + record.getWidth(); ++column) {
        for (int row = y; row > y - record.getHeight(); --row) {
            if (CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(column, row))
                cell->setZOrder(zOrder.value_or(MainMapModel::zOrderOf(column, row)));
        }
    }
}

void TrainMapObject::setup(Point entry, Point slow, Point halt, Point speedUp, Point finish) {
    startPoint_ = destination_ = entry;
    slowPoint_ = slow;
    stopPoint_ = halt;
    movePoint_ = speedUp;
    // The walk ends four rows before the given cell: a finish in row 30 becomes row 26.
    finishPoint_ = finish - Point{0, 4};
}

void TrainMapObject::setTime(int arriving, int leaving) {
    arriveTime_ = arriving;
    leaveTime_ = leaving;
}

// --- The timetable ---

void TrainMapObject::start() {
    if (SkeletAnimation* const picture = getAnimation()) picture->setPosition(kPictureOffset);
    if (!getObjectData()) return;
    // Both comparisons are strict: with arrival at 1000 and leaving at 1600 the train is due from
    // 996 to 1599.
    const bool isDue = arriveTime_ - kHeadStart < serverTime() && serverTime() < leaveTime_;
    if (isDue && !arrived && UserController::instance()->getIsUserFarm()) {
        // Only on the player's own farm, and only if it has not stopped yet, does a due train run
        // in; otherwise it is put straight at the halt. If placing fails, the state of a new train
        // stays New, which checkTime and changeState pass over.
        if (placeAt(startPoint_)) runIn();
    } else if (placeAt(isDue ? stopPoint_ : startPoint_)) {
        state_ = isDue ? State::Standing : State::Hidden;
        playAnimation("stay");
        setVisible(isDue);
    }
    updateFrame();
    callEvery(1, this, &TrainMapObject::checkTime);
}

void TrainMapObject::checkTime() {
    if (state_ == State::Hidden && arriveTime_ - kHeadStart < serverTime()) {
        runIn();
    } else if (state_ == State::Standing && serverTime() >= leaveTime_) {
        changeState();
    }
}

void TrainMapObject::sendTrain() {
    if (state_ == State::Standing) changeState();
}

void TrainMapObject::moveComplete(bool success) {
    // The base closes the finished walk before changeState may begin the next. The state moves on
    // whether or not the walk succeeded.
    RoamingMapObject::moveComplete(success);
    changeState();
}

void TrainMapObject::changeState() {
    switch (state_) {
    case State::RunningIn:
        return driveOn(State::Braking, stopPoint_);
    case State::Braking:
        return stop();
    case State::Standing:
        return depart();
    case State::Starting:
        return driveOn(State::RunningOut, finishPoint_);
    case State::RunningOut:
        return vanish();
    case State::New:
    case State::Hidden:
        return;
    }
}

void TrainMapObject::runIn() {
    state_ = State::RunningIn;
    destination_ = slowPoint_;
    setVisible(true);
    // Without smoke while it is in the hill.
    playAnimation("motion2");
    callLater(4, this, &TrainMapObject::playSmokeAnimation);
    tryMoveToDestination();
}

void TrainMapObject::driveOn(State state, Point point) {
    state_ = state;
    destination_ = point;
    playSmokeAnimation();
    tryMoveToDestination();
}

void TrainMapObject::stop() {
    arrived = true;
    state_ = State::Standing;
    // showAnimation follows once the braking picture has played, and finds the state already
    // Standing, so it goes on to the resting picture and the signal.
    playAnimation("breaking", true, BoundCallCreator::create(this, &TrainMapObject::showAnimation));
    SoundController::instance()->playSound("TrainArrival");
}

void TrainMapObject::depart() {
    CrossingController& crossing = *CrossingController::instance();
    // While the crossing is taken the train stays Standing. Once its leaving time has come,
    // checkTime tries again every second. What is retained and closed here is released and opened
    // in vanish.
    if (!crossing.getIsEmpty()) return;
    crossing.retainCross();
    crossing.closeCross();
    arrived = false;
    state_ = State::Starting;
    destination_ = movePoint_;
    playAnimation("start", true, BoundCallCreator::create(this, &TrainMapObject::showAnimation));
    // The starting picture gets two seconds before the wheels roll. The delayed call reads
    // destination_, so that is set above.
    callLater(2, this, &TrainMapObject::tryMoveToDestination);
    SoundController::instance()->playSound("TrainDeparture");
}

void TrainMapObject::vanish() {
    CrossingController::instance()->releaseCross();
    CrossingController::instance()->openCross();
    state_ = State::Hidden;
    // This comes last, as the object may not outlive its removal.
    MapController::instance()->removeTrain(this);
}

float TrainMapObject::getMoveSpeed() const {
    if (state_ == State::RunningIn) return 120;
    if (state_ == State::RunningOut) return 100;
    return state_ == State::Starting || state_ == State::Braking ? 60 : 0;
}

void TrainMapObject::showAnimation() {
    if (state_ != State::Standing) return playSmokeAnimation();
    queueSignal();
    playAnimation("stay");
}

void TrainMapObject::queueSignal() {
    // A fraction of 0.5 makes a wait of 55 seconds.
    callLater(10 + 90 * randomFraction(), this, &TrainMapObject::playSignal);
}

void TrainMapObject::playSignal() {
    if (state_ == State::Standing && !TrainStation::existing())
        SoundController::instance()->playSound("TrainSignal");
    // The next signal is queued even when this one was silent, so signals resume after the station
    // window is closed.
    queueSignal();
}

// --- On the map ---

void TrainMapObject::onClick(engine::Touch* touch) {
    if (!TrainStation::canShowStation()) return;
    RoamingMapObject::onClick(touch);
    WindowManager::instance()->addWindow(TrainStation::instance());
}

bool TrainMapObject::placeAt(Point point) {
    // The record is not checked here: start has done so before it calls.
    const auto record = getObjectData();
    record->x = static_cast<int>(point.x);
    record->y = static_cast<int>(point.y);
    return placeWholeObjectAtPlaceholder(getPlaceholderAt(point));
}

bool TrainMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    if (!placeOnCell(cell)) return false;
    cell->setLayerId(getObjectId());
    return true;
}

void TrainMapObject::reorderZ(float) {
    const CellPlaceholder* const left = getCellPlaceholder();
    if (!left) return;
    RoamingMapObject::reorderZ();
    CellPlaceholder* const entered = getCellPlaceholder();
    const auto record = getObjectData();
    // The z orders change only when the train has entered another cell.
    if (entered == left || !record) return;

    // The row by which the whole length of it is sorted among its neighbours.
    int row = record->y - 3;
    // With the record in row 80 and a height of 10, a departing train sorts by row 74, one running
    // in by row 88, and one that is braking or standing by row 77.
    if (state_ == State::Starting || state_ == State::RunningOut) row = record->y + 4 - record->getHeight();
    if (state_ == State::RunningIn && record->y > kTunnelMouth) row = record->y + 8;
    // The old cells get their own order back first. The two footprints can overlap, and the other
    // way round this would undo the new order on the cells they share.
    setFootprintZOrder(*record, left->getX(), left->getY());
    setFootprintZOrder(*record, record->x, record->y, MainMapModel::zOrderOf(record->x, row) + 1);
    entered->reorderChild(this, static_cast<int>(getPosition().y));
}

engine::Rect TrainMapObject::touchFrame() { return visibleFrame(); }

engine::Rect TrainMapObject::visibleFrame() {
    const engine::Rect frame = AnimatedMapObject::touchFrame();
    return {frame.origin + kPictureOffset, frame.size};
}
