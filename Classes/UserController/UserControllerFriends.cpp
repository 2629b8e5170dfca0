#include "Classes/GameData/DataHolder.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "engine/file/Files.h"

using kssocial::SocialNetwork;
using NQ::NQAmfCpp;

// The profiles of the player and of everybody he has to do with.

void UserController::updatePersonalData(const NQAmfCpp& record, _PersonalType type) {
    const std::string uid = record.at("uid").toStr();
    if (uid.empty() && type != PersonalTypeBadPlayer) return;
    PersonalData& person = persons_[uid];
    person.updateFromData(record);
    if (type == PersonalTypeFriend) person.setAsFriend();
}

void UserController::parsePersonalInfo(const NQAmfCpp& list, _PersonalType type) {
    if (!list.isArray()) return;
    for (const auto& [key, record] : list) updatePersonalData(record, type);
}

void UserController::addSuperFriend() {
    const NQAmfCpp* const settings = DataHolder::instance()->superFriendSettings;
    if (settings) updatePersonalData(*settings, PersonalTypeFriend);
}

void UserController::loadFriends() {
    NQAmfCpp friends;
    if (!friends.load(engine::files::writableDirectory() + "Friends.amf") || !friends.isArray()) return;
    for (const auto& [key, saved] : friends) {
        NQAmfCpp record;
        for (const char* const field : {"uid", "level", "name"}) record[field] = saved.at(field);
        forEachById(saved.at("social").at("socIds"), [&record](int network, const NQAmfCpp& id) {
            const auto name =
                SocialNetworkPlatform::getSocialNetworkName(static_cast<SocialNetwork>(network));
            record["socialid"][name] = id;
        });
        updatePersonalData(record, static_cast<_PersonalType>(saved.at("personalType").intValue()));
    }
}

void UserController::socialFriendsReceived(SocialNetwork network,
                                           const std::vector<kssocial::KSSocialUser>& users) {
    socialFriends_[network] = users;
}

void UserController::onFriendsIdsError(SocialNetwork, const kssocial::KSSocialException&) {}

void UserController::onUsersSuccess(SocialNetwork network, const std::vector<kssocial::KSSocialUser>& users) {
    socialFriendsReceived(network, users);
}

void UserController::onUsersError(SocialNetwork, const kssocial::KSSocialException&) {}
