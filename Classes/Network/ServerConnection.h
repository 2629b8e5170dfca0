#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

// The command channel to the game server.
class ServerConnection : public NQSingleton<ServerConnection> {
public:
    // What the server says of the player, and of the farm that he visits.
    void userInfo(const NQ::NQAmfCpp& record);
    void getUserInfo(const NQ::NQAmfCpp& user);

    // Hands an event to the reader below that its code "ec" names.
    void parseTovanMessage(const NQ::NQAmfCpp& event);
    void statisticUpdate(const NQ::NQAmfCpp& event);
    void updateIngoingWishes(const NQ::NQAmfCpp& event);
    void updateOutgoingWishes(const NQ::NQAmfCpp& event);
    void collectionItemDrop(const NQ::NQAmfCpp& event);
    void newCollectionItemGift(const NQ::NQAmfCpp& event);
    void newCollectionThank(const NQ::NQAmfCpp& event);
    void onUserFollow(const NQ::NQAmfCpp& event);
    void onUserUnfollow(const NQ::NQAmfCpp& event);

    // Answers to requests.
    void cancelCollectionItemWishCallback(const NQ::NQAmfCpp& reply);
    void sendCollectionItemCallback(const NQ::NQAmfCpp& reply);
};
