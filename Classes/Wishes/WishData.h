#pragma once

#include "Classes/GameLogic/Money.h"
#include "Classes/UserController/PersonalData.h"

#include <map>
#include <set>

// A wish for a resource, made by the player or by a friend.
struct WishReqData {
    int slot = 0;        // 0 for no wish
    PersonalData person; // who is asked, or who asks
    int timeout = 0;
    Money price{0, Money::Gold};
    int resourceId = 0;
    int resourceCount = 0;
    bool approved = false;
    bool refused = false;
    int updateTime = 0;
    bool seen = false; // the player knows of its last change

    WishReqData() = default;
    WishReqData(int slot, int lastAccessTime, const NQ::NQAmfCpp& record);
    void clear() { *this = WishReqData(); }
};

// The player's wishes and those made to him, by slot. Times are server times.
struct WishData {
    int lastAccessTime = 0; // when he last looked at them
    std::map<int, WishReqData> outgoing;
    std::map<int, int> cooldowns; // by uid: until when he can't ask that friend again
    std::map<int, WishReqData> incoming;
    std::map<int, WishReqData> granted; // since the last record; the server may not agree

    // Both keep the cool-downs that there are.
    void clear();
    void updateFromData(const NQ::NQAmfCpp& record);
    void updateOutgoingWishes(const NQ::NQAmfCpp& wishes);
    // A wish for no resource is a wish that ended.
    void updateIngoingWishes(const NQ::NQAmfCpp& wishes);

    void checkCooldowns(int now);
    int getCooldownForUser(int uid) const;
    void removeIncominWishs(const std::set<int>& slots);
    WishReqData getOutWishForUser(int uid) const;
    WishReqData getOutgoingWish(int slot) const;
    WishReqData getIncomingWish(int slot) const;
    // What those incoming wishes ask for together: counts by resource id.
    std::map<int, int> getWantedGoods(const std::set<int>& slots) const;
    int getEmptySlot(int capacity) const; // the lowest from 1, or 0

    // How many wishes he hasn't seen; of his own only the answered ones and those that have run out
    // count.
    int getNewIncomingWishesNum() const;
    int getNewOutdoingWishesNum(int now) const;
};
