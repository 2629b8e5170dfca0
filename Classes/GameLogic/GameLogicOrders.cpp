/*
 * Delivers an order from the orders board and later collects its reward, as two separate steps.
 * Delivery takes the goods and any money from the player, stores the order as the done one,
 * informs the server and then updates the board and the car. The done order stays with the player
 * until the reward is collected, and blocks further deliveries for that time.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/OrdersBoardMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"

static bool canDeliver(int slotId) {
    // The car has room for one order: a second would take the place of the first one's reward.
    if (user().haveDoneOrder() || user().checkOrderState(slotId) != OrderCanBeCompleted) return false;
    const UserOrderSlot& order = user().getOrder(slotId);
    // A special order can still be delivered in the very second it expires: with expires at 100 it
    // passes at server time 100 and fails at 101.
    return !order.completed && (!order.isSpecialOrder() || order.expires >= serverTime());
}

bool GameLogic::completeOrder(int slotId) {
    if (!canDeliver(slotId)) return false;
    UserOrderSlot& order = user().getOrder(slotId);
    // Nothing is checked from here on, since canDeliver() has already required the state
    // OrderCanBeCompleted.
    for (const auto& [id, count] : order.resources) user().takeResource(id, count);
    if (order.moneyToPass.getCount() > 0) user().takeMoney(order.moneyToPass);

    user().setDoneOrder(order);
    ServerConnection::instance()->completeOrder(slotId);
    if (OrdersBoardMapObject* const board = OrdersBoardMapObject::existing()) {
        board->updateOrdersState();
        board->completeOrder(slotId);
    }
    if (CarMapObject* const car = MapController::instance()->getCar()) car->showLading();
    // The reference leads into the player's own data, so the mark stays on the slot and
    // canDeliver() refuses it from now on.
    order.completed = true;
    return true;
}

bool GameLogic::collectOrderReward() {
    // When there is no done order to drop, the call ends before anything is shared or sent to the
    // server.
    if (!user().dropDoneOrder()) return false;
    FacebookShareController::instance()->share(ShareCompletedOrder, "", ShareAsksPlayer);
    ServerConnection::instance()->completeOrderGetReward();
    return true;
}
