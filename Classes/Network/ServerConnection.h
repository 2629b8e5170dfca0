#pragma once

#include "Classes/Network/SendingBuffer.h"
#include "NQ/NQSingleton.h"

#include <string>

// The way to the game server: what the player does goes out as commands.
class ServerConnection : public NQSingleton<ServerConnection> {
public:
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

private:
    using Parameters = NQ::NQAmfCpp::Members;

    void send(const std::string& command, Parameters parameters);
    // The same for one that is answered, under its own name.
    void request(const std::string& command, Parameters parameters = {});

    SendingBuffer sendingBuffer_;
};
