/*
 * Keeps the sheets on the board in step with the player's orders. Creation swaps the list pictures
 * inside the board's own animation for a sheet and a pencil per slot, held in orderLists_, and the
 * later methods rely on that map. News of orders, goods and money passes through
 * updateOrderStateLater and ends, a moment later, in updateOrderState, which compares the new
 * state with the one in finishedOrders_ to choose what to play. The callbacks then freeze the
 * skeletons on their last frame. On another player's farm the sheets are set once in start() and
 * deferred updates are not scheduled.
 */
#include "Classes/MainMap/MapObjects/OrdersBoardMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/Orders/OrdersBoard.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQDefine.h"

using engine::Node;
using engine::Point;

static constexpr int kSlots = FinishedOrders::SlotsCount;
// Indexed by slot - 1, as slots count from 1. The places are relative to the node that held the
// original picture of the list.
static constexpr Point kSheetPlaces[kSlots] = {{7, 103},       {37, 95},     {67.25f, 68}, {8, 65.5f},
                                               {37.5f, 59.5f}, {67, 36.05f}, {8, 30.55f},  {38.5f, 22}};
static constexpr Point kPencilOffset{0, -15};
// Slot n puts its sheet at 1000 + n and its pencil at 1001 + n, so a pencil lies above its own
// sheet: for slot 3 that is 1003 and 1004.
static constexpr int kSheetZOrder = 1000;
static constexpr float kUpdateDelay = 0.1f;

// The layer is drawn no more. Gives the node in which its picture stood; null without such a layer.
static Node* takePictureOut(SkeletAnimationLayer* layer) {
    LazySprite* const lazy = layer ? layer->getSprite() : nullptr;
    if (!lazy) return nullptr;
    lazy->setVisible(true);
    engine::Sprite* const sprite = lazy->getSprite();
    if (!sprite) return nullptr;
    // Read before the removal, since a sprite that has been taken out no longer has a parent to
    // give.
    Node* const parent = sprite->getParent();
    sprite->removeFromParent();
    // Both the lazy sprite and the layer hold on to the picture, so both must let go of it, or
    // they would still refer to a sprite that has left the scene.
    lazy->forgetSprite();
    layer->forgetSprite();
    return parent;
}

static void hide(SkeletAnimation& skeleton) {
    skeleton.hideCurrentAnimation();
    skeleton.isPaused = true;
}

static void restart(SkeletAnimation& skeleton) {
    skeleton.isPaused = false;
    skeleton.restartAnimation();
    skeleton.restartCache();
}

// Leaves the last frame standing. A skeleton held like this stays still until restart() lifts the
// pause.
static void holdAtEnd(SkeletAnimation& skeleton) {
    skeleton.isPaused = true;
    skeleton.seekToEndOfAnim();
}

static void showEndOf(SkeletAnimation& skeleton, const std::string& animation) {
    skeleton.playAnimation(animation, true);
    holdAtEnd(skeleton);
}

OrdersBoardMapObject::OrdersBoardMapObject() {
    // With this starting value the first update after loading does not count as an arrival, so
    // orders that were already there appear without "phase_1" and its sound.
    for (int slot = 1; slot <= kSlots; ++slot) finishedOrders_[slot] = NoOrdersAtAll;
}

OrdersBoardMapObject* OrdersBoardMapObject::create(const std::string& name) {
    OrdersBoardMapObject* const board = createSingletonMapObject<OrdersBoardMapObject>(name, false);
    if (!board) return nullptr;
    board->getAnimation()->setAllowToDestroyLazySpites(false);
    board->initMapObject();
    return board;
}

void OrdersBoardMapObject::initMapObject() {
    orderLists_.clear();
    for (int slot = 1; slot <= kSlots; ++slot) {
        // A slot whose layer or skeletons cannot be had gets no entry and the others go on, so the
        // skeletons found in the map are not null.
        if (const OrderList list = injectOrderListToOrdersBoard(slot); list.first) orderLists_[slot] = list;
    }
}

