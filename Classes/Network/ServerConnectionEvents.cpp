#include "Classes/GameData/StatisticsManager.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

using NQ::NQAmfCpp;

// What the server tells on its own, and its answers.

void ServerConnection::parseTovanMessage(const NQAmfCpp& event) {
    using Reader = void (ServerConnection::*)(const NQAmfCpp&);
    static const std::map<std::string, Reader> readers = {
        {"userInfo", &ServerConnection::userInfo},
        {"statisticUpdate", &ServerConnection::statisticUpdate},
        {"updateIngoingWishes", &ServerConnection::updateIngoingWishes},
        {"updateOutgoingWishes", &ServerConnection::updateOutgoingWishes},
        {"collectionItemDrop", &ServerConnection::collectionItemDrop},
        {"newCollectionItemGift", &ServerConnection::newCollectionItemGift},
        {"newCollectionThank", &ServerConnection::newCollectionThank},
        {"userFollow", &ServerConnection::onUserFollow},
        {"userUnfollow", &ServerConnection::onUserUnfollow},
    };
    const auto reader = readers.find(event.at("ec").toStr());
    if (reader != readers.end()) (this->*reader->second)(event);
}

void ServerConnection::statisticUpdate(const NQAmfCpp& event) {
    StatisticsManager::instance()->setStatistics(event.at("code").toStr(), event.at("objectId").intValue(),
                                                 event.at("value").intValue());
}

void ServerConnection::updateIngoingWishes(const NQAmfCpp& event) {
    UserController::instance()->updateIngoingWishes(event);
}

void ServerConnection::updateOutgoingWishes(const NQAmfCpp& event) {
    UserController::instance()->updateOutgoingWishes(event);
}

void ServerConnection::collectionItemDrop(const NQAmfCpp& event) {
    UserController::instance()->processCollectionItemDrop(event);
}

void ServerConnection::newCollectionItemGift(const NQAmfCpp& event) {
    UserController::instance()->processNewCollectionItemGift(event);
}

void ServerConnection::newCollectionThank(const NQAmfCpp& event) {
    UserController::instance()->processNewCollectionThank(event);
}

void ServerConnection::onUserFollow(const NQAmfCpp& event) {
    if (!event.isSet("user")) return;
    UserController& user = *UserController::instance();
    user.updatePersonalData(event.at("user"), PersonalTypeFollower);
    user.dispatchUpdateFriends(PersonalTypeFollower);
}

void ServerConnection::onUserUnfollow(const NQAmfCpp& event) {
    UserController& user = *UserController::instance();
    PersonalData* const follower = user.getFriendByUid(event.at("userId").toStr());
    if (!follower) return;
    follower->setMyFollower(false);
    user.dispatchUpdateFriends(PersonalTypeFollower);
}

void ServerConnection::cancelCollectionItemWishCallback(const NQAmfCpp& reply) {
    if (!reply.isSet("rs")) return;
    UserController::instance()->onCancelCollectionItemRequestComplete(reply.at("rs").intValue() == 1);
}

void ServerConnection::sendCollectionItemCallback(const NQAmfCpp& reply) {
    UserController& user = *UserController::instance();
    const NQAmfCpp& data = reply.at("data");
    if (data.isSet("status")) {
        user.onSendCollectionItemComplete(data.at("status").intValue() == 1);
    } else {
        user.forgetSentCollectionItem();
    }
}
