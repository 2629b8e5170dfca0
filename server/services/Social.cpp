/*
 * Answers requests about players who know each other through networks: profiles of friends,
 * invitations and posts. Each function opens a transaction of its own and finds farms through the
 * accounts or ids in the request. Only deliverInvitation() and publish() commit, as friendsInfo()
 * just reads.
 */
#include "server/services/Social.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Following.h"
#include "server/rules/Ladder.h"
#include "server/rules/Views.h"
#include "server/services/Accounts.h"
#include "server/storage/Transaction.h"

#include <ranges>
#include <set>
#include <sstream>

namespace server {

static constexpr std::size_t kMostFriends = 1000;

static std::span<const Value> firstOf(const Value& list) {
    const auto all = elementsOf(list);
    // The smaller of the two sizes is needed, as a span's first() is undefined beyond its end.
    return all.first(std::min(all.size(), kMostFriends));
}

Value friendsInfo(World& world, const Value& request) {
    Transaction transaction(world);
    // A set, so a farm asked for by uid and by several network ids gets one profile.
    std::set<int> uids;
    for (const Value& uid : firstOf(request.at("request_uids"))) {
        if (transaction.hasFarm(uid.intValue())) uids.insert(uid.intValue());
    }
    for (const char* network : {"fb", "tw", "zr", "qv", "gc"}) {
        for (const Value& id : firstOf(request.at("request").at(network)))
            uids.merge(farmsWithPublicId(transaction, network, id.toStr()));
    }

    // Without "type": who asks is not known here.
    Value profiles = Elements();
    // Limited again, since the six lists together can name far more farms than one. The set is
    // sorted, so the lowest uids stay.
    for (const int uid : uids | std::views::take(kMostFriends)) {
        const Farm& farm = transaction.farm(uid);
        Value& profile = profiles.add(profileOf(farm));
        profile["uid"] = keyOf(uid);
        profile["login_time"] = std::to_string(farm.record.at("login_time").intValue());
        profile["rating"] = weeklyPointsOf(transaction, farm);
        // Stands last because `farm` refers to what is let go here.
        transaction.forgetFarms();
    }
    return profiles;
}

void deliverInvitation(World& world, const std::string& invitation) {
    std::istringstream words(invitation);
    std::string token;
    words >> token;
    std::set<int> invited;
    for (std::string id; words >> id;) invited.insert(neighbourWithPublicId(id));

    Transaction transaction(world);
    // The token is wrapped in the shape that publish() gets as "auth", so the same check proves
    // both.
    for (const Account& account :
         provenAccounts(transaction, Members{{"fb", Members{{"access_token", token}}}})) {
        for (const int sender : farmsOf(transaction, account)) {
            for (const int uid : invited) approachNeighbour(transaction, transaction.farm(sender), uid);
        }
    }
    transaction.commit();
}

Value publish(World& world, const Value& request) {
    Transaction transaction(world);
    std::set<int> farms;
    for (const Account& account : provenAccounts(transaction, request.at("auth")))
        farms.merge(farmsOf(transaction, account));
    if (farms.empty()) return Members{{"error", "ERROR_USER_NOT_FOUND"}};
    // Other actions are answered with the same status, though nothing is noted for them.
    if (request.at("action").toStr() == "stream.post") {
        for (const int uid : farms) transaction.farm(uid).notes()["postTime"] = transaction.now;
    }
    transaction.commit();
    return Members{{"status", 1}};
}

}
