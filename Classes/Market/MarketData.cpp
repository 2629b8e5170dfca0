/*
 * Reads a market from the server's records and answers what is sold, on offer or advertised, with
 * times compared to serverTime(). A record for one slot changes just the fields it has, while one
 * for the whole market starts from empty slots.
 */
#include "Classes/Market/MarketData.h"

#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

// Two buyers arrive as plain strings instead of records and get a PersonalData with nothing but a
// uid. The courier's is -1, since 0 stands for no buyer when a basket is drawn.
static PersonalData readBuyer(const NQAmfCpp& buyer) {
    const auto withUid = [](int uid) { return PersonalData(NQAmfCpp::Members{{"uid", uid}}); };
    if (buyer.toStr() == "npc|courier") return withUid(-1);
    if (buyer.toStr() == "npc|superFriend") return withUid(UserController::getSuperFriendId());
    return PersonalData(buyer);
}

void MarketItemData::updateFromAmf(const NQAmfCpp& record) {
    if (record.isSet("slot")) slot = record.at("slot").intValue();
    if (record.isSet("advTime")) advTime = record.at("advTime").intValue();
    if (record.isSet("resourceId")) resourceId = record.at("resourceId").intValue();
    if (record.isSet("count")) count = record.at("count").intValue();
    if (record.isSet("sold")) sold = record.at("sold").intValue() != 0;
    // Only the amount is read; the currency stays as it was, gold by default.
    if (record.isSet("price")) price.setCount(record.at("price").intValue());
    if (record.isSet("buyer")) buyer = readBuyer(record.at("buyer"));
}

// An advert that ends at 500 still runs at 499 and is over at 500.
bool MarketItemData::haveAdv() const { return advTime != 0 && advTime > serverTime(); }

void MarketData::clear() {
    advCooldown = 0;
    slots.clear();
}

void MarketData::updateFromData(const NQAmfCpp& record) {
    clear();
    if (record.isSet("slotCurrentFriends")) slotCurrentFriends = record.at("slotCurrentFriends").intValue();
    advCooldown = record.at("advCooldown").intValue();
    forEachById(record.at("slots"),
                [this](int slot, const NQAmfCpp& item) { slots[slot].updateFromAmf(item); });
    if (record.isSet("slotCurrentFriendsCnt")) {
        slotCurrentFriendsCnt = record.at("slotCurrentFriendsCnt").intValue();
    }
}

// The pointer stays good while other slots are added, as a map doesn't move its entries, but not
// after clear().
MarketItemData* MarketData::getItemInSlot(int slot) {
    const auto [item, isNew] = slots.try_emplace(slot);
    if (isNew) item->second.slot = slot;
    return &item->second;
}

bool MarketData::haveSoldItems() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot.second.sold; });
}

bool MarketData::haveNotSoldItems() const {
    return std::ranges::any_of(slots, [](const auto& slot) { return slot.second.isOnOffer(); });
}

// Free from the second after the cooldown: one of 500 still blocks at 500.
bool MarketData::haveFreeAdv() const { return advCooldown == 0 || advCooldown < serverTime(); }
