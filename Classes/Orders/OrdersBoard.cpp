/*
 * Runs the orders window: picks the slot to open with, answers clicks and passes on deliveries,
 * drops and paid speed-ups. Selection goes through onClickItem, which stops the timers of the page
 * before and shows the front for an order or the back for a slot on cooldown. A drop and a newly
 * arrived order go through it again to redraw. The window must be built before the first click,
 * because the page methods use its labels and buttons unchecked.
 */
#include "Classes/Orders/OrdersBoard.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/GameLogic/Subjects.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/OrdersBoardMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>
#include <utility>

// Must differ from the number of every slot, as the search below takes it for none found.
static constexpr int kNoSlot = -235;
// The board opens with it next time.
static int lastSelectedSlot = kNoSlot;

static int setting(const char* key) { return settingIn(&DataHolder::ordersSettings, key); }

static bool isCarHere() {
    const MapController& map = *MapController::instance();
    return map.isCarStayEmpty() || map.isCarWaitCollecting();
}

static void updateBuilding() {
    if (OrdersBoardMapObject* const building = OrdersBoardMapObject::existing())
        building->updateOrdersState();
}

// An uncompleted order in the slot selected last wins, otherwise the first uncompleted one met.
// With slots 1, 2 and 3, of which 1 is completed, a remembered 3 gives 3 and a remembered 1 gives
// 2.
static int findSlotToOpenWith() {
    int first = kNoSlot;
    for (const auto& [slot, order] : user().getOrders()) {
        if (order.completed) continue;
        if (slot == lastSelectedSlot) return slot;
        if (first == kNoSlot) first = slot;
    }
    return first;
}

// 0 when the order leaves some of each crop.
static int findLastCrop(const UserOrderSlot& order) {
    int crop = 0;
    // With several such crops the one met last is kept, so the player is asked about one at most.
    for (const auto& [id, count] : order.resources)
        if (user().isLastResource(id, count)) crop = id;
    return crop;
}

void OrdersBoard::show() {
    OrdersBoard* const window = instance();
    if (window->initOrders()) WindowManager::instance()->addWindow(window);
}

bool OrdersBoard::initOrders() {
    // Set by the onClickItem below, so it tells a built window from a new one.
    if (selectedSheet_) return false;
    if (const int slot = findSlotToOpenWith(); slot != kNoSlot) {
        addFrame();
        addSheets();
        addFrontPage();
        addBackPage();
        onClickItem(sheets_.at(slot));
        return true;
    }
    if (const OrdersBoardMapObject* const building = OrdersBoardMapObject::existing()) {
        MapMessageController::instance()->showOneInTime(
            phrase("no_more_orders"), building->getCellPlaceholder(), MessageOrdersBoard, true);
    }
    ordersListening_.leave();
    discard();
    return false;
}

void OrdersBoard::clcClose(Node* sender) {
    FarmWindow::clcClose(sender);
    if (deliveryAnimation_) deliveryAnimation_->isPaused = true;
    ordersListening_.leave();
}

// --- The selected sheet ---

void OrdersBoard::newOrder(int slot, UserOrderSlot order) {
    // An order may arrive while the window is closing, or for a slot without a sheet.
    if (closed || !sheets_.contains(slot)) return;
    ScaleButton* const sheet = sheets_.at(slot);
    sheet->setVisible(true);
    if (order.cooldown != 0) setCooldown(sheet);
    onClickItem(sheet);
}

void OrdersBoard::updatePage() { onClickItem(selectedSheet_); }

void OrdersBoard::onClickItem(Node* sheet) {
    auto* const clicked = dynamic_cast<ScaleButton*>(sheet);
    // Ends here for null too, as when updatePage is called before a sheet is selected.
    if (!clicked) return;
    lastSelectedSlot = clicked->getTag();
    markSheet(clicked);
    HintButton::purgeHints(buttonsController.get());
    // Has to precede the drawing of the page below, whose own timer it would otherwise cancel at
    // once.
    cancelCalls(this);

    if (ScaleButton* const before = std::exchange(selectedSheet_, clicked); before && before != clicked) {
        const UserOrderSlot& order = user().getOrder(before->getTag());
        // A sheet on cooldown keeps its hourglass; that of an ordinary order turns from yellow
        // back to white.
        if (order.cooldown == 0) showSheet(before, order, "paper_sheet_white.png");
    }
    selectedOrder().cooldown != 0 ? showCooldown() : showOrder();
}

