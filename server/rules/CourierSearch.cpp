/*
 * Sends the courier off for one resource and lets a later chore bring him back with offers. The
 * start writes an order without results and notes the time of his return; the chore waits for that
 * time, fills the results into the same order and tells the owner.
 */
#include "server/rules/CourierSearch.h"

#include "server/rules/Demand.h"
#include "server/storage/Transaction.h"

namespace server {

static constexpr int kSearchSeconds = 10;
static constexpr std::pair<int, int> kCountsOfOffers[] = {{1, 3}, {4, 6}, {7, 10}};

static int anyNeighbour(Transaction& transaction) {
    // Farms are counted up from 1 until a number is missing, so the numbering must have no gaps.
    // Without a farm 2 the answer is 1.
    int last = 1;
    while (transaction.hasFarm(last + 1)) ++last;
    return transaction.chance.between(1, last);
}

static Elements findOffers(Transaction& transaction, int resourceId) {
    Elements offers;
    for (const auto& [least, most] : kCountsOfOffers) {
        const int count = transaction.chance.between(least, most);
        const int price = askingPrice(transaction.tables, transaction.chance, {{resourceId, count}});
        offers.push_back(Members{{"slotId", static_cast<int>(offers.size()) + 1},
                                 {"userId", keyOf(anyNeighbour(transaction))},
                                 {"resourceId", resourceId},
                                 {"count", count},
                                 {"price", price}});
    }
    return offers;
}

void startCourierSearch(Farm& farm, int resourceId, int time) {
    farm.record["courier"]["order"] = Members{{"resourceId", resourceId}};
    farm.notes()["courierBackAt"] = time + kSearchSeconds;
    farm.wakeAt(time + kSearchSeconds);
}

void endCourierSearch(Transaction& transaction, Farm& farm) {
    const int time = farm.notes().at("courierBackAt").intValue();
    if (time == 0) return;
    // The farm remembers just its earliest wake time, so a chore that runs too early must ask
    // again for its own.
    if (time > transaction.now) return farm.wakeAt(time);
    farm.notes().unset("courierBackAt");
    if (!farm.record.at("courier").isSet("order")) return;
    Value& order = farm.record["courier"]["order"];
    order["results"] = findOffers(transaction, order.at("resourceId").intValue());
    farm.tell("courierJobDone", order);
}

}
