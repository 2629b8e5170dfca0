/*
 * Drives the car through a trip as a chain of states: showLading begins it, each drive ends in
 * moveComplete, and changeState starts what follows. The car carries the goods to the crossing,
 * goes over, vanishes for a while, and comes back the same way with the money to wait for a tap.
 * The crossing is shared, so the car retains it before going over and releases it on the other
 * side. Costs and rewards are read from the last done order in UserController. Call setup first,
 * because every drive uses its points.
 */
#include "Classes/MainMap/MapObjects/CarMapObject.h"

#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/RatingController.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/CrossingController.h"
#include "Classes/MainMap/MapObjects/OrdersBoardMapObject.h"
#include "Classes/MainMap/MapObjects/ReadyHighlight.h"
#include "Classes/Orders/OrdersBoard.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"

#include <utility>

using engine::Point;

static constexpr float kSecondsAway = 3;
static constexpr int kCheckCrossCallId = 2745;
static constexpr int kBadgeZOrder = 100;
static constexpr Point kCostsPoint{50, 150};

static const UserOrderSlot& doneOrder() { return UserController::instance()->getLastDoneOrder(); }

// The drop animations get their start as an offset from the middle of the screen: an object at
// (500, 400) with the centre at (480, 320) gives (20, 80).
static Point fromScreenCenter(const BaseMapObject* object) {
    return MainMap::instance()->getScreenCoordsOfObject(object) - NQDefine::getScreenCenter();
}

// The footprint grows with x but against y: a record at (10, 7), 2 wide and 3 high, covers x 10 to
// 11 and y 7 down to 5. Places without a cell are left out, so the list holds no null and may be
// shorter than width times height.
static std::vector<CellPlaceholder*> cellsUnder(const MapObjectDataBase& record) {
    std::vector<CellPlaceholder*> cells;
    for (int x = record.x; x < record.x + record.getWidth(); ++x) {
        for (int y = record.y; y > record.y - record.getHeight(); --y) {
            if (CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(x, y))
                cells.push_back(cell);
        }
    }
    return cells;
}

// A car that goes away while it holds the crossing would otherwise keep it taken for good.
CarMapObject::~CarMapObject() { leaveCross(); }

void CarMapObject::setup(Point stay, Point drive, Point cross) {
    stayPoint_ = destination_ = stay;
    // The car stops 4 cells short in x: a drive point of (30, 12) becomes (26, 12).
    drivePoint_ = drive - Point{4, 0};
    crossPoint_ = cross;
    // With an order already done, the car starts at the end of the trip, with the money, and the
    // drive is not repeated.
    state_ = UserController::instance()->haveDoneOrder() ? State::WaitingWithMoney : State::Empty;
    changeState();
}

// --- The trip ---

void CarMapObject::showLading() {
    SoundController::instance()->playSound("CarDepartureSound");
    state_ = State::LeavingWithGoods;
    // The drive starts when the loading animation ends; meanwhile the costs are shown.
    playAnimation("lading", true, BoundCallCreator::create(this, &CarMapObject::showDriveGoods));

    DropController& drops = *DropController::instance();
    int index = 0;
    for (const auto& [id, count] : doneOrder().resources) {
        if (const std::string icon = resourceIcon(id); !icon.empty())
            drops.displayCostAnimation(makePicture(drops.getIconsBatch(), icon), kCostsPoint, count, index,
                                       this);
        // Counted even when a resource has no icon, so its place in the row stays free. After
        // three resources with indices 0 to 2 the money gets 3.
        ++index;
    }
    if (const Money& price = doneOrder().moneyToPass; price.getCount() > 0) {
        drops.displayCostAnimation(makePicture(drops.getBatch(), largeCurrencyIcon(price)), kCostsPoint,
                                   price.getCount(), index, this);
    }
}

void CarMapObject::showDriveGoods() { driveOn(State::LeavingWithGoods, "drive_goods", crossPoint_); }

// Not a drive yet: changeState first asks for the crossing, and if it is taken the car waits in
// sight on the far side.
void CarMapObject::showDriveMoney() {
    state_ = State::BeyondTheCrossing;
    setVisible(true);
    changeState();
}

void CarMapObject::arrive() { driveOn(State::ArrivingEmpty, "drive_empty", destination_); }

void CarMapObject::showEmptyCar() {
    state_ = State::Empty;
    playAnimation("empty");
}

