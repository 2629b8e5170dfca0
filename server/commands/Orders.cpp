/*
 * Takes an order from its slot to its reward in two steps. Delivering takes the goods, moves the
 * order to "orderDone" and asks for a new one in the slot; collecting pays out what "orderDone"
 * holds. A dropped order leaves a cooldown in its slot instead, which can be waited for or paid
 * off.
 */
#include "server/rules/Orders.h"
#include "server/commands/Handlers.h"
#include "server/commands/Scoring.h"

namespace server {

// A copy of the order in the command's slot, which must not be waiting for one.
static Value orderOf(const Command& command) {
    const Value& order = command.farm.record.at("orders").at(keyOf(command.number("slotId")));
    require(order.isSet("resources"), "no such order");
    return order;
}

void completeOrder(Command& command) {
    const Value order = orderOf(command);
    // There is one place for a delivered order, so a second delivery would overwrite a reward
    // still to be collected.
    require(!command.farm.record.isSet("orderDone"), "the last reward is not collected");
    // The last second still counts, and an order without "expires" has no end.
    require(!order.isSet("expires") || command.time <= order.at("expires").intValue(),
            "the order has run out");
    command.farm.take(goodsOf(order.at("resources")));
    if (order.isSet("moneyToPass")) command.farm.pay(moneyOf(order, "moneyToPass"));
    command.farm.record["orderDone"] = order;
    postOrder(command.transaction, command.farm, command.number("slotId"));
}

void completeOrderGetReward(Command& command) {
    Farm& farm = command.farm;
    const Value order = farm.record.at("orderDone");
    require(!order.isUndef(), "no order is delivered");
    const Goods gifts = goodsOf(order.at("resourcesReward"));
    // Checked before the order is removed, so that the reward keeps waiting while the storage is
    // full.
    require(farm.hasRoomFor(gifts), "no room for the reward");
    farm.record.unset("orderDone");
    farm.give(gifts);
    // Scores the goods that were delivered, not the gifts.
    scoreGoods(command, goodsOf(order.at("resources")), "updateCoeffOrderDone");
    farm.earn({order.at("money").intValue(), Currency::Coins});
    farm.gainExp(order.at("exp").intValue());
    farm.count("ORDER_DONE", 0);
}

void dropOrder(Command& command) {
    require(!orderOf(command).isSet("expires"), "a special order");
    const int end = command.time + command.tables["ordersSettings"].at("dropCD").intValue();
    command.farm.record["orders"][keyOf(command.number("slotId"))] = Members{{"cooldown", end}};
    // The note outlasts the wait, for a speed-up that crosses the next order on its way.
    command.farm.notes()["orderWaits"][keyOf(command.number("slotId"))] = end;
    command.farm.wakeAt(end);
}

void resetOrderCD(Command& command) {
    const int slot = command.number("slotId");
    const bool waits = command.farm.record.at("orders").at(keyOf(slot)).isSet("cooldown");
    require(waits || command.awaits(command.farm.notes().at("orderWaits").at(keyOf(slot)).intValue()),
            "the slot does not wait");
    command.farm.pay(moneyOf(command.tables["ordersSettings"], "resetCDPrice"));
    command.farm.notes()["orderWaits"].unset(keyOf(slot));
    // If the slot has its next order already, the wait is paid for and the note removed, but that
    // order must stay.
    if (waits) postOrder(command.transaction, command.farm, slot);
}

}
