/*
 * Keeps a farm's requests for collection items by slot and carries them from asking to taking.
 * openRequest() starts one, giveItem() adds the sender, and takeGift() counts the item and empties
 * the slot. Two notes hold the times at which neighbours give or take, and the chores
 * giveAskedItems() and tendNeighboursRequests() act on those that have come. Found items and
 * neighbours' wishes are drawn from the same weighted lots.
 */
#include "server/rules/Collections.h"

#include "Classes/GameData/ById.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Following.h"
#include "server/rules/Views.h"
#include "server/storage/Transaction.h"

#include <set>
#include <vector>

namespace server {

// A request with an "itemId" is asked for, one that also has a "sender" is gifted, and one with
// just a "timeout" is an emptied slot.
static constexpr const char* kRequests = "collectionItemRequests";
// Notes by slot: when a neighbour will give the item, or take the one that he was given.
static constexpr const char* kGivenAt = "itemsGivenAt";
static constexpr const char* kTakenAt = "itemsTakenAt";

static int setting(const Tables& tables, const char* name) {
    return tables["collectionsSettings"].at(name).intValue();
}

// The list must not be empty, or the range of the draw would end below its start.
static const Value& anyOf(Chance& chance, const Value& list) {
    return list[chance.between(0, list.size() - 1)];
}

// With a timeout of 5000 a request is open at 4999 and closed at 5000.
static bool isOpen(const Value& request, int now) {
    return request.isSet("itemId") && !isGifted(request) && now < request.at("timeout").intValue();
}

// The slots whose time in that note has come; they leave the note. The others wake the farm later.
static std::vector<int> takeDueSlots(Farm& farm, const char* note) {
    std::vector<int> due;
    for (const int slot : readIds(farm.notes().at(note))) {
        const int time = farm.notes().at(note).at(keyOf(slot)).intValue();
        // Times still to come ask for their wake-up anew, since doChores() has dropped the earlier
        // one.
        time <= farm.now() ? due.push_back(slot) : farm.wakeAt(time);
    }
    // They leave before the caller acts on them, so a slot is handed out once for each time noted.
    for (const int slot : due) farm.notes()[note].unset(keyOf(slot));
    return due;
}

static void noteFor(Farm& farm, const char* note, int slot, int time) {
    farm.notes()[note][keyOf(slot)] = time;
    farm.wakeAt(time);
}

static void openRequest(const Tables& tables, Farm& farm, int slot, int itemId, int time) {
    // This also drops the time noted for the slot's former request, at which a neighbour would
    // otherwise fill the new one too early.
    clearRequest(farm, slot);
    farm.record[kRequests][keyOf(slot)] =
        Members{{"itemId", itemId}, {"timeout", time + setting(tables, "wishLifetime")}};
}

static void thank(Transaction& transaction, Farm& giver, const Farm& receiver) {
    const Value thanks =
        Members{{"sender", profileOf(receiver)},
                {"item", anyOf(transaction.chance, transaction.tables["luck"].at("thanks"))}};
    // Names of one length keep them in the order of their coming, in which both sides try to store them.
    constexpr int firstName = 1'000'000'000;
    // Raised before it is read, so the first thanks are numbered 1000000001 and the next
    // 1000000002. Nothing here lowers it, which keeps a number from coming twice.
    increase(giver.notes()["thanksReceived"], 1);
    giver.record["collectionItemThanks"][keyOf(firstName + giver.notes().at("thanksReceived").intValue())] =
        thanks;
    giver.tell("newCollectionThank", thanks);
}

const Value& requestIn(const Farm& farm, int slot) { return farm.record.at(kRequests).at(keyOf(slot)); }

bool isGifted(const Value& request) { return request.isSet("sender"); }

Value openRequestsOf(const Farm& farm) {
    Value open = Members();
    forEachById(farm.record.at(kRequests), [&](int slot, const Value& request) {
        if (isOpen(request, farm.now())) open[keyOf(slot)] = request;
    });
    return open;
}

int heldCountOf(const Farm& farm, int itemId) {
    return farm.record.at("collectionItems").at(keyOf(itemId)).intValue();
}

void changeItemCount(Farm& farm, int itemId, int amount) {
    increase(farm.record["collectionItems"][keyOf(itemId)], amount);
}

void askForItem(Transaction& transaction, Farm& farm, int slot, int itemId, int time) {
    openRequest(transaction.tables, farm, slot, itemId, time);
    // The request is open all the same, but one in four gets no time noted and is left for
    // somebody else to fill.
    if (transaction.chance.between(1, 4) == 1) return; // nobody has one to spare
    // Help comes 10 minutes to 3 hours after the asking: asked at 10000 with a roll of 600, it is
    // due at 10600.
    noteFor(farm, kGivenAt, slot, time + transaction.chance.between(10 * kMinute, 180 * kMinute));
}

void clearRequest(Farm& farm, int slot) {
    if (farm.record.isSet(kRequests)) farm.record[kRequests].unset(keyOf(slot));
    if (farm.notes().isSet(kGivenAt)) farm.notes()[kGivenAt].unset(keyOf(slot));
}

// Doesn't check the request; the callers here make sure that it has an item and no sender.
void giveItem(Transaction& transaction, Farm& owner, int slot, const Farm& giver) {
    Value& request = owner.record[kRequests][keyOf(slot)];
    request["sender"] = profileOf(giver);
    owner.tell("newCollectionItemGift",
               Members{{"itemId", request.at("itemId")}, {"sender", request.at("sender")}});
    // A neighbour takes his gift 2 to 20 minutes later, through tendNeighboursRequests(). A
    // player's farm gets no such note.
    if (owner.uid() < kFirstPlayerUid)
        noteFor(owner, kTakenAt, slot,
                transaction.now + transaction.chance.between(2 * kMinute, 20 * kMinute));
}

void takeGift(Transaction& transaction, Farm& farm, int slot, bool withThanks) {
    // A copy, because the slot is overwritten below while the timeout and the sender are still
    // needed.
    const Value request = requestIn(farm, slot);
    changeItemCount(farm, request.at("itemId").intValue(), 1);
    // The timeout stays, so a neighbour doesn't ask in this slot again before the old request
    // would have run out.
    farm.record[kRequests][keyOf(slot)] = Members{{"timeout", request.at("timeout")}};
    const int giver = request.at("sender").at("uid").intValue();
    // Made-up givers get no thanks, nor does a player whose farm isn't there.
    if (withThanks && giver >= kFirstPlayerUid && transaction.hasFarm(giver))
        thank(transaction, transaction.farm(giver), farm);
}

// The items of the collections that the farm's level allows, each as often as its collection's weight says.
static std::vector<int> lotsFor(const Tables& tables, const Farm& farm) {
    // An item stands in the list once for each unit of weight. A collection of weight 3 with two
    // items gives six lots, beside one of weight 1 with two items that gives two, so its items
    // come three times as often.
    std::vector<int> lots;
    for (const auto& [id, collection] : tables["collections"]) {
        if (collection.at("levelMin").intValue() > farm.level()) continue;
        for (const Value& component : elementsOf(collection.at("items")))
            lots.insert(lots.end(), collection.at("weight").intValue(), component.at("item").intValue());
    }
    return lots;
}

// Needs at least one lot; the callers check for that.
static int drawLot(Chance& chance, const std::vector<int>& lots) {
    return lots[chance.between(0, static_cast<int>(lots.size()) - 1)];
}

void dropCollectionItem(Transaction& transaction, Farm& farm) {
    // The client may be taking the last one this very moment.
    if (farm.record.at("collectionItemDrop").isSet("itemId")) return;
    const std::vector<int> lots = lotsFor(transaction.tables, farm);
    if (lots.empty()) return;
    farm.record["collectionItemDrop"] = Members{{"itemId", drawLot(transaction.chance, lots)}, {"count", 1}};
    farm.tell("collectionItemDrop", farm.record.at("collectionItemDrop"));
}

void giveAskedItems(Transaction& transaction, Farm& farm) {
    for (const int slot : takeDueSlots(farm, kGivenAt)) {
        const Value& request = requestIn(farm, slot);
        // The slot may have been filled by another giver since the time was noted, and a second
        // gift would replace the first sender.
        if (request.isSet("itemId") && !isGifted(request))
            giveItem(transaction, farm, slot, helpfulNeighbour(transaction, farm));
    }
}

void tendNeighboursRequests(Transaction& transaction, Farm& farm) {
    if (farm.uid() >= kFirstPlayerUid) return;
    for (const int slot : takeDueSlots(farm, kTakenAt)) {
        // thankForItemsNow() may have taken the gift before its time, and then nothing is left to
        // do. Otherwise thanks go out four times in five.
        if (isGifted(requestIn(farm, slot)))
            takeGift(transaction, farm, slot, transaction.chance.between(1, 5) != 1);
    }

    // What he lacks depends on nothing but who he is and when he asks.
    Chance taste(static_cast<unsigned>(transaction.now) + static_cast<unsigned>(farm.uid()));
    std::vector<int> lots = lotsFor(transaction.tables, farm);
    // Between 1 and "maxWishes" slots, fixed by the uid. With a maximum of 3, uid 1 uses 3 slots,
    // uid 3 uses 2 and uid 5 just 1.
    const int slotsInUse = 1 + (farm.uid() + 1) % setting(transaction.tables, "maxWishes");
    // What the slots name already leaves the lots, as does each item drawn below, so that no two
    // slots ask for the same one.
    for (int slot = 0; slot < slotsInUse; ++slot)
        std::erase(lots, requestIn(farm, slot).at("itemId").intValue());
    for (int slot = 0; slot < slotsInUse && !lots.empty(); ++slot) {
        // A gifted slot waits for the time noted by giveItem(), whatever its timeout says.
        if (isGifted(requestIn(farm, slot))) continue;
        if (requestIn(farm, slot).at("timeout").intValue() <= transaction.now) {
            const int itemId = drawLot(taste, lots);
            std::erase(lots, itemId);
            openRequest(transaction.tables, farm, slot, itemId, transaction.now);
        }
        // Read again, because a request opened just above has a new timeout.
        farm.wakeAt(requestIn(farm, slot).at("timeout").intValue());
    }
}

void giveAskedItemNow(Transaction& transaction, Farm& farm) {
    const std::set<int> slots = readIds(openRequestsOf(farm));
    // The lowest slot comes first. A time noted for it stays behind and does no harm, as
    // giveAskedItems() passes over gifted slots.
    if (!slots.empty()) giveItem(transaction, farm, *slots.begin(), helpfulNeighbour(transaction, farm));
}

void thankForItemsNow(Transaction& transaction, Farm& farm) {
    // Goes through the neighbours settled from the start, whose uids run from 1 without a gap;
    // newcomers are left out.
    for (int uid = 1; uid <= kNeighbourCount; ++uid) {
        Farm& neighbour = transaction.farm(uid);
        // The slots are listed beforehand, as takeGift() writes to the requests during the loop.
        for (const int slot : readIds(neighbour.record.at(kRequests))) {
            if (requestIn(neighbour, slot).at("sender").at("uid").intValue() == farm.uid())
                takeGift(transaction, neighbour, slot, true);
        }
    }
}

}