OrdersBoardMapObject::OrderList OrdersBoardMapObject::injectOrderListToOrdersBoard(int slot) {
    if (!getAnimation()) {
        reportError("FATAL ERROR: rootAnimation == NULL");
        return {};
    }
    const std::string name = "board_list_0" + std::to_string(slot);
    Node* const parent = takePictureOut(getAnimation()->getLayer("default", name));
    if (!parent) return {};
    // The click animation has a layer of the same name. Its picture must go too, or the old list
    // would turn up again while a tap is animated.
    takePictureOut(getAnimation()->getLayer("click", name));

    SkeletAnimation* const sheet = MapSkeleton::create(name);
    SkeletAnimation* const pencil = SkeletAnimation::create("pencil_animation");
    if (!sheet || !pencil) return {};
    const Point place = kSheetPlaces[slot - 1];
    addTo(parent, sheet, at(place).z(kSheetZOrder + slot))->getContainer()->setPosition({0, 0});
    addTo(parent, pencil, at(place + kPencilOffset).z(kSheetZOrder + slot + 1));
    for (SkeletAnimation* const skeleton : {sheet, pencil}) {
        // The animation callbacks receive only the skeleton, and the tag is how they find the slot
        // again.
        skeleton->setTag(slot);
        skeleton->isPaused = true;
    }
    return {sheet, pencil};
}

void OrdersBoardMapObject::start() {
    playDefaultAnimation();
    ProductiveMapObject::start();
    // A guest's board does not go by the visitor's own orders, so their states are not read here.
    if (!user().getIsUserFarm()) return displayGuestOrdersBoard();
    // At once, as the player may be looking at the sheets.
    FinishedOrders states = user().getFinishedOrders();
    for (int slot = 1; slot <= kSlots; ++slot) updateOrderState(slot, states[slot]);
}

void OrdersBoardMapObject::displayGuestOrdersBoard() {
    for (const auto& [slot, list] : orderLists_) {
        const auto [sheet, pencil] = list;
        // The pause has to be lifted before "phase_2" is set. It is put back straight afterwards,
        // so the sheet stands still and no callback is needed.
        restart(*sheet);
        sheet->playAnimation("phase_2", false);
        sheet->isPaused = true;
        hide(*pencil);
    }
}

// --- The sheets follow the orders ---

void OrdersBoardMapObject::updateOrdersState() {
    FinishedOrders states = user().getFinishedOrders();
    for (int slot = 1; slot <= kSlots; ++slot) updateOrderStateLater(slot, states[slot]);
}

void OrdersBoardMapObject::newOrder(int slot, UserOrderSlot order) {
    // The state is worked out now and handed to the deferred call, which does not ask again.
    updateOrderStateLater(slot, user().checkOrderState(order));
}

void OrdersBoardMapObject::completeOrder(int slot) {
    // Recorded at once and not after the delay, so that the next update to run for this slot
    // already compares with an awaited order and plays a new one as an arrival.
    if (user().getIsUserFarm()) finishedOrders_[slot] = OrderIsAwaited;
    updateOrderStateLater(slot, OrderIsAwaited);
}

void OrdersBoardMapObject::updateOrderStateLater(int slot, _FinishedOrdersValType state) {
    if (user().getIsUserFarm())
        callLater(kUpdateDelay, this, &OrdersBoardMapObject::updateOrderState, slot, state);
}

void OrdersBoardMapObject::updateOrderState(int slot, _FinishedOrdersValType state) {
    // The new state is stored even when the slot has no sheet. The old one is kept aside because
    // the choice below depends on the change and not on the new state alone.
    const _FinishedOrdersValType shown = std::exchange(finishedOrders_[slot], state);
    if (!orderLists_.contains(slot)) return;
    const auto [sheet, pencil] = orderLists_.at(slot);
    // Both are blanked first, whatever comes next. A slot without an order is then finished, and
    // no tick of an earlier order stays behind.
    for (SkeletAnimation* const skeleton : {sheet, pencil}) {
        skeleton->hideAllAnimations();
        skeleton->isPaused = true;
    }
    if (state == NoOrdersAtAll || state == OrderIsAwaited) return;

    const bool isReady = state == OrderCanBeCompleted;
    // An order that follows an awaited one is new: its sheet arrives with "phase_1", and the
    // callback decides how it goes on.
    if (shown == OrderIsAwaited) {
        playOnce(sheet, "phase_1",
                 isReady ? &OrdersBoardMapObject::newCompletedOrdefFirstStaceAnimationFinished
                         : &OrdersBoardMapObject::listAnimationAnimation);
        SoundController::instance()->playSound("NewOrder");
    } else if (isReady && shown != OrderLacksGoodsOrMoney) {
        showEndOf(*sheet, "phase_3");
        showEndOf(*pencil, "mark");
    } else {
        // The pencil moves only when an order goes from lacking something to deliverable. An order
        // that still lacks something gets the sheet alone.
        if (isReady) playOnce(pencil, "mark", &OrdersBoardMapObject::pencilAnimationFinished);
        playOnce(sheet, "phase_2", &OrdersBoardMapObject::listAnimationAnimation);
    }
}

