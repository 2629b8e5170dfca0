/*
 * Takes a player through a global event: he joins or declines, hands in goods while it runs, and
 * collects the reward of his place afterwards. The moment countedAt divides these steps. It is
 * compared with the transaction's time and not with command.time, so the player's own clock has no
 * say.
 */
#include "server/rules/GlobalEvents.h"
#include "server/commands/Handlers.h"

namespace server {

static GlobalEvent presentEvent(const Command& command) {
    return GlobalEvent::at(command.tables, command.transaction.now);
}

static GlobalEvent openInvitation(const Command& command) {
    const GlobalEvent event = presentEvent(command);
    // The id must be that of the present event, so a late request for an earlier one is refused.
    require(command.number("id") == event.id && command.transaction.now < event.countedAt(),
            "no such event runs");
    require(joinedEventOf(command.farm) != event.id, "joined already");
    return event;
}

static GlobalEvent joinedEvent(const Command& command) {
    const GlobalEvent event = presentEvent(command);
    require(joinedEventOf(command.farm) == event.id, "not joined");
    return event;
}

void guestEventStart(Command& command) {
    const GlobalEvent event = openInvitation(command);
    require(!command.farm.record.at("declinedGevents").isSet(keyOf(event.id)), "declined");
    command.farm.requireLevelOf(event.terms);
    require(command.farm.level() <= event.terms.at("levelMax").intValue(), "level too high");
    command.farm.pay(moneyOf(event.terms, "entryPrice"));
    joinEvent(command.farm, event);
}

void guestEventDecline(Command& command) {
    // Earlier events never come back, so only the latest is kept.
    command.farm.record["declinedGevents"] = Members{{keyOf(openInvitation(command).id), 1}};
}

void guestEventCommit(Command& command) {
    const GlobalEvent event = joinedEvent(command);
    require(command.transaction.now < event.countedAt(), "the event is over");
    handIn(command.transaction, command.farm, event, command.count("amount"));
}

void guestEventFinish(Command& command) {
    const GlobalEvent event = joinedEvent(command);
    // The moment itself belongs to this side: with countedAt at 5000, goods are accepted at 4999
    // and the reward at 5000.
    require(command.transaction.now >= event.countedAt(), "the event still runs");
    grantRewardOfPlace(command.transaction, command.farm, event);
    // Comes last, since joinedEvent lets only those who have joined get this far.
    leaveEvent(command.farm);
}

}
