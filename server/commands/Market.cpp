/*
 * Runs the player's market stall: putting up offers, advertising them, clearing slots, buying
 * slots and buying from another farm. An offer lives in the seller's record under its slot number
 * until it is sold and its money fetched, or it is dropped for a price. New and advertised offers
 * are handed to awaitBuyer. More slots come by money or by friends, and both ways go through
 * addSlot for the level and the upper limit.
 */
#include "server/rules/Market.h"

#include "Classes/Market/MarketRules.h"
#include "server/commands/Handlers.h"
#include "server/rules/Demand.h"

#include <algorithm>

namespace server {

static const Value& settingsOf(const Command& command) { return command.tables["marketSettings"]; }

static int slotCountOf(const Farm& farm) { return farm.record.at("skills").at("marketSlots").intValue(); }

static void addSlot(Command& command) {
    command.farm.requireLevelOf(settingsOf(command));
    require(slotCountOf(command.farm) < settingsOf(command).at("slotMaxCount").intValue(),
            "he has all slots");
    increase(command.farm.record["skills"]["marketSlots"], 1);
}

static void buyAdvert(Command& command, int slot) {
    Farm& farm = command.farm;
    const int end = command.time + settingsOf(command).at("advCooldown").intValue();
    // The free advert is back one second after the stored end: with an end of 5000 it costs money
    // at 5000 and nothing at 5001. A paid advert leaves the stored end as it is.
    if (farm.record.at("market").at("advCooldown").intValue() < command.time)
        farm.record["market"]["advCooldown"] = end;
    else
        farm.pay(moneyOf(settingsOf(command), "advPrice"));
    farm.count("BUY_MARKET_ADVERTISE", 0);
    advertiseOffer(command.transaction, farm, slot, end);
}

void addMarketItem(Command& command) {
    Farm& farm = command.farm;
    const int slot = command.count("slotId");
    const int resourceId = command.number("resourceId");
    const int count = command.count("count");
    const int price = command.count("price");
    farm.requireLevelOf(settingsOf(command));
    require(slot <= slotCountOf(farm), "no such slot");
    require(!farm.record.at("market").at("slots").isSet(keyOf(slot)), "the slot is taken");
    require(count <= kMostInOneOffer, "too many for one offer");
    // The limit is the worth of the whole lot, not of one piece.
    require(price <= worthOf(command.tables, {{resourceId, count}}), "too dear");

    farm.take({{resourceId, count}});
    farm.record["market"]["slots"][keyOf(slot)] =
        Members{{"slot", slot}, {"resourceId", resourceId}, {"count", count}, {"price", price}};
    if (command.number("advertise") != 0) buyAdvert(command, slot);
    awaitBuyer(command.transaction, farm, slot);
}

void buyMarketAdvertise(Command& command) {
    const int slot = command.number("slotId");
    buyAdvert(command, slot);
    awaitBuyer(command.transaction, command.farm, slot);
}

void dropMarketItem(Command& command) {
    offerIn(command.farm, command.number("slotId"));
    command.farm.pay(moneyOf(settingsOf(command), "dropPrice"));
    emptySlot(command.farm, command.number("slotId"));
}

void getSoldMarketItemMoney(Command& command) {
    Farm& farm = command.farm;
    const int slot = command.number("slotId");
    const Value& offer = farm.record.at("market").at("slots").at(keyOf(slot));
    require(offer.at("sold").intValue() != 0, "not sold");
    // Read before the slot is emptied, because the offer is part of what goes.
    const int price = offer.at("price").intValue();
    emptySlot(farm, slot);
    farm.earn({price});
    farm.count("MARKET_SELL_INCOME", 0, price);
}

void buyMarketSlot(Command& command) {
    const Value& settings = settingsOf(command);
    Money price = moneyOf(settings, "slotBuyPrice");
    // Worked out before addSlot, since the slot count goes into the price: afterwards the player
    // would pay for the slot after this one.
    price.amount = marketSlotPrice(settings, slotCountOf(command.farm),
                                   command.farm.record.at("market").at("slotCurrentFriends").intValue());
    addSlot(command);
    command.farm.pay(price);
}

// Only the device knows the player's friends in the networks: their number is believed.
void getMarketSlotUsingFriends(Command& command) {
    Value& market = command.farm.record["market"];
    const auto ladder = elementsOf(settingsOf(command).at("slotUsingFriends"));
    // Finds the first step above the one last used. With steps of 1, 3 and 5 friends and 3 stored,
    // it is 5; this relies on the table being in rising order.
    const auto next = std::ranges::find_if(ladder, [&market](const Value& step) {
        return step.at("friendsCnt").intValue() > market.at("slotCurrentFriendsCnt").intValue();
    });
    require(next != ladder.end(), "friends open no more slots");
    addSlot(command);
    // Two counters with similar names: this one counts the slots gained through friends and goes
    // into marketSlotPrice, the next holds the friend count of the step reached.
    increase(market["slotCurrentFriends"], 1);
    market["slotCurrentFriendsCnt"] = next->at("friendsCnt");
}

void buyMarketItem(Command& command) {
    Farm& buyer = command.farm;
    Farm& seller = command.otherFarm("userId");
    const int slot = command.number("slotId");
    const Value& offer = offerIn(seller, slot);
    // The buyer may be looking at an old offer. After this check the numbers of the command equal
    // those of the offer, so the code below can use them.
    for (const char* const key : {"resourceId", "count", "price"})
        require(offer.at(key).intValue() == command.number(key), "another offer is there now");
    const Goods goods{{command.number("resourceId"), command.number("count")}};
    buyer.requireLevelOf(command.tables.resource(command.number("resourceId")));
    require(buyer.hasRoomFor(goods), "no room");

    buyer.pay({command.number("price")});
    buyer.give(goods);
    sellOffer(seller, slot, buyer, command.tables);
    command.reply["data"] = Members{{"status", 1}};
}

}