UserOrderSlot& OrdersBoard::selectedOrder() const { return user().getOrder(selectedSheet_->getTag()); }

void OrdersBoard::showOrder() {
    const UserOrderSlot& order = selectedOrder();
    // Set before showDeliveryButton, which reads it. onCompleteOrder later relies on this and on
    // lastCrop_ without working them out again.
    canDeliver_ = user().checkOrderState(order) == OrderCanBeCompleted;
    lastCrop_ = findLastCrop(order);

    onFront();
    showSheet(selectedSheet_, order, "paper_sheet_yellow.png");
    dropButton_->setVisible(!order.isSpecialOrder());
    showPay(order);
    showCustomer(order.customer);
    showGoods(order);
    showDeliveryButton(isCarHere());
    if (!order.isSpecialOrder()) return;
    callEvery(1, this, &OrdersBoard::updateOrderTimer);
    updateOrderTimer();
}

void OrdersBoard::updateOrderTimer() {
    const int left = secondsUntil(selectedOrder().expires);
    if (left >= 0) {
        expiryLabel_->setString("<left>" + inlinePicture("timer_icon.png") +
                                Utils::getTimeStrCompact(left, false) + "</left>");
    } else {
        expiryLabel_->setVisible(false);
        // Not all calls: the one that ends the closing may be among them.
        cancelCalls(this, &OrdersBoard::updateOrderTimer);
    }
}

void OrdersBoard::showCooldown() {
    onBack();
    showSpeedUpPrice(setting("resetCDPrice"));
    callEvery(1, this, &OrdersBoard::updateTime);
    updateTime();
}

void OrdersBoard::updateTime() {
    // The cooldown is the moment it began: at 1000, with a dropCD of 600 and a server time of
    // 1250, 350 seconds are left.
    const int left = setting("dropCD") + selectedOrder().cooldown - serverTime();
    cooldownTime_->setString(centered(Utils::getTimeStr(std::max(left, 0), false)));
}

// --- The buttons ---

void OrdersBoard::onCompleteOrder(Node* sender) {
    if (!selectedSheet_ || !isCarHere()) return;
    GameLogic& logic = *GameLogic::instance();
    // A car that waits with a reward has to be emptied first. If that fails, the board stays open
    // and no new delivery starts.
    if (MapController::instance()->isCarWaitCollecting() && user().haveDoneOrder() &&
        !logic.collectOrderReward()) {
        if (const OrdersBoardMapObject* const building = OrdersBoardMapObject::existing())
            OrdersBoardMapObject::tellRewardHasNoRoom(*building);
        return;
    }
    const int slot = selectedSheet_->getTag();
    if (!subject::order(slot)()) return clcClose(sender); // it has run out
    // Both questions get the slot, since the board closes whichever branch is taken.
    if (!canDeliver_)
        NotEnoughRes::show({slot, NotEnoughForOrder});
    else if (lastCrop_ != 0)
        LastCrop::ask(lastCrop_, &LastCrop::setOrderAccept, slot);
    else
        logic.completeOrder(slot);
    clcClose(sender);
}

void OrdersBoard::onDropOrder(Node*) {
    if (!selectedSheet_ || selectedOrder().cooldown != 0) return;
    ServerConnection::instance()->dropOrder(selectedSheet_->getTag());
    setCooldown(selectedSheet_);
    // Needed before updatePage, which chooses the back page by the order's cooldown.
    user().setOrderCooldown(selectedSheet_->getTag());
    updateBuilding();
    updatePage();
}

void OrdersBoard::onAccelerate(Node*) {
    // isSpedUp keeps a second press from paying again for the same wait.
    if (!selectedSheet_ || !DataHolder::instance()->ordersSettings || selectedOrder().isSpedUp) return;
    // The next order is on its way already, and the server would take no payment.
    if (secondsUntil(selectedOrder().cooldown + setting("dropCD")) < 0) return;
    const Money price(*DataHolder::instance()->ordersSettings, "resetCDPrice");
    if (!ConfirmGoToBank::canPayElseOffer(price)) return;
    selectedOrder().isSpedUp = true;
    // The page stays empty until a sheet is selected anew, as newOrder does.
    for (const auto& node : backPage_) node->setVisible(false);
    user().takeMoney(price);
    ServerConnection::instance()->resetOrderCD(selectedSheet_->getTag());
    updateBuilding();
}
