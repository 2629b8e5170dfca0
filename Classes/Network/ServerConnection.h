#pragma once

#include "Classes/Network/SendingBuffer.h"
#include "NQ/NQSingleton.h"

#include <string>

// The command channel to the game server.
class ServerConnection : public NQSingleton<ServerConnection> {
public:
    // Commands. Each waits in the sending buffer.
    void buyResource(int resourceId, int count);
    void getMarketSlotUsingFriends();
    void getAchievementReward(int achievementId);
    void takeCollectionItemDrop();
    void requestCollectionItem(int slotId, int itemId);
    void cancelCollectionItemWish(int slotId, bool toPay);
    void sendCollectionItem(int userId, int slotId, int itemId);
    void takeGiftedCollectionItem(int slotId, bool toThank);
    void takeThanksForCollectionItem();
    void buyCollectionItems(int id, int count);
    void realizeCollection(int collectionId);
    void addNewWish(int resourceId, int resourceCount, int price, int userId, int slotId);
    void markWishesChangeSeen();
    SendingBuffer& getSendingBuffer() { return sendingBuffer_; }

    // What the server says of the player, and of the farm that he visits.
    void userInfo(const NQ::NQAmfCpp& record);
    void getUserInfo(const NQ::NQAmfCpp& record);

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

    // Answers to commands.
    void cancelCollectionItemWishCallback(const NQ::NQAmfCpp& reply);
    void sendCollectionItemCallback(const NQ::NQAmfCpp& reply);

private:
    using Parameters = NQ::NQAmfCpp::Members;

    void send(const std::string& command, Parameters parameters);
    // The same for one that is answered, under its own name.
    void request(const std::string& command, Parameters parameters = {});

    SendingBuffer sendingBuffer_;
};
