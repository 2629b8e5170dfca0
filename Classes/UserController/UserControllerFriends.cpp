/*
 * Keeps the profiles in persons_, one entry for each uid, and gives out sorted selections of them.
 * Lists of records, the super friend from the settings and the cached profiles all go through
 * updatePersonalData, which creates an entry or updates the one already there. The selections are
 * made anew at each call and point into persons_ instead of copying it. saveFriends writes the
 * profiles to a file, and loadFriends turns them back into records of the shape that
 * updatePersonalData takes.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "engine/file/Files.h"

#include <algorithm>

using kssocial::SocialNetwork;
using NQ::NQAmfCpp;

// The profiles of the player and of everybody he has to do with.

void UserController::updatePersonalData(const NQAmfCpp& record, _PersonalType type) {
    const std::string uid = record.at("uid").toStr();
    // A record without a uid is dropped, except for a bad player, who is then kept under the empty
    // key; a second such record would update that same entry.
    if (uid.empty() && type != PersonalTypeBadPlayer) return;
    PersonalData& person = persons_[uid];
    person.updateFromData(record);
    if (type == PersonalTypeFriend) person.setAsFriend();
}

void UserController::parsePersonalInfo(const NQAmfCpp& list, _PersonalType type) {
    if (!list.isArray()) return;
    for (const auto& [key, record] : list) updatePersonalData(record, type);
}

void UserController::setFollowing(const NQAmfCpp& list) {
    // Both flags are cleared before the list is merged, or somebody missing from the new list
    // would keep them. The entries themselves stay, as they may also belong to friends.
    for (auto& [uid, person] : persons_) {
        person.setFollowed(false);
        person.setMyFollower(false);
    }
    parsePersonalInfo(list, PersonalTypeFollower);
}

void UserController::addSuperFriend() {
    const NQAmfCpp* const settings = DataHolder::instance()->superFriendSettings;
    if (settings) updatePersonalData(*settings, PersonalTypeFriend);
}

void UserController::dispatchUpdateFriends(_PersonalType type) {
    notifyObservers<FriendsProtocol>(&FriendsProtocol::updateFriend, type);
}

// The friends that fit, the super friend first, then by level.
template <class Condition>
static std::vector<PersonalData*> listPersons(std::unordered_map<std::string, PersonalData>& persons,
                                              Condition condition) {
    // The pointers lead to the entries of persons_ itself. They survive the adding of other
    // persons, but not the erasing of their own entry, so don't keep them across
    // clearFriendsFromNetwork.
    std::vector<PersonalData*> list;
    for (auto& [uid, person] : persons) {
        if (condition(person)) list.push_back(&person);
    }
    std::sort(list.begin(), list.end(), compareLevel);
    return list;
}

std::vector<PersonalData*> UserController::getFriendsList() {
    return listPersons(persons_, [this](const PersonalData& person) {
        return (person.getIsFriend() || person.isFollowed()) && person.getUid() != selfUid_ &&
               !person.isBadPlayer();
    });
}

std::vector<PersonalData*> UserController::getFollowersList() {
    return listPersons(persons_, [this](const PersonalData& person) {
        return person.isFollowMe() && person.getUid() != selfUid_;
    });
}

std::vector<PersonalData*> UserController::getBadPlayersList() {
    return listPersons(persons_, [](const PersonalData& person) { return person.isBadPlayer(); });
}

// Counts every followed entry, without the checks for the player himself and for bad players that
// getFriendsList makes, so the two numbers can differ.
int UserController::getFollowedCount() const {
    return static_cast<int>(std::count_if(persons_.begin(), persons_.end(),
                                          [](const auto& entry) { return entry.second.isFollowed(); }));
}

static std::string cacheFile() { return engine::files::writableDirectory() + "Friends.amf"; }

void UserController::saveFriends() const {
    NQAmfCpp friends = NQAmfCpp::ArrayType;
    for (const auto& [key, person] : persons_) {
        NQAmfCpp ids = NQAmfCpp::ArrayType;
        for (const auto& [network, id] : person.getSocial().getSocIds()) {
            // Networks are saved under their numbers as text, which loadFriends reads back as
            // numbers through forEachById.
            ids[std::to_string(static_cast<int>(network))] = id;
        }
        friends[key] = NQAmfCpp::Members{{"uid", person.getUid()},
                                         {"level", person.getLevel()},
                                         {"name", person.getName()},
                                         {"type", person.getType()},
                                         {"exp", person.getExp()},
                                         {"social", NQAmfCpp::Members{{"socIds", ids}}},
                                         {"personalType", static_cast<int>(person.getPersonalType())},
                                         {"personalId", person.getPersonalId()}};
    }
    friends.save(cacheFile());
}

void UserController::loadFriends() {
    NQAmfCpp friends;
    // Without a readable cache persons_ stays as it was.
    if (!friends.load(cacheFile()) || !friends.isArray()) return;
    for (const auto& [key, saved] : friends) {
        NQAmfCpp record;
        for (const char* const field : {"uid", "level", "name"}) record[field] = saved.at(field);
        forEachById(saved.at("social").at("socIds"), [&record](int network, const NQAmfCpp& id) {
            // The cache has numbers under "social" and "socIds", while the record needs network
            // names under "socialid", so each key is translated on the way.
            const auto name =
                SocialNetworkPlatform::getSocialNetworkName(static_cast<SocialNetwork>(network));
            record["socialid"][name] = id;
        });
        // The saved type goes along, so that a person saved as PersonalTypeFriend is marked as a
        // friend again.
        updatePersonalData(record, static_cast<_PersonalType>(saved.at("personalType").intValue()));
    }
}
