/*
 * Fills the maps of outgoing and incoming wishes from the server's record and answers questions
 * about them. updateFromData empties the maps, takes over lastAccessTime and then builds the
 * wishes, in that order, because each wish compares its updateTime with lastAccessTime to tell
 * whether it was seen. Lookups return copies, and a default wish with slot 0 means that none was
 * found.
 */
#include "Classes/Wishes/WishData.h"

#include "Classes/GameData/ById.h"

#include <algorithm>

using NQ::NQAmfCpp;

// Members are set in the order in which the struct declares them, so approved is ready for refused
// and updateTime for seen. A record with both answers counts as approved. With lastAccessTime 100,
// an updateTime of 100 is seen and 101 is not; a record without updateTime is unseen.
WishReqData::WishReqData(int wishSlot, int lastAccessTime, const NQAmfCpp& record)
    : slot(wishSlot), person(record.at("person")), timeout(record.at("timeout").intValue()),
      price(record.at("price").intValue(), Money::Gold), resourceId(record.at("resourceId").intValue()),
      resourceCount(record.at("resourceCount").intValue()), approved(record.isSet("approved")),
      refused(!approved && record.isSet("refused")), updateTime(record.at("updateTime").intValue()),
      seen(record.isSet("updateTime") && lastAccessTime >= updateTime) {}

void WishData::clear() {
    lastAccessTime = 0;
    outgoing.clear();
    incoming.clear();
    granted.clear();
}

void WishData::updateFromData(const NQAmfCpp& record) {
    clear();
    lastAccessTime = record.at("lastAccessTime").intValue();
    updateOutgoingWishes(record.at("outgoing"));
    updateIngoingWishes(record.at("ingoing"));
    // emplace leaves the end time that a uid already has, so a new one is taken up once
    // checkCooldowns has dropped the old.
    forEachById(record.at("userCooldowns"),
                [this](int uid, const NQAmfCpp& end) { cooldowns.emplace(uid, end.intValue()); });
}

void WishData::updateOutgoingWishes(const NQAmfCpp& wishes) {
    forEachById(wishes, [this](int slot, const NQAmfCpp& wish) {
        outgoing[slot] = WishReqData(slot, lastAccessTime, wish);
    });
}

void WishData::updateIngoingWishes(const NQAmfCpp& wishes) {
    forEachById(wishes, [this](int slot, const NQAmfCpp& wish) {
        incoming[slot] = WishReqData(slot, lastAccessTime, wish);
        // The assignment above has replaced any older wish in this slot, so the erasure removes
        // that one too.
        if (incoming[slot].resourceId == 0) incoming.erase(slot);
    });
}

void WishData::checkCooldowns(int now) {
    std::erase_if(cooldowns, [now](const auto& cooldown) { return cooldown.second <= now; });
}

// Gives the stored end time, not the time left; it may be past until checkCooldowns runs.
int WishData::getCooldownForUser(int uid) const {
    const auto found = cooldowns.find(uid);
    return found == cooldowns.end() ? 0 : found->second;
}

void WishData::removeIncominWishs(const std::set<int>& slots) {
    std::erase_if(incoming, [&slots](const auto& wish) { return slots.contains(wish.first); });
}

WishReqData WishData::getOutWishForUser(int uid) const {
    const auto found = std::find_if(outgoing.begin(), outgoing.end(),
                                    [uid](const auto& wish) { return wish.second.person.getUid() == uid; });
    return found == outgoing.end() ? WishReqData() : found->second;
}

static WishReqData wishIn(const std::map<int, WishReqData>& wishes, int slot) {
    const auto found = wishes.find(slot);
    return found == wishes.end() ? WishReqData() : found->second;
}

WishReqData WishData::getOutgoingWish(int slot) const { return wishIn(outgoing, slot); }

WishReqData WishData::getIncomingWish(int slot) const { return wishIn(incoming, slot); }

// With capacity 3 and slots 1 and 3 in use this gives 2.
int WishData::getEmptySlot(int capacity) const {
    for (int slot = 1; slot <= capacity; ++slot) {
        if (!outgoing.contains(slot)) return slot;
    }
    return 0;
}

// Slots without a wish are passed over. Two wishes for resource 7 with counts 10 and 5 give 7 ->
// 15.
std::map<int, int> WishData::getWantedGoods(const std::set<int>& slots) const {
    std::map<int, int> goods;
    for (const int slot : slots) {
        const WishReqData wish = getIncomingWish(slot);
        if (wish.slot) goods[wish.resourceId] += wish.resourceCount;
    }
    return goods;
}

int WishData::getNewIncomingWishesNum() const {
    return static_cast<int>(
        std::ranges::count_if(incoming, [](const auto& wish) { return !wish.second.seen; }));
}

int WishData::getNewOutdoingWishesNum(int now) const {
    int count = 0;
    // A timeout equal to now has not run out yet.
    for (const auto& [slot, wish] : outgoing)
        count += !wish.seen && (wish.approved || wish.refused || wish.timeout < now);
    return count;
}
