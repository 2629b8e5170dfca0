#include "Classes/Network/ServerConnection.h"

using NQ::NQAmfCpp;

void ServerConnection::send(const std::string& command, Parameters parameters) {
    parameters["rc"] = command;
    sendingBuffer_.add(std::make_shared<NQAmfCpp>(std::move(parameters)));
}

void ServerConnection::request(const std::string& command, Parameters parameters) {
    parameters["sq"] = command;
    send(command, std::move(parameters));
}

void ServerConnection::buyResource(int resourceId, int count) {
    request("buyResource", {{"resourceId", resourceId}, {"count", count}});
}

void ServerConnection::getMarketSlotUsingFriends() { request("getMarketSlotUsingFriends"); }

void ServerConnection::getAchievementReward(int achievementId) {
    request("getAchievementReward", {{"achievementId", achievementId}});
}

void ServerConnection::takeCollectionItemDrop() { request("takeCollectionItemDrop"); }

void ServerConnection::requestCollectionItem(int slotId, int itemId) {
    request("requestCollectionItem", {{"slotId", slotId}, {"itemId", itemId}});
}

void ServerConnection::cancelCollectionItemWish(int slotId, bool toPay) {
    request("cancelCollectionItemWish", {{"slotId", slotId}, {"toPay", toPay}});
}

void ServerConnection::sendCollectionItem(int userId, int slotId, int itemId) {
    request("sendCollectionItems",
            {{"userId", std::to_string(userId)}, {"slotId", slotId}, {"itemId", itemId}});
}

void ServerConnection::takeGiftedCollectionItem(int slotId, bool toThank) {
    request("takeGiftedCollectionItem", {{"slotId", slotId}, {"toThank", toThank}});
}

void ServerConnection::takeThanksForCollectionItem() { request("takeThanksForCollectionItem"); }

void ServerConnection::buyCollectionItems(int id, int count) {
    request("buyCollectionItems", {{"id", id}, {"count", count}});
}

void ServerConnection::realizeCollection(int collectionId) {
    request("realizeCollection", {{"collectionId", collectionId}});
}

void ServerConnection::addNewWish(int resourceId, int resourceCount, int price, int userId, int slotId) {
    send("makeWishForResource", {{"slotId", slotId},
                                 {"userId", std::to_string(userId)},
                                 {"resourceId", resourceId},
                                 {"resourceCount", resourceCount},
                                 {"price", price}});
}

void ServerConnection::markWishesChangeSeen() { send("markWishesChangeSeen", {}); }
