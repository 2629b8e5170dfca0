/*
 * Keeps the wisher's and the asked friend's copies of a wish in step, and plays the neighbours'
 * part by chance and by the clock. makeWish either files a copy with the asked player or sets a
 * time for a neighbour's answer. answerWish and hearAnswers both end in noteAnswer, which marks
 * the wisher's copy. The copies point at each other: the outgoing one by wishId, the ingoing one
 * by slotId. tendWishes does what depends on time, and wakeAt is asked for the moments when a wish
 * runs out, an answer is due or the next wish may come.
 */
#include "server/rules/Wishes.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/Flags.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Demand.h"
#include "server/rules/Views.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <set>
#include <vector>

namespace server {

// An answer that was given in the last second may still be on its way.
static constexpr int kGrace = 5;

int wishSetting(const Tables& tables, const char* name) {
    return tables["wishesSettings"].at(name).intValue();
}

const Value& outgoingWishes(const Farm& farm) { return farm.record.at("wishes").at("outgoing"); }

const Value& ingoingWishes(const Farm& farm) { return farm.record.at("wishes").at("ingoing"); }

int partnerIn(const Value& wish) { return wish.at("person").at("uid").intValue(); }

bool isAnswered(const Value& wish) { return wish.isSet("approved") || wish.isSet("refused"); }

// --- The books ---

static Value recordOf(const Wish& wish, const Farm& partner) {
    // updateTime stays 0 in the wisher's copy until noteAnswer sets it, so his own fresh wish
    // isn't marked as new to him. deliver marks the friend's copy at once.
    return Members{{"person", profileOf(partner)},  {"timeout", wish.timeout},     {"price", wish.price},
                   {"resourceId", wish.resourceId}, {"resourceCount", wish.count}, {"updateTime", 0}};
}

// The owner sees the mark of a wish that is newer than his last look, also if it came in the same second.
static void markAsNew(const Farm& owner, Value& wish) {
    // After a last look at 100, a wish that comes at 100 gets 101, and one that comes at 105 gets
    // 105.
    wish["updateTime"] = std::max(owner.now(), owner.record.at("wishes").at("lastAccessTime").intValue() + 1);
}

static void tellOfWish(Farm& farm, const char* event, int key, const Value& wish) {
    farm.tell(event, Members{{"data", Members{{keyOf(key), wish}}}});
}

// Returns its id.
static int deliver(Farm& asked, const Farm& wisher, int slot, const Wish& wish) {
    // The counter isn't set back when a wish goes, so a late answer to an old id can't hit a newer
    // wish.
    increase(asked.notes()["lastWishId"], 1);
    const int id = asked.notes().at("lastWishId").intValue();
    Value record = recordOf(wish, wisher);
    // answerWish finds the wisher's entry by this. For a neighbour's wish it is 0 and goes unused.
    record["slotId"] = slot;
    markAsNew(asked, record);
    asked.record["wishes"]["ingoing"][keyOf(id)] = record;
    tellOfWish(asked, "updateIngoingWishes", id, record);
    asked.wakeAt(wish.timeout + kGrace);
    return id;
}

static void noteAnswer(Farm& wisher, int slot, bool isGranted) {
    // The slot must still hold the wish, as [] makes an entry where there is none.
    // removeOutgoingWish sees to that: it drops the friend's entry and the planned answer together
    // with the wish.
    Value& wish = wisher.record["wishes"]["outgoing"][keyOf(slot)];
    wish[isGranted ? "approved" : "refused"] = 1;
    markAsNew(wisher, wish);
    tellOfWish(wisher, "updateOutgoingWishes", slot, wish);
}

// Null for a neighbour, and for a farm that is no more.
static Farm* playersFarm(Transaction& transaction, int uid) {
    return uid >= kFirstPlayerUid && transaction.hasFarm(uid) ? &transaction.farm(uid) : nullptr;
}

// Who pays the full price is answered soonest.
static int secondsToAnswer(Transaction& transaction, const Wish& wish) {
    const int most = worthOf(transaction.tables, {{wish.resourceId, wish.count}});
    const int least = leastPriceOf(transaction.tables, {{wish.resourceId, wish.count}});
    // With a worth of 100 and a least price of 20, an offer of 60 gives 10 + 50 * 40 / 80 = 35
    // minutes at the longest, and a third of that at the shortest. Where worth and least price are
    // equal, the division is left out and 10 minutes remain.
    const int longest =
        10 * kMinute + (most > least ? 50 * kMinute * (most - wish.price) / (most - least) : 0);
    return transaction.chance.between(longest / 3, longest);
}

// The outgoing record is stored last, since a player's wishId is known only after deliver. A
// neighbour who isn't sociable gets no time to answer, so a wish to him stays open until it is
// removed.
void makeWish(Transaction& transaction, Farm& farm, int slot, Farm& asked, const Wish& wish) {
    Value record = recordOf(wish, asked);
    if (asked.uid() >= kFirstPlayerUid) {
        record["wishId"] = deliver(asked, farm, slot, wish);
    } else if (isSociableNeighbour(asked.uid())) {
        farm.notes()["wishAnswersAt"][keyOf(slot)] = transaction.now + secondsToAnswer(transaction, wish);
        // This makes him one of the possibleWishers, so he may later ask the player in turn.
        farm.notes()["askedNeighbours"][keyOf(asked.uid())] = true;
        farm.wakeAt(farm.notes().at("wishAnswersAt").at(keyOf(slot)).intValue());
    }
    farm.record["wishes"]["outgoing"][keyOf(slot)] = record;
}

void removeOutgoingWish(Transaction& transaction, Farm& farm, int slot) {
    // A copy, as the entry is unset in the next line and the wish is still read after that.
    const Value wish = outgoingWishes(farm).at(keyOf(slot));
    farm.record["wishes"]["outgoing"].unset(keyOf(slot));
    farm.notes()["wishAnswersAt"].unset(keyOf(slot));
    Farm* const asked = playersFarm(transaction, partnerIn(wish));
    const int id = wish.at("wishId").intValue();
    // The friend may have answered already, or his copy has run out. Then there is nothing to take
    // back.
    if (!asked || !ingoingWishes(*asked).isSet(keyOf(id))) return;
    asked->record["wishes"]["ingoing"].unset(keyOf(id));
    tellOfWish(*asked, "updateIngoingWishes", id, Members{{"resourceId", 0}});
}

// Changes the books and moves no goods or coins. The wish is copied before its entry goes, because
// the partner and the slot are read from it afterwards.
void answerWish(Transaction& transaction, Farm& farm, int id, bool isGranted) {
    const Value wish = ingoingWishes(farm).at(keyOf(id));
    farm.record["wishes"]["ingoing"].unset(keyOf(id));
    if (Farm* const wisher = playersFarm(transaction, partnerIn(wish)))
        noteAnswer(*wisher, wish.at("slotId").intValue(), isGranted);
}

// --- The neighbours ---

// Any price that a wish may name is fair.
static bool wouldGrant(const Tables& tables, const Value& wish) {
    constexpr int mostOfWhatIsRare = 2;
    const Value& resource = tables.resource(wish.at("resourceId").intValue());
    return !(resource.at("flags").intValue() & ResourceIsRare) ||
           wish.at("resourceCount").intValue() <= mostOfWhatIsRare;
}

static void hearAnswers(Transaction& transaction, Farm& farm) {
    for (const int slot : readIds(farm.notes().at("wishAnswersAt"))) {
        const int time = farm.notes().at("wishAnswersAt").at(keyOf(slot)).intValue();
        if (time > transaction.now) {
            farm.wakeAt(time);
            continue;
        }
        // Without this the same answer would be given again at the next chore.
        farm.notes()["wishAnswersAt"].unset(keyOf(slot));
        noteAnswer(farm, slot, wouldGrant(transaction.tables, outgoingWishes(farm).at(keyOf(slot))));
    }
}

// Neighbours who follow the player or were asked by him, may wish, and have no wish waiting.
static std::vector<int> possibleWishers(Transaction& transaction, const Farm& farm) {
    // A set, so that a neighbour who both follows the player and was asked by him has no double
    // chance.
    std::set<int> uids;
    for (const char* list : {"followers", "askedNeighbours"}) {
        for (const int uid : readIds(farm.notes().at(list)))
            if (uid < kFirstPlayerUid &&
                transaction.farm(uid).level() >= wishSetting(transaction.tables, "levelMin"))
                uids.insert(uid);
    }
    forEachById(ingoingWishes(farm), [&uids](int, const Value& wish) { uids.erase(partnerIn(wish)); });
    return {uids.begin(), uids.end()};
}

void bringNeighboursWish(Transaction& transaction, Farm& farm) {
    const Tables& tables = transaction.tables;
    const std::vector<int> uids = possibleWishers(transaction, farm);
    const Farm& wisher = transaction.farm(
        uids.empty() ? tables["superFriendSettings"].at("uid").intValue()
                     : uids[transaction.chance.between(0, static_cast<int>(uids.size()) - 1)]);
    for (const auto& [id, demand] :
         drawDemand(tables, transaction.chance, std::min(farm.level(), wisher.level()), 1)) {
        // The count is cut before the price is drawn, so that the price fits what is really asked
        // for.
        const int count = std::min(demand, wishSetting(transaction.tables, "itemMaxCount"));
        const int price = askingPrice(tables, transaction.chance, {{id, count}});
        deliver(farm, wisher, 0,
                {id, count, price, transaction.now + wishSetting(transaction.tables, "wishesLifetime")});
    }
}

static void awaitNeighboursWish(Transaction& transaction, Farm& farm) {
    constexpr int mostWaiting = 3;
    if (farm.level() < wishSetting(transaction.tables, "levelMin")) return;
    const int time = farm.notes().at("nextWishAt").intValue();
    if (time > transaction.now) return farm.wakeAt(time);
    // Unset before the checks below. If the list is full or nobody can wish, the wait later begins
    // anew with the short first pause, and no overdue wish comes the moment there is room.
    farm.notes().unset("nextWishAt");
    if (ingoingWishes(farm).size() >= mostWaiting || possibleWishers(transaction, farm).empty()) return;
    // A time of 0 means that none was set: this round only plans the first wish, and the longer
    // pauses follow from the second round on.
    if (time != 0) bringNeighboursWish(transaction, farm);
    const int pause = time == 0 ? transaction.chance.between(20 * kMinute, 2 * kHour)
                                : transaction.chance.between(2 * kHour, 6 * kHour);
    farm.notes()["nextWishAt"] = transaction.now + pause;
    farm.wakeAt(transaction.now + pause);
}

static void forgetWhatRanOut(Farm& farm) {
    for (const int id : readIds(ingoingWishes(farm))) {
        // A wish with timeout 1000 is still kept at 1004 and goes at 1005.
        const int end = ingoingWishes(farm).at(keyOf(id)).at("timeout").intValue() + kGrace;
        if (end > farm.now())
            farm.wakeAt(end);
        else
            farm.record["wishes"]["ingoing"].unset(keyOf(id));
    }
    // No wake is asked for these. They go whenever the chore next runs after their end.
    for (const auto& [uid, end] : goodsOf(farm.record.at("wishes").at("userCooldowns")))
        if (end <= farm.now()) farm.record["wishes"]["userCooldowns"].unset(keyOf(uid));
}

void tendWishes(Transaction& transaction, Farm& farm) {
    if (farm.uid() < kFirstPlayerUid) return;
    // This comes first, so that wishes that have run out no longer count among the three waiting,
    // and their neighbours may wish again in the same round.
    forgetWhatRanOut(farm);
    hearAnswers(transaction, farm);
    awaitNeighboursWish(transaction, farm);
}

}