void OrdersBoardMapObject::playOnce(SkeletAnimation* skeleton, const std::string& animation,
                                    void (OrdersBoardMapObject::*then)(SkeletAnimation*)) {
    // Needed because updateOrderState leaves the skeletons paused, and a paused one would not
    // reach the end that triggers the callback.
    restart(*skeleton);
    skeleton->playAnimation(animation, true, BoundCallCreator::create(this, then, skeleton));
}

void OrdersBoardMapObject::listAnimationAnimation(SkeletAnimation* sheet) {
    sheet->showCurrentAnimation();
    holdAtEnd(*sheet);
}

void OrdersBoardMapObject::pencilAnimationFinished(SkeletAnimation* pencil) { holdAtEnd(*pencil); }

void OrdersBoardMapObject::newCompletedOrdefFirstStaceAnimationFinished(SkeletAnimation* sheet) {
    const int slot = sheet->getTag();
    // Asked afresh, because goods or money may have changed while "phase_1" was playing.
    if (user().checkOrderState(slot) == OrderCanBeCompleted) {
        restart(*getAnimation());
        playDefaultAnimation();
        playOnce(sheet, "phase_3", &OrdersBoardMapObject::listAnimationAnimation);
        playOnce(orderLists_.at(slot).second, "mark", &OrdersBoardMapObject::pencilAnimationFinished);
    }
    listAnimationAnimation(sheet);
}

// --- Taps ---

engine::Rect OrdersBoardMapObject::touchFrame() {
    constexpr float part = 0.6f;
    const engine::Rect whole = ProductiveMapObject::touchFrame();
    // Origin and size shrink together, so the frame draws in towards the zero point of its
    // coordinates: origin (-100, 0) with size (200, 150) becomes (-60, 0) with (120, 90).
    return {whole.origin * part, whole.size * part};
}

void OrdersBoardMapObject::onClick(engine::Touch* touch) {
    ProductiveMapObject::onClick(touch);
    playAnimation("click", true, BoundCallCreator::create(this, &OrdersBoardMapObject::playDefaultAnimation));
    // The tap is animated before this check, so a board that is still locked also reacts, and then
    // says which level it needs.
    if (!hasLevelElseTell(*this)) return;
    // While the car waits with a finished order, a tap on the board collects the reward instead of
    // opening the list.
    if (MapController::instance()->isCarWaitCollecting() && user().haveDoneOrder())
        GameLogic::instance()->collectOrderReward();
    else
        OrdersBoard::show();
}

bool OrdersBoardMapObject::hasLevelElseTell(const BaseMapObject& tapped) {
    // The minimum itself is enough: with a levelMin of 7, a player of level 7 gets in and one of
    // level 6 sees the message.
    const int levelMin = settingIn(&DataHolder::ordersSettings, "levelMin");
    if (user().getLevel() >= levelMin) return true;
    MapMessageController::instance()->showOneInTime(
        phrase("available_by_level", phrase("orders_caption"), levelMin), tapped.getCellPlaceholder(),
        MessageLockedBuilding, true);
    return false;
}

void OrdersBoardMapObject::tellRewardHasNoRoom(const BaseMapObject& tapped) {
    MapMessageController& messages = *MapMessageController::instance();
    const auto [type, text] = messages.getFullStorageMessage(user().getLastDoneOrder().rewardResourceId);
    // Messages are placed relative to the centre of the screen, hence the subtraction.
    const Point point = MainMap::instance()->getScreenCoordsOfObject(&tapped) - NQDefine::getScreenCenter();
    messages.showOneInTime(text, point, type, true);
}
