#include "Classes/GameData/DataHolder.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

using NQ::NQAmfCpp;

// Market slots that friends unlock.

int UserController::getFriendsCountForNextMarketSlot() const {
    const NQAmfCpp* const settings = DataHolder::instance()->marketSettings;
    if (!settings) return -1;
    const NQAmfCpp& slots = settings->at("slotUsingFriends");
    for (int i = 0; i < slots.size(); ++i) {
        const int count = slots[i].at("friendsCnt").intValue();
        if (count > own_.market.slotCurrentFriendsCnt) return count;
    }
    return -1;
}

void UserController::getMarketSlotUsingFriends(int friendsCount) {
    ServerConnection::instance()->getMarketSlotUsingFriends();
    setMarketSlots(getMarketSlots() + 1);
    // As on the server, or the next slot would be dearer here than there.
    ++own_.market.slotCurrentFriends;
    own_.market.slotCurrentFriendsCnt = friendsCount;
}
