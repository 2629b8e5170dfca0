/*
 * Lets a player ask a friend for goods at a price in coins that is paid in advance.
 * makeWishForResource puts the wish into one of the asker's slots, the friend grants or refuses
 * it, and the asker then collects the goods or gets the coins back. He can also cancel a wish that
 * isn't granted. Wishes are made, answered and removed through makeWish, answerWish and
 * removeOutgoingWish, while the handlers move the goods and the coins.
 */
#include "server/rules/Wishes.h"

#include "Classes/GameData/ById.h"
#include "Classes/Wishes/WishRules.h"
#include "server/commands/Handlers.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Following.h"

#include <algorithm>
#include <set>

namespace server {

// Under each friend's uid stands the moment from which he may be asked again.
static Value& coolDowns(Farm& farm) { return farm.record["wishes"]["userCooldowns"]; }

// Undefined for none.
static Value wishTo(const Farm& farm, int uid) {
    for (const int slot : readIds(outgoingWishes(farm))) {
        const Value& wish = outgoingWishes(farm).at(keyOf(slot));
        if (partnerIn(wish) == uid) return wish;
    }
    return {};
}

static const Value& wishInSlot(const Command& command) {
    const Value& wish = outgoingWishes(command.farm).at(keyOf(command.number("slotId")));
    require(!wish.isUndef(), "no wish in that slot");
    return wish;
}

// Some may have been taken back meanwhile. The reply names them, as the client has booked them already.
static std::set<int> wishesToAnswer(Command& command) {
    // As these are sets, an id that was sent twice is answered once.
    std::set<int> waiting, withdrawn;
    for (const Value& id : elementsOf(command.request.at("slotIds"))) {
        const bool isWaiting = ingoingWishes(command.farm).isSet(keyOf(id.intValue()));
        (isWaiting ? waiting : withdrawn).insert(id.intValue());
    }
    if (!withdrawn.empty()) command.reply["withdrawnWishes"] = Elements(withdrawn.begin(), withdrawn.end());
    return waiting;
}

static Goods goodsIn(const Value& wish) {
    return {{wish.at("resourceId").intValue(), wish.at("resourceCount").intValue()}};
}

static Money priceOf(const Value& wish) { return {wish.at("price").intValue(), Currency::Coins}; }

void makeWishForResource(Command& command) {
    Farm& farm = command.farm;
    Farm& asked = command.otherFarm("userId");
    // In the networks, which don't tell the server, a player's friends are all neighbours.
    require(asked.uid() < kFirstPlayerUid || isFollowing(asked, farm), "not a friend");
    const int slot = command.count("slotId");
    require(slot <= wishSetting(command.tables, "storageCapacity") &&
                !outgoingWishes(farm).isSet(keyOf(slot)),
            "no free slot");
    // Two separate bars: a wish to that friend that still lies in a slot, even an answered one,
    // and the cooldown, which can outlast the wish.
    require(wishTo(farm, asked.uid()).isUndef() &&
                command.hasCome(coolDowns(farm).at(keyOf(asked.uid())).intValue()),
            "that friend was asked already");

    const Wish wish{command.number("resourceId"), command.count("resourceCount"), command.number("price"),
                    command.time + wishSetting(command.tables, "wishesLifetime")};
    const Value& resource = command.tables.resource(wish.resourceId);
    // The friend has to meet the same levels as the asker, for wishes as such and for the goods.
    for (const Farm* const party : {&farm, &asked}) {
        party->requireLevelOf(command.tables["wishesSettings"]);
        party->requireLevelOf(resource);
    }
    // Checked before the count is used to reckon the price bounds.
    require(wish.count <= wishSetting(command.tables, "itemMaxCount"), "too many");
    const int most = wish.count * resource.at("marketPriceMax").intValue();
    // For 3 pieces at 20 at most, the upper bound is 60. If the least price came out higher, 60
    // would be both bounds; without the min no price could pass.
    const int least = std::min(leastWishPrice(resource, wish.count), most);
    require(wish.price >= least && wish.price <= most, "a price out of bounds");

    // The coins leave the asker now. They go to the friend in approveUserWishes, or back to the
    // asker in takeRefusedWish or cancelWish, so neither has to wonder whether the asker can still
    // pay.
    farm.pay({wish.price, Currency::Coins});
    coolDowns(farm)[keyOf(asked.uid())] = command.time + wishSetting(command.tables, "wishesPerUserCooldown");
    makeWish(command.transaction, farm, slot, asked, wish);
}

void approveUserWishes(Command& command) {
    for (const int id : wishesToAnswer(command)) {
        const Value& wish = ingoingWishes(command.farm).at(keyOf(id));
        // Goods and coins are settled while the wish can still be read; answerWish comes last.
        command.farm.take(goodsIn(wish));
        command.farm.earn(priceOf(wish));
        answerWish(command.transaction, command.farm, id, true);
    }
}

void refuseUserWishes(Command& command) {
    for (const int id : wishesToAnswer(command)) answerWish(command.transaction, command.farm, id, false);
}

void takeApprovedWish(Command& command) {
    const Value& wish = wishInSlot(command);
    require(wish.isSet("approved"), "not granted");
    // Without room the wish stays in its slot, to be collected later.
    require(command.farm.hasRoomFor(goodsIn(wish)), "no room");
    command.farm.give(goodsIn(wish));
    removeOutgoingWish(command.transaction, command.farm, command.number("slotId"));
}

void takeRefusedWish(Command& command) {
    const Value& wish = wishInSlot(command);
    require(!wish.isSet("approved"), "granted");
    // A wish that nobody answered is treated like a refused one once its timeout has come.
    require(wish.isSet("refused") || command.hasCome(wish.at("timeout").intValue()), "still waiting");
    command.farm.earn(priceOf(wish));
    removeOutgoingWish(command.transaction, command.farm, command.number("slotId"));
}

// A refusal that is still on its way to the wisher doesn't hinder it; a granted wish is paid to the friend.
void cancelWish(Command& command) {
    const Value wish = wishInSlot(command);
    require(!wish.isSet("approved"), "granted");
    command.farm.pay(moneyOf(command.tables["wishesSettings"], "cancelPrice"));
    command.farm.earn(priceOf(wish));
    // Cancelling lets the friend be asked again at once, whereas takeRefusedWish leaves the
    // cooldown running.
    coolDowns(command.farm).unset(keyOf(partnerIn(wish)));
    removeOutgoingWish(command.transaction, command.farm, command.number("slotId"));
}

// Beside a wish that was just answered the player has pressed the button that cancels, and paid its price.
void skipWishUserCooldown(Command& command) {
    const int uid = command.otherFarm("userId").uid();
    const Value wish = wishTo(command.farm, uid);
    require(wish.isUndef() || isAnswered(wish), "a wish is waiting");
    // Without a wish just the cooldown is bought off, at its own price. An answered wish costs as
    // much as cancelling, but stays in its slot and can still be collected.
    const char* const price = wish.isUndef() ? "skipUserCooldownPrice" : "cancelPrice";
    command.farm.pay(moneyOf(command.tables["wishesSettings"], price));
    coolDowns(command.farm).unset(keyOf(uid));
}

void markWishesChangeSeen(Command& command) {
    command.farm.record["wishes"]["lastAccessTime"] = command.time;
}

}
