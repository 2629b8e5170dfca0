/*
 * Brings guests to a player's farm, each of whom wants one kind of goods, and keeps them in the
 * slots of the record's "guests". A single time in the notes, "guestAt", sets the pace: when it
 * has come, the chore sends a guest and draws the next time. While all slots are taken no time is
 * drawn, and the waiting begins again when a guest is seen off.
 */
#include "server/rules/Guests.h"

#include "Classes/GameData/ById.h"
#include "Classes/Tutorial/Lessons.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Demand.h"
#include "server/rules/Workload.h"
#include "server/storage/Transaction.h"

#include <vector>

namespace server {

static constexpr int kSlots = 2;
// The level before belongs to the tutorial's own guest.
static constexpr int kFirstLevel = lesson::kGuestLevel + 1;
static constexpr int kShortestPause = 2 * 60;
static constexpr int kLongestPause = 6 * 60;

// 0 when all are taken.
static int freeSlot(const Farm& farm) {
    for (int slotId = 1; slotId <= kSlots; ++slotId) {
        if (!farm.record.at("guests").at("slots").isSet(keyOf(slotId))) return slotId;
    }
    return 0;
}

// Keeps sendAnyGuest from choosing somebody who stands at the farm already.
static bool isWaiting(const Farm& farm, int guestId) {
    for (const auto& [slot, guest] : farm.record.at("guests").at("slots")) {
        if (guest.at("guestId").intValue() == guestId) return true;
    }
    return false;
}

static void expectNextGuest(Transaction& transaction, Farm& farm) {
    if (farm.uid() < kFirstPlayerUid || farm.level() < kFirstLevel || freeSlot(farm) == 0) return;
    // A time once drawn is kept, so that tending the farm often doesn't put the guest off.
    if (!farm.notes().isSet("guestAt"))
        farm.notes()["guestAt"] = transaction.now + transaction.chance.between(kShortestPause, kLongestPause);
    farm.wakeAt(farm.notes().at("guestAt").intValue());
}

void bringGuests(Transaction& transaction, Farm& farm) {
    if (farm.notes().isSet("guestAt") && farm.notes().at("guestAt").intValue() <= transaction.now) {
        // Without this the time that has passed would stay, and no new one would be drawn.
        farm.notes().unset("guestAt");
        sendAnyGuest(transaction, farm);
    }
    expectNextGuest(transaction, farm);
}

void sendAnyGuest(Transaction& transaction, Farm& farm) {
    std::vector<int> ids;
    forEachById(transaction.tables["guests"], [&](int id, const Value& person) {
        // The tutor is in the table too, and asks for nothing.
        if (person.isSet("message") && !isWaiting(farm, id)) ids.push_back(id);
    });
    // When everybody who could come is waiting already, nobody is sent, and there is no range to
    // draw from.
    if (!ids.empty())
        sendGuest(transaction, farm, ids[transaction.chance.between(0, static_cast<int>(ids.size()) - 1)]);
}

void sendGuest(Transaction& transaction, Farm& farm, int guestId) {
    const int slotId = freeSlot(farm);
    // The tutorial's guest asks for what a player has grown from the start.
    const int level = farm.level() < kFirstLevel ? 1 : farm.level();
    const Goods wish =
        drawDemand(transaction.tables, transaction.chance, level, 1, Workload(transaction.tables, farm));
    // Without a free slot or a wish nobody comes, and the player isn't told of anything.
    if (slotId == 0 || wish.empty()) return;
    const auto [resourceId, count] = *wish.begin();
    const int price = fairPay(transaction.tables, transaction.chance, wish).coins;
    const Value guest =
        Members{{"guestId", guestId},
                {"order", Members{{"resourceId", resourceId}, {"count", count}, {"price", price}}}};
    farm.record["guests"]["slots"][keyOf(slotId)] = guest;
    farm.tell("newGuest", Members{{"slotId", slotId}, {"guest", guest}});
}

void seeGuestOff(Transaction& transaction, Farm& farm, int slotId) {
    // The slot has to be free first, or expectNextGuest could find no room and draw no time.
    farm.record["guests"]["slots"].unset(keyOf(slotId));
    expectNextGuest(transaction, farm);
}

}
