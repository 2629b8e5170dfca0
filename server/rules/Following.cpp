/*
 * Keeps following as two mirrored sets of ids in the farms' notes, "followed" on the one side and
 * "followers" on the other, so both farms change together. A neighbour who is approached gets a
 * time in "answersAt", and the farm is woken for it. The chore then takes the entry out and lets
 * him follow, if he doesn't yet.
 */
#include "server/rules/Following.h"

#include "Classes/GameData/ById.h"
#include "server/farms/Neighbours.h"
#include "server/rules/DailyStatistics.h"
#include "server/rules/Views.h"
#include "server/storage/Transaction.h"

#include <vector>

namespace server {

static void countFollowers(Farm& farm) {
    farm.announce("FOLLOWER_COUNT", farm.notes().at("followers").size());
}

bool isFollowing(const Farm& follower, const Farm& farm) {
    return follower.notes().at("followed").isSet(keyOf(farm.uid()));
}

// With 999 followers one more is accepted, with 1000 none. The limit doesn't hold for neighbours.
bool canBeFollowed(const Farm& farm) {
    return farm.uid() < kFirstPlayerUid || farm.notes().at("followers").size() < kMostFollowers;
}

void follow(Farm& follower, Farm& farm) {
    follower.notes()["followed"][keyOf(farm.uid())] = true;
    farm.notes()["followers"][keyOf(follower.uid())] = true;
    farm.tell("userFollow", Members{{"user", profileFor(farm, follower)}});
    countFollowers(farm);
}

void unfollow(Farm& follower, Farm& farm) {
    follower.notes()["followed"].unset(keyOf(farm.uid()));
    farm.notes()["followers"].unset(keyOf(follower.uid()));
    farm.tell("userUnfollow", Members{{"userId", follower.uid()}});
    countFollowers(farm);
}

Farm& helpfulNeighbour(Transaction& transaction, const Farm& farm) {
    std::vector<int> helpers;
    for (const int uid : readIds(farm.notes().at("followers"))) {
        if (uid < kFirstPlayerUid) helpers.push_back(uid);
    }
    if (helpers.empty())
        return transaction.farm(transaction.tables["superFriendSettings"].at("uid").intValue());
    return transaction.farm(helpers[transaction.chance.between(0, static_cast<int>(helpers.size()) - 1)]);
}

// A second approach while an answer is pending changes nothing, so the time drawn first stands.
// Approached at 1000, he answers between 1120 and 2200.
void approachNeighbour(Transaction& transaction, Farm& farm, int neighbourUid) {
    constexpr int minute = 60;
    if (!isSociableNeighbour(neighbourUid) || farm.notes().at("answersAt").isSet(keyOf(neighbourUid))) return;
    const int time = transaction.now + transaction.chance.between(2 * minute, 20 * minute);
    farm.notes()["answersAt"][keyOf(neighbourUid)] = time;
    farm.wakeAt(time);
}

static void letSuperFriendFollow(Transaction& transaction, Farm& farm) {
    const int uid = transaction.tables["superFriendSettings"].at("uid").intValue();
    if (farm.uid() < kFirstPlayerUid || farm.notes().at("followers").isSet(keyOf(uid))) return;
    if (transaction.hasFarm(uid)) follow(transaction.farm(uid), farm);
}

void hearFromNeighbours(Transaction& transaction, Farm& farm) {
    letSuperFriendFollow(transaction, farm);
    // The ids are read into a set of their own, so entries can be unset while the loop runs.
    for (const int uid : readIds(farm.notes().at("answersAt"))) {
        const int time = farm.notes().at("answersAt").at(keyOf(uid)).intValue();
        if (time > transaction.now) {
            farm.wakeAt(time);
            continue;
        }
        // Once unset, this answer can't be counted as a visit again by the next run.
        farm.notes()["answersAt"].unset(keyOf(uid));
        Farm& neighbour = settledNeighbour(transaction, uid);
        countToday(farm, "PLAYER_VISITS", 1);
        // He may follow already, and then only the visit counts.
        if (!isFollowing(neighbour, farm)) follow(neighbour, farm);
    }
}

}
