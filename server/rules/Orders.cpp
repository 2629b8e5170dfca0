/*
 * Fills the slots of a player's orders board and replaces what has run its course. The chore
 * tendOrders walks the slots, reads from each order when it ends, and has postOrder draw the next,
 * ordinary or special. Each new order goes through post, which writes it to the farm's record,
 * tells the owner and, for a special one, asks for a wake-up at its end. Between runs the state is
 * in the record's "orders" and the note "firstOrderAt".
 */
#include "server/rules/Orders.h"

#include "Classes/Tutorial/Lessons.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Demand.h"
#include "server/rules/StarBonuses.h"
#include "server/rules/Workload.h"
#include "server/storage/Transaction.h"

#include <algorithm>

namespace server {

static constexpr int kSpecialOrdersLevel = 7;
// The seconds for which the first order waits for the lesson of the car.
static constexpr int kLongestWaitForLesson = 45;
// A delivery in a special order's last second may still be on its way.
static constexpr int kExpiryAllowance = 5;

static int firstLevel(const Tables& tables) { return tables["ordersSettings"].at("levelMin").intValue(); }

// Three slots at the first level and one more for every second level after it, up to 8: four
// levels above gives 3 + 4 / 2 = 5.
static int slotsAt(const Tables& tables, int level) {
    return std::min(3 + (level - firstLevel(tables)) / 2, 8);
}

static Value makeOrder(Transaction& transaction, Farm& farm, const Goods& goods) {
    const Pay pay = withStarBonuses(fairPay(transaction.tables, transaction.chance, goods),
                                    transaction.tables, farm, goods);
    const int customer = transaction.chance.between(1, transaction.tables["orderCustomers"].size());
    Value order = Members{{"customer", customer}, {"money", pay.coins}, {"exp", pay.exp}};
    for (const auto& [id, count] : goods) order["resources"][keyOf(id)] = count;
    return order;
}

static Value drawOrder(Transaction& transaction, Farm& farm) {
    const int level = farm.level();
    // At level 12 up to 1 + 12 / 5 = 3 kinds are asked for, and from level 20 on up to 5.
    const int kinds = transaction.chance.between(1, std::min(1 + level / 5, 5));
    return makeOrder(
        transaction, farm,
        drawDemand(transaction.tables, transaction.chance, level, kinds, Workload(transaction.tables, farm)));
}

// One of the materials and tools, which no farm makes.
static int drawGift(Transaction& transaction, int level) {
    // The binary search below needs this list sorted by id.
    const std::vector<int> made = goodsMadeAt(transaction.tables, level);
    std::vector<int> gifts;
    for (const auto& [key, resource] : transaction.tables["resources"]) {
        const int id = resource.at("id").intValue();
        if (resource.at("levelMin").intValue() <= level && !std::ranges::binary_search(made, id))
            gifts.push_back(id);
    }
    return gifts.at(transaction.chance.between(0, static_cast<int>(gifts.size()) - 1));
}

// It brings a gift as well; now and then two, of which the player pays a part.
static Value drawSpecialOrder(Transaction& transaction, Farm& farm) {
    Value order = drawOrder(transaction, farm);
    order["expires"] = transaction.now + transaction.chance.between(2, 6) * kHour;
    const int gift = drawGift(transaction, farm.level());
    const int count = transaction.chance.between(1, 2);
    order["resourcesReward"][keyOf(gift)] = count;
    if (count > 1) {
        // The player pays half the worth of one piece, though he gets two.
        order["moneyToPass"] = worthOf(transaction.tables, {{gift, 1}}) / 2;
        order["moneyToPassType"] = static_cast<int>(Currency::Coins);
    }
    return order;
}

static bool hasSpecialOrder(const Farm& farm) {
    for (const auto& [slot, order] : farm.record.at("orders"))
        if (order.isSet("expires")) return true;
    return false;
}

static void post(Farm& farm, int slot, const Value& order) {
    farm.record["orders"][keyOf(slot)] = order;
    farm.tell("newOrder", Members{{"slotId", slot}, {"order", order}});
    if (order.isSet("expires")) farm.wakeAt(order.at("expires").intValue() + kExpiryAllowance);
}

// When the order gives way to the next by itself; 0: never.
static int endOf(const Value& order) {
    return order.isSet("expires") ? order.at("expires").intValue() + kExpiryAllowance
                                  : order.at("cooldown").intValue();
}

// The client reaches the level after the server, and misses a car that comes before its lesson.
static bool isReadyForFirstOrder(Transaction& transaction, Farm& farm) {
    if (farm.level() > firstLevel(transaction.tables) ||
        farm.record.at("tutorialStep").intValue() == lesson::Car)
        return true;
    // Set once and then kept, so that repeated runs of the chore don't push the time back.
    if (!farm.notes().isSet("firstOrderAt"))
        farm.notes()["firstOrderAt"] = transaction.now + kLongestWaitForLesson;
    const int time = farm.notes().at("firstOrderAt").intValue();
    if (time > transaction.now) farm.wakeAt(time);
    return time <= transaction.now;
}

void postOrder(Transaction& transaction, Farm& farm, int slot) {
    // Judged while the old order is still in its slot: a special order that has just expired still
    // counts, so its successor is an ordinary one.
    const bool isSpecial = farm.level() >= kSpecialOrdersLevel && !hasSpecialOrder(farm) &&
                           transaction.chance.between(1, 8) == 1;
    // Taken out before the draw, so that Workload is built from a farm without the old order.
    farm.record["orders"].unset(keyOf(slot));
    post(farm, slot, isSpecial ? drawSpecialOrder(transaction, farm) : drawOrder(transaction, farm));
}

void tendOrders(Transaction& transaction, Farm& farm) {
    if (farm.uid() < kFirstPlayerUid || farm.level() < firstLevel(transaction.tables)) return;
    if (farm.record.at("orders").size() == 0) {
        if (!isReadyForFirstOrder(transaction, farm)) return;
        // It asks for what he has grown from the start.
        post(farm, 1, makeOrder(transaction, farm, drawDemand(transaction.tables, transaction.chance, 1, 1)));
    }
    for (int slot = 1; slot <= slotsAt(transaction.tables, farm.level()); ++slot) {
        const Value& order = farm.record.at("orders").at(keyOf(slot));
        const int end = endOf(order);
        // A wait or special order that still runs asks for a wake-up; one that has ended, or an
        // empty slot, gets a new order; an order whose end is 0 stays. postOrder removes what
        // "order" refers to, so it must not be read afterwards.
        if (end > transaction.now)
            farm.wakeAt(end);
        else if (end != 0 || order.isUndef())
            postOrder(transaction, farm, slot);
    }
}

// Skips the level, the chance and the check for another special order, and overwrites what slot 1
// holds.
void bringSpecialOrder(Transaction& transaction, Farm& farm) {
    post(farm, 1, drawSpecialOrder(transaction, farm));
}

}
