/*
 * Finds friends in a chain of asynchronous steps. requestFriends asks each logged-in network for
 * ids, onFriendsIdsSuccess sends these to the content server from a worker task, and
 * processFriendsResult merges the profiles, drops former friends and asks the network for its
 * users, who arrive in onUsersSuccess. The worker methods use only their own copy of the
 * parameters and leave persons_ to the completion callbacks. answeredNetworks_ tells whose user
 * list is up to date, which decides whether a person may be dropped. A second, shorter chain
 * refreshes login times and schedules itself again.
 */
#include "Classes/League/LeagueUtils.h"
#include "Classes/Network/AuthAsynkParams.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "SocialSDK/KSSocial.h"

#include <algorithm>

using kssocial::KSSocial;
using kssocial::SocialNetwork;
using NQ::NQAmfCpp;

// Finding the player's friends: the social networks know their ids, and the content server their profiles.

void UserController::requestFriends() {
    friendsRequestTime_ = serverTime_;
    for (const SocialNetwork network :
         {SocialNetwork::Facebook, SocialNetwork::Twitter, SocialNetwork::Pelmora, SocialNetwork::GameCenter,
          SocialNetwork::MyQuorvo}) {
        if (KSSocial::isLoggedIn(network)) KSSocial::getFriendsIds(network);
    }
    NQAmfCpp followed;
    for (const PersonalData* const person : getFriendsList()) {
        // Followed players are asked for by uid, since they needn't be friends on any network. The
        // super friend is left out, as his profile comes from the settings.
        if (!person->isFollowed() || person->getUid() == getSuperFriendId()) continue;
        followed.add(std::to_string(person->getUid()));
    }
    // Still undefined when nobody was added, and then there is nothing to ask.
    if (followed.isUndef()) return;
    requestFriendsPersonData(SocialNetwork::Mobile, NQAmfCpp::Members{{"request_uids", followed}});
}

void UserController::onFriendsIdsSuccess(SocialNetwork network, const std::vector<std::string>& ids) {
    // Kept until the server has answered, when processFriendsResult looks here for friends who
    // have no profile. A new list replaces the former one of that network.
    socialFriendIds_[network] = ids;
    NQAmfCpp body;
    NQAmfCpp& request = body["request"];
    const std::string key = SocialNetworkPlatform::getSocialNetworkName(network);
    for (const std::string& id : ids) request[key].add(id);
    requestFriendsPersonData(network, body);
}

static AuthAsynkParams friendsInfoRequest(const NQAmfCpp& body, SocialNetwork network) {
    const std::string server = NQ::NQSettings::instance()->stringForKey("CONTENT_URL");
    // The body is serialized here, before the task starts, so the worker doesn't need the record.
    // The network only travels along, for the callback to know whose answer it is.
    return {server + "/proj/pub/friends_info.php?md5", body.serializeAmf(), network};
}

// Gives whether an answer came that begins with the digest of its rest, and that rest.
static bool askFriendsInfo(const AuthAsynkParams& params, std::string& reply) {
    NQ::Curl request(params.url);
    request.setPostRequestData(params.body);
    // The digest is checked only after a successful transfer, and taking it off changes reply, so
    // the callers get just the data to decode.
    return request.perform(reply) && takeLeadingMd5(reply);
}

// Undefined when the reply is damaged.
static NQAmfCpp decodePlayers(const std::string& reply) {
    NQAmfCpp players;
    // What was decoded before the error is thrown away, so that half a list isn't taken for a
    // whole one.
    if (players.decode(reply.data(), static_cast<int>(reply.size())) < 0) players.undef();
    return players;
}

void UserController::requestFriendsPersonData(SocialNetwork network, const NQAmfCpp& body) {
    ThreadManager::instance()->addOneTimeTask(TaskCreate::create(this, &UserController::sendFriendsInThread,
                                                                 nullptr, friendsInfoRequest(body, network)));
}

void UserController::sendFriendsInThread(Task* task, AuthAsynkParams params) {
    std::string reply;
    const bool ok = askFriendsInfo(params, reply);
    task->addCompleteCallback(BoundCallCreator::create(this, &UserController::processFriendsResult, ok, reply,
                                                       params.socialNetwork));
}

static void updateLeagueTable(int uid, int rating) {
    auto& rows = LeagueUtils::instance()->getVariables(RatingType::Week).getLeaguesMap()[LeagueType::Friends];
    // Looks for the player's row first, so that repeated answers change his rating instead of
    // adding him twice.
    const auto row =
        std::find_if(rows.begin(), rows.end(), [uid](const LeagueUserData& user) { return user.id == uid; });
    if (row != rows.end()) {
        row->rating = rating;
    } else {
        rows.push_back(LeagueUtils::createLeagueUserData(uid, rating, LeagueType::Friends));
    }
}

