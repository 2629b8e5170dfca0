/*
 * Runs the roadside stalls from both sides. An offer in the record is matched by a due time in the
 * notes under "buyersAt". The waiting grows with the price, and a chore sells what has come due to
 * a neighbour drawn at random. In the other direction the neighbours' own stalls are filled anew
 * from time to time, partly with adverts. Code that changes an offer gets it through one check,
 * which refuses empty and sold slots.
 */
#include "server/rules/Market.h"

#include "Classes/Market/MarketRules.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Demand.h"
#include "server/rules/Refusal.h"
#include "server/rules/Views.h"
#include "server/storage/Transaction.h"

#include <algorithm>

namespace server {

static constexpr int kShortestWait = 2 * 60;
// Not an upper bound, but the wait at a price equal to the worth of the goods. Dearer offers wait
// longer.
static constexpr int kLongestWait = 60 * 60;
static constexpr int kSecondsOfStock = 30 * 60;

Value& offerIn(Farm& farm, int slot) {
    // Looks before it touches: the brackets that allow writing are used only after the check, so a
    // refused slot leaves no entry behind.
    const Value& offer = farm.record.at("market").at("slots").at(keyOf(slot));
    require(offer.at("resourceId").intValue() != 0 && offer.at("sold").intValue() == 0, "nothing on offer");
    return farm.record["market"]["slots"][keyOf(slot)];
}

// The buyer's time goes too, or the chore would come for an offer that is no longer there.
void emptySlot(Farm& farm, int slot) {
    farm.record["market"]["slots"].unset(keyOf(slot));
    farm.notes()["buyersAt"].unset(keyOf(slot));
}

void sellOffer(Farm& owner, int slot, const Farm& buyer, const Tables& tables) {
    Value& offer = offerIn(owner, slot);
    const bool isSuperFriend = buyer.uid() == tables["superFriendSettings"].at("uid").intValue();
    // The sold offer stays in its slot, so that the owner can collect. The mark makes offerIn
    // refuse a second sale.
    offer["sold"] = 1;
    offer["buyer"] = isSuperFriend ? Value("npc|superFriend") : profileOf(buyer);
    offer.unset("advTime");
    owner.notes()["buyersAt"].unset(keyOf(slot));

    // The news holds the whole offer, as the owner may just have taken it out of his stall, too late.
    Value news = offer;
    news["slotId"] = slot;
    news["advTime"] = 0;
    owner.tell("marketItemSold", news);
}

void advertiseOffer(Transaction& transaction, Farm& farm, int slot, int until) {
    // The check inside offerIn comes before the database is written, so a refused slot gets no
    // advert.
    offerIn(farm, slot)["advTime"] = until;
    transaction.database.run("REPLACE INTO advertisers VALUES (?, ?)", {farm.uid(), until});
}

// --- Neighbours buy ---

void awaitBuyer(Transaction& transaction, Farm& farm, int slot) {
    const Value& offer = offerIn(farm, slot);
    const double dearness =
        offer.at("price").doubleValue() /
        worthOf(transaction.tables, {{offer.at("resourceId").intValue(), offer.at("count").intValue()}});
    // The wait grows with the cube of the price against the worth. At full worth it is 120 + 3480
    // = 3600 seconds, at half of it 120 + 435 = 555.
    int wait =
        kShortestWait + static_cast<int>(dearness * dearness * dearness * (kLongestWait - kShortestWait));
    if (offer.at("advTime").intValue() > transaction.now) wait /= kAdvertEffect;
    // The buyer comes in the last quarter of the wait: for 3600 seconds, between 2700 and 3600
    // from now.
    const int time = transaction.now + transaction.chance.between(wait * 3 / 4, wait);

    Value& due = farm.notes()["buyersAt"][keyOf(slot)];
    // A time that is already set only moves forward. Calling this again after an advert can thus
    // bring the buyer sooner, but never later.
    if (due.intValue() == 0 || time < due.intValue()) due = time;
    farm.wakeAt(due.intValue());
}

static void sellToANeighbour(Transaction& transaction, Farm& farm, int slot) {
    const Farm& buyer = transaction.farm(transaction.chance.between(1, kNeighbourCount));
    sellOffer(farm, slot, buyer, transaction.tables);
}

void sellToNeighbours(Transaction& transaction, Farm& farm) {
    for (const auto& [slot, time] : goodsOf(farm.notes().at("buyersAt")))
        time <= transaction.now ? sellToANeighbour(transaction, farm, slot) : farm.wakeAt(time);
}

void sellAllToNeighbours(Transaction& transaction, Farm& farm) {
    for (const auto& [slot, time] : goodsOf(farm.notes().at("buyersAt")))
        sellToANeighbour(transaction, farm, slot);
}

// --- Neighbours sell ---

static Value drawOffer(const Tables& tables, Chance& chance, int level, int slot) {
    const auto [resourceId, wanted] = *drawSupply(tables, chance, level).begin();
    // Cut to what one offer can hold before the price is asked, so that the price fits the smaller
    // count.
    const int count = std::min(wanted, kMostInOneOffer);
    return Members{{"slot", slot},
                   {"resourceId", resourceId},
                   {"count", count},
                   {"price", askingPrice(tables, chance, {{resourceId, count}})}};
}

void stockNeighboursMarket(Transaction& transaction, Farm& farm) {
    if (farm.uid() >= kFirstPlayerUid) return;
    const int now = transaction.now;
    if (farm.notes().at("nextStock").intValue() <= now) {
        // Dice of his own, so that a market's turn changes nothing of what players draw.
        Chance chance(static_cast<unsigned>(now) * 31 + static_cast<unsigned>(farm.uid()));
        const Value& settings = transaction.tables["marketSettings"];
        // One more slot for every eight full levels: level 20 adds 2.
        const int slots = settings.at("slotDefaultCount").intValue() + farm.level() / 8;
        // The stock lasts 30 to 60 minutes, and its adverts run out at the same moment.
        const int until = now + chance.between(kSecondsOfStock, 2 * kSecondsOfStock);
        farm.record["skills"]["marketSlots"] = slots;
        farm.notes()["nextStock"] = until;
        // The first two are for every reader of the newspaper.
        for (int slot = 1; slot <= slots; ++slot) {
            const int level = slot <= 2 ? settings.at("levelMin").intValue() : farm.level();
            // Overwrites whatever the slot held, sold or not.
            farm.record["market"]["slots"][keyOf(slot)] = drawOffer(transaction.tables, chance, level, slot);
            if (slot <= 4) advertiseOffer(transaction, farm, slot, until);
        }
    }
    farm.wakeAt(farm.notes().at("nextStock").intValue());
}

}
