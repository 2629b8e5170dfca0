#pragma once

#include "Classes/GameLogic/Money.h"
#include "Classes/UserController/PersonalData.h"

#include <map>

// What is on offer in one slot of a market.
struct MarketItemData {
    int slot = 0;
    int advTime = 0;    // the server time at which its advert ends
    int resourceId = 0; // 0 in an empty slot
    int count = 0;
    Money price{0, Money::Gold};
    bool sold = false;
    PersonalData buyer;

    MarketItemData() = default;
    explicit MarketItemData(const NQ::NQAmfCpp& record) { updateFromAmf(record); }
    // Keeps what the record lacks.
    void updateFromAmf(const NQ::NQAmfCpp& record);
    void clear() { *this = MarketItemData(); }

    bool isOnOffer() const { return resourceId > 0 && !sold; }
    bool haveAdv() const;
};

// The market of one farm.
struct MarketData {
    // The server time after which an advert is free again.
    int advCooldown = 0;
    // The slots that friends unlocked.
    int slotCurrentFriends = 0;
    // The friends count of the last slot that friends unlocked.
    int slotCurrentFriendsCnt = 0;
    std::map<int, MarketItemData> slots;

    // Replaces the slots. The friends counters stay when the record lacks them.
    void updateFromData(const NQ::NQAmfCpp& record);
    // All but the friends counters.
    void clear();
    // A missing slot is made, empty.
    MarketItemData* getItemInSlot(int slot);

    bool haveSoldItems() const;
    bool haveNotSoldItems() const;
    bool haveFreeAdv() const;
};
