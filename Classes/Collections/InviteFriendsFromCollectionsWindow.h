#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

// For a player who has nobody to ask for an item: he can invite friends, or join further networks.
class InviteFriendsFromCollectionsWindow : public HeaderWindow,
                                           public NQSingleton<InviteFriendsFromCollectionsWindow> {
public:
    InviteFriendsFromCollectionsWindow() { initInterface(); }

    void onCallFriends(Node* button);
    void onJoinSocials(Node* button);

private:
    void initInterface();
    // The centres are in the units of big devices.
    void initInviteFriendsInterface(engine::Point centre);
    void initJoinSocialsInterface(engine::Point centre);
};