void CarMapObject::driveOn(State state, const std::string& animation, Point destination) {
    state_ = state;
    playAnimation(animation);
    // The car may have been held at its first frame by waitCross, and must not drive with a frozen
    // picture.
    if (getAnimation()) getAnimation()->isPaused = false;
    // Must be set before the move starts, since tryMoveToDestination and the turn in moveComplete
    // both read it.
    destination_ = destination;
    tryMoveToDestination();
}

// It turns where its drive meets the road: the straight way would lead through the woods.
void CarMapObject::tryMoveToDestination() {
    const auto record = getObjectData();
    if (!record) return;
    const Point way = destination_ - record->getPosition();
    // A turn is needed when both coordinates differ. From a parking place at (10, 5) to a crossing
    // point at (20, 8) the car first goes to (10, 8); the way back uses the same corner.
    isBeforeTurn_ = way.x != 0 && way.y != 0;
    move(isBeforeTurn_ ? Point{stayPoint_.x, crossPoint_.y} : destination_);
}

// It is drawn along the road; mirrored, it backs up and down its drive.
void CarMapObject::onStepStart(Point offset) { setFlipX(offset.x * offset.y > 0); }

void CarMapObject::moveComplete(bool arrived) {
    // At the corner only half of the way is done, so the state must not advance yet. The flag is
    // cleared first, and the next call counts as the real end.
    if (std::exchange(isBeforeTurn_, false)) return move(destination_);
    setFlipX(false);
    // The base class closes this move before changeState, which may begin another.
    RoamingMapObject::moveComplete(arrived);
    changeState();
}

void CarMapObject::changeState() {
    switch (state_) {
    case State::Empty:
        return showEmptyCar();
    case State::LeavingWithGoods:
        // If the crossing is taken, state_ stays as it is, so that checkCross can run this same
        // case again later.
        if (enterCross()) driveOn(State::CrossingWithGoods, "drive_goods", drivePoint_);
        return;
    case State::CrossingWithGoods:
        // Released before the pause, so that others can use the crossing while the car is out of
        // sight.
        leaveCross();
        setVisible(false);
        runAction(engine::Sequence::create({engine::Delay::create(kSecondsAway),
                                            engine::Call::create([this](Node*) { showDriveMoney(); })}));
        return;
    case State::BeyondTheCrossing:
        if (enterCross()) driveOn(State::CrossingWithMoney, "drive_money", crossPoint_);
        return;
    case State::CrossingWithMoney:
        leaveCross();
        return driveOn(State::ReturningWithMoney, "drive_money", stayPoint_);
    // Only a car that has really driven home makes the sound; setup enters at the next case and
    // stays silent.
    case State::ReturningWithMoney:
        SoundController::instance()->playSound("CarArrivalSound");
        state_ = State::WaitingWithMoney;
        [[fallthrough]];
    case State::WaitingWithMoney:
        playAnimation("stay_money");
        showDelivery();
        if (OrdersBoard* const window = OrdersBoard::existing()) window->updatePage();
        return;
    case State::ArrivingEmpty:
        SoundController::instance()->playSound("CarArrivalSound");
        return showEmptyCar();
    }
}

// Its whole footprint is drawn at the depth of its middle.
void CarMapObject::reorderZ(float) {
    const auto record = getObjectData();
    if (!record) return;
    const CellPlaceholder* const before = getCellPlaceholder();
    // Collected before the base call, which may move the car to another cell; afterwards the old
    // footprint could no longer be found.
    const std::vector<CellPlaceholder*> left = cellsUnder(*record);
    RoamingMapObject::reorderZ();
    if (getCellPlaceholder() == before) return;

    // The old cells get their own depth back before the new ones are set. The two footprints can
    // overlap, and in the other order the shared cells would lose the car's depth.
    for (CellPlaceholder* const cell : left)
        cell->setZOrder(MainMapModel::zOrderOf(cell->getX(), cell->getY()));
    int x = 0;
    int y = 0;
    getXcYc(record.get(), x, y);
    if (!MainMapModel::instance()->getPlaceholderAtPos(x, y)) return;
    for (CellPlaceholder* const cell : cellsUnder(*record)) cell->setZOrder(MainMapModel::zOrderOf(x, y));
    if (!getParent()) return reportError("Car have not parent");
    getParent()->reorderChild(this, static_cast<int>(getPosition().y));
}

// --- The crossing ---

