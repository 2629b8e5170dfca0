/*
 * Handles what a player does with collection items: he buys them, trades sets for rewards, asks
 * others for them, and takes drops, gifts and thanks. The handlers check the request against the
 * tables and the farm's record, then change the record, partly through the functions of
 * rules/Collections.h. A change may come before the last check, because perform drops the farms'
 * changes when a check refuses.
 */
#include "server/rules/Collections.h"

#include "Classes/GameData/ById.h"
#include "server/commands/Handlers.h"
#include "server/rules/Bonuses.h"

namespace server {

static int slotOf(const Command& command) {
    const int slot = command.number("slotId");
    // Slots count from 0: with a maxWishes of 3, slots 0 to 2 pass.
    require(slot >= 0 && slot < command.tables["collectionsSettings"].at("maxWishes").intValue(),
            "no such slot");
    return slot;
}

static Money priceOf(const Command& command, int itemId) {
    return moneyOf(command.tables.entry("collectionItems", itemId), "price");
}

static bool hasRoomFor(const Farm& farm, const Value& bonus) {
    // A bonus without a resource takes up no room, so it fits even a full farm.
    return !bonus.isSet("resourceId") ||
           farm.hasRoomFor({{bonus.at("resourceId").intValue(), bonus.at("count").intValue()}});
}

void takeCollectionItemDrop(Command& command) {
    const Value drop = command.farm.record.at("collectionItemDrop");
    require(drop.isSet("itemId"), "nothing has dropped");
    changeItemCount(command.farm, drop.at("itemId").intValue(), drop.at("count").intValue());
    // Without this the same drop could be taken again and again.
    command.farm.record.unset("collectionItemDrop");
}

void buyCollectionItems(Command& command) {
    Money price = priceOf(command, command.number("id"));
    // The price is for one item, so three at 5 cost 15. A count of 0 or less would make the
    // purchase free or pay the player, but command.count refuses it.
    price.amount *= command.count("count");
    command.farm.pay(price);
    changeItemCount(command.farm, command.number("id"), command.count("count"));
}

// A component found missing late in the list refuses the whole trade; the items taken before it
// come back as perform forgets the farms.
void realizeCollection(Command& command) {
    Farm& farm = command.farm;
    const Value& collection = command.tables.entry("collections", command.number("collectionId"));
    for (const Value& component : elementsOf(collection.at("items"))) {
        const int itemId = component.at("item").intValue();
        // The full count must be held although one is taken: with a count of 3, a player who has 3
        // keeps 2.
        require(heldCountOf(farm, itemId) >= component.at("count").intValue(), "an item is missing");
        changeItemCount(farm, itemId, -1); // as the client does, however many it needs
    }
    for (const Value& reward : elementsOf(collection.at("reward")))
        require(hasRoomFor(farm, reward.at("bonus")), "no room for the reward");
    for (const Value& reward : elementsOf(collection.at("reward"))) grantBonus(farm, reward.at("bonus"));
}

void requestCollectionItem(Command& command) {
    const int slot = slotOf(command);
    const int itemId = command.tables.entry("collectionItems", command.number("itemId")).at("id").intValue();
    const Value& request = requestIn(command.farm, slot);
    // A slot is free when it asks for nothing and the wait left on it is over.
    require(!request.isSet("itemId") && command.hasCome(request.at("timeout").intValue()),
            "the slot is busy");
    // A gift finds its slot by the item.
    forEachById(command.farm.record.at("collectionItemRequests"), [itemId](int, const Value& other) {
        require(other.at("itemId").intValue() != itemId, "asked for already");
    });
    askForItem(command.transaction, command.farm, slot, itemId, command.time);
}

void cancelCollectionItemWish(Command& command) {
    const int slot = slotOf(command);
    const Value& request = requestIn(command.farm, slot);
    // Paying ends a wait early, but not where a gift lies in the slot. Without payment the wait
    // must be over.
    if (command.number("toPay") != 0) {
        require(request.isSet("timeout") && !isGifted(request), "there is nothing to clear");
        command.farm.pay(moneyOf(command.tables["collectionsSettings"], "cancelPrice"));
    } else {
        require(command.hasCome(request.at("timeout").intValue()), "its time is not up");
    }
    clearRequest(command.farm, slot);
}

void sendCollectionItems(Command& command) {
    Farm& owner = command.otherFarm("userId");
    const int slot = slotOf(command);
    const int itemId = command.number("itemId");
    const Money price = priceOf(command, itemId);
    // The request may have changed since the sender saw it, so the slot must still ask for this
    // very item.
    require(openRequestsOf(owner).at(keyOf(slot)).at("itemId").intValue() == itemId, "he doesn't ask for it");
    // An item he holds is given first; he pays the price only when he has none.
    heldCountOf(command.farm, itemId) > 0 ? changeItemCount(command.farm, itemId, -1)
                                          : command.farm.pay(price);
    giveItem(command.transaction, owner, slot, command.farm);
    command.reply["data"]["status"] = 1;
}

void takeGiftedCollectionItem(Command& command) {
    const int slot = slotOf(command);
    require(isGifted(requestIn(command.farm, slot)), "there is no gift");
    takeGift(command.transaction, command.farm, slot, command.number("toThank") != 0);
}

// Thanks for which there is no room stay, as they do in the client.
void takeThanksForCollectionItem(Command& command) {
    Farm& farm = command.farm;
    // Held by value, since the loop unsets entries in the record it comes from.
    const Value thanks = farm.record.at("collectionItemThanks");
    forEachById(thanks, [&farm](int name, const Value& thank) {
        const Value& bonus = thank.at("item").at("bonus");
        // Skips this one alone; the thanks after it are still tried.
        if (!hasRoomFor(farm, bonus)) return;
        grantBonus(farm, bonus);
        farm.record["collectionItemThanks"].unset(keyOf(name));
    });
}

}