void UserController::processFriendsResult(bool ok, std::string reply, SocialNetwork network) {
    if (!ok) return;
    const NQAmfCpp players = decodePlayers(reply);
    std::set<std::string> seen;
    std::vector<std::string> ids;
    for (int i = 0; i < players.size(); ++i) {
        const NQAmfCpp& player = players[i];
        const std::string uid = player.at("uid").toStr();
        // updatePersonalData ignores such a record too, but persons_[uid] below would create an
        // entry under the empty key.
        if (uid.empty()) continue;
        seen.insert(uid);
        updatePersonalData(player, PersonalTypeFriend);
        ids.push_back(persons_[uid].getSocial().getSocIds()[network]);
        updateLeagueTable(player.at("uid").intValue(), player.at("rating").intValue());
    }
    // An answer without players proves nothing about who is still a friend, so nobody is dropped
    // for it.
    if (!seen.empty()) clearFriendsFromNetwork(network, seen);
    // Must come after the clearing. Without its mark a logged-in network makes mayBeSocialFriend
    // true for everyone with an id there, and the clearing would keep them all. From here until
    // the users arrive, that is just the protection wanted.
    answeredNetworks_.erase(network);
    // Friends who don't play can be invited.
    for (const std::string& id : socialFriendIds_[network]) {
        // If the server returned a player with id 7 and the network had listed 7 and 9, only 9 is
        // added and ids becomes 7, 9.
        if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    KSSocial::getUsers(network, ids);
    dispatchUpdateFriends(PersonalTypeFriend);
    saveFriends();
}

// Drops a friend only when no reason to keep him is left: no following either way, not in this
// answer, and no network that lists him or might still do so. The network parameter has no name
// because all networks of a person count, not just the one that answered. Pointers from
// getFriendsList to a dropped person become invalid.
void UserController::clearFriendsFromNetwork(SocialNetwork, const std::set<std::string>& seen) {
    std::erase_if(persons_, [&](const auto& entry) {
        const auto& [key, person] = entry;
        const int uid = person.getUid();
        const bool isNeeded = uid == selfUid_ || uid == uid_ || uid == getSuperFriendId();
        return person.getIsFriend() && !person.isFollowed() && !person.isFollowMe() && !isNeeded &&
               !seen.contains(key) && !isMySocialFriend(person.getSocial()) &&
               !mayBeSocialFriend(person.getSocial());
    });
}

// An id counts only within its own network: id 7 on one network doesn't match a user 7 on another.
// A network whose users never arrived gives no match.
bool UserController::isMySocialFriend(const SocialData& ids) const {
    const SocialData::Ids byNetwork = ids.getSocIds();
    return std::any_of(byNetwork.begin(), byNetwork.end(), [this](const auto& entry) {
        const auto& [network, id] = entry;
        const auto friends = socialFriends_.find(network);
        return friends != socialFriends_.end() &&
               std::any_of(friends->second.begin(), friends->second.end(),
                           [&id](const kssocial::KSSocialUser& user) { return user.userId == id; });
    });
}

// True while some network on which the person has an id is logged in but hasn't delivered its
// users. Not knowing yet counts as a reason to keep him; a network that is logged out doesn't.
bool UserController::mayBeSocialFriend(const SocialData& ids) const {
    const SocialData::Ids byNetwork = ids.getSocIds();
    return std::any_of(byNetwork.begin(), byNetwork.end(), [this](const auto& entry) {
        return !answeredNetworks_.contains(entry.first) && KSSocial::isLoggedIn(entry.first);
    });
}

void UserController::socialFriendsReceived(SocialNetwork network,
                                           const std::vector<kssocial::KSSocialUser>& users) {
    socialFriends_[network] = users;
    answeredNetworks_.insert(network);
}

std::vector<kssocial::KSSocialUser> UserController::getSocialFriends(SocialNetwork network) const {
    const auto friends = socialFriends_.find(network);
    return friends == socialFriends_.end() ? std::vector<kssocial::KSSocialUser>() : friends->second;
}

void UserController::onFriendsIdsError(SocialNetwork, const kssocial::KSSocialException&) {}

void UserController::onUsersSuccess(SocialNetwork network, const std::vector<kssocial::KSSocialUser>& users) {
    socialFriendsReceived(network, users);
}

// The network stays without its mark in answeredNetworks_, so its friends are kept while it is
// logged in.
void UserController::onUsersError(SocialNetwork, const kssocial::KSSocialException&) {}

// Asks by social ids, for everybody in persons_ and not just for friends; a person without such
// ids adds nothing to the request.
void UserController::checkFriendsLoginTimeOnServer() {
    NQAmfCpp body;
    NQAmfCpp& request = body["request"];
    for (const auto& [uid, person] : persons_) {
        for (const auto& [network, id] : person.getSocial().getSocIds()) {
            request[SocialNetworkPlatform::getSocialNetworkName(network)].add(id);
        }
    }
    ThreadManager::instance()->addOneTimeTask(
        TaskCreate::create(this, &UserController::askLoginTimesInThread, nullptr,
                           friendsInfoRequest(body, SocialNetwork::Mobile)));
}

void UserController::askLoginTimesInThread(Task* task, AuthAsynkParams params) {
    std::string reply;
    const bool ok = askFriendsInfo(params, reply);
    task->addCompleteCallback(BoundCallCreator::create(this, &UserController::processLoginTimes, ok, reply));
}

void UserController::processLoginTimes(bool ok, std::string reply) {
    if (!ok) return;
    const NQAmfCpp players = decodePlayers(reply);
    for (int i = 0; i < players.size(); ++i) {
        PersonalData* const person = getFriendByUid(players[i].at("uid").toStr());
        const std::optional<int> time = readId(players[i].at("login_time").toStr());
        // Players not known here and times that can't be read are skipped, which leaves the former
        // login time in place.
        if (person && time) person->setLoginTime(*time);
    }
    notifyObservers<FriendsProtocol>(&FriendsProtocol::updateLoginTime);

    constexpr float checkPeriod = 60;
    const auto nextCheck = BoundCallCreator::create(this, &UserController::checkFriendsLoginTimeOnServer);
    // Takes out an equal call that may still be waiting, or each further answer would add one more
    // check beside it.
    CallerManager::instance()->breakFunc(CallerManager::ByEqualCall, nextCheck);
    CallerManager::instance()->addFunc(nextCheck, checkPeriod);
}