bool CarMapObject::enterCross() {
    // The test and the taking stand together, with nothing between them that could let another
    // user in.
    CrossingController& crossing = *CrossingController::instance();
    holdsCross_ = crossing.getIsEmpty();
    holdsCross_ ? crossing.retainCross() : waitCross();
    return holdsCross_;
}

// The flag is cleared along with the release, so a second call, such as the one from the
// destructor, does not release a crossing held by someone else.
void CarMapObject::leaveCross() {
    if (std::exchange(holdsCross_, false)) CrossingController::instance()->releaseCross();
}

void CarMapObject::waitCross() {
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &CarMapObject::checkCross), 1, 1,
                                       kCheckCrossCallId);
    // Only two states wait here: LeavingWithGoods on the near side, and BeyondTheCrossing, which
    // already carries the money.
    playAnimation(state_ == State::LeavingWithGoods ? "drive_goods" : "drive_money");
    stopAnimationAtFrame(0);
}

void CarMapObject::checkCross() {
    if (!CrossingController::instance()->getIsEmpty()) return;
    // The polling ends before changeState, since a new wait there would register a call under the
    // same id.
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kCheckCrossCallId);
    changeState();
}

// --- The reward ---

void CarMapObject::showDelivery() {
    // Id 0 means that the order pays no goods, and then there is no badge.
    if (doneOrder().rewardResourceId == 0) return;
    const engine::Size size = visibleFrame().size;
    // For a picture 200 wide and 100 high the badge sits at (-20, 30).
    Node* const badge =
        addTo(this, Node::create(), at(-0.1f * size.width, 0.3f * size.height).z(kBadgeZOrder));
    deliveryBadge_ = badge;
    Batch* const batch = addBatch(badge, "Interface");
    addPicture(batch, "ready_glow.png", at(0, 0))->runAction(pulsingGlow(1));
    addPicture(batch, "ready_star.png", at(0, 0))->runAction(turningStar());
    const std::string icon = resourceIcon(doneOrder().rewardResourceId);
    if (icon.empty()) return;
    engine::Sprite* const picture = addPicture(badge, addBatch(badge, "Icons"), icon, at(0, 0).z(1));
    // Brings icons of different sizes to one width: where byDevice gives 100, an icon 200 wide is
    // scaled by 0.5. The check keeps an empty picture from dividing by zero.
    if (const float width = picture->getContentSize().width; width > 0)
        picture->setScale(byDevice(100, 60, 30) / width);
}

void CarMapObject::onClick(engine::Touch* touch) {
    RoamingMapObject::onClick(touch);
    if (!OrdersBoardMapObject::hasLevelElseTell(*this)) return;
    if (isEmpty()) return OrdersBoard::show();
    // The tap only asks for the reward; the drops are shown by collectOrder, and collectError
    // handles a refusal. During the trip neither branch applies.
    if (isWaitCollect() && UserController::instance()->haveDoneOrder())
        GameLogic::instance()->collectOrderReward();
}

void CarMapObject::showCollecting() {
    DropController& drops = *DropController::instance();
    const UserOrderSlot& order = doneOrder();
    const Point from = fromScreenCenter(this);
    const auto drop = [&](_DropType type, const char* icon, int count) {
        if (count > 0) drops.displayDropAnimation(type, from, icon, count, 0, 1, {});
    };
    drop(DropRating, "icon_rating.png", RatingController::action(RatingAction::Order, {}));
    drop(DropGold, "gold_coin.png", order.money.getCount());
    drop(DropExp, "exp_star.png", order.exp);
    if (order.rewardResourceId > 0) {
        // The reference is weak, as the badge may be gone already.
        if (Node* const badge = deliveryBadge_.get()) badge->removeFromParent();
        drops.displayDropResource({order.rewardResourceId, order.rewardResourceCount}, from, 0);
    }
    UserController::instance()->takeCollectionItemsDrops(from);
    // Empty from here on, not from the end of the animation, so a tap in between opens the board
    // and does not collect twice.
    state_ = State::Empty;
    playAnimation("collecting", true, BoundCallCreator::create(this, &CarMapObject::showEmptyCar));
}

// The state stays WaitingWithMoney, so the player can make room and tap again.
void CarMapObject::collectError() {
    OrdersBoard::show();
    OrdersBoardMapObject::tellRewardHasNoRoom(*this);
}

// A new order does not move the car; the trip starts with showLading.
void CarMapObject::newOrder(int, UserOrderSlot) {}
