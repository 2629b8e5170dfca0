/*
 * Serves the guests in the farm's slots or sends them away. Both handlers find the guest by
 * "slotId" and end by seeing him off, whether or not he got his goods.
 */
#include "server/rules/Guests.h"
#include "server/commands/Scoring.h"

#include "server/commands/Handlers.h"

namespace server {

static const Value& guestOf(const Command& command) {
    const Value& guest = command.farm.record.at("guests").at("slots").at(keyOf(command.number("slotId")));
    require(!guest.isUndef(), "no such guest");
    return guest;
}

void completeGuestOrder(Command& command) {
    const Value order = guestOf(command).at("order");
    Farm& farm = command.farm;
    // An order for 4 of resource 7 becomes {7: 4}.
    const Goods goods{{order.at("resourceId").intValue(), order.at("count").intValue()}};
    farm.take(goods);
    scoreGoods(command, goods, "updateCoeffGuestDone");
    farm.earn({order.at("price").intValue(), Currency::Coins});
    farm.gainExp(command.tables["guestsConfig"].at("orderExp").intValue());
    farm.count("GUEST_DONE", 0);
    seeGuestOff(command.transaction, farm, command.number("slotId"));
}

void dropGuestOrder(Command& command) {
    // Called for its check alone, which refuses a slot without a guest.
    guestOf(command);
    seeGuestOff(command.transaction, command.farm, command.number("slotId"));
}

}
