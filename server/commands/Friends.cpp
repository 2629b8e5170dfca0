/*
 * Lets a player look at farms and follow or unfollow their owners. Following has a limit on both
 * sides, and both are checked before either farm is changed.
 */
#include "server/commands/Handlers.h"
#include "server/farms/Neighbours.h"
#include "server/rules/DailyStatistics.h"
#include "server/rules/Following.h"
#include "server/rules/Views.h"

namespace server {

void getUserInfo(Command& command) {
    Farm& host = visitedFarm(command.transaction, command.number("uid"));
    // A look at his own farm is no visit.
    if (host.uid() != command.farm.uid()) countToday(host, "PLAYER_VISITS", 1);
    command.reply["user"] = visitorsView(command.farm, host);
}

void followUser(Command& command) {
    Farm& farm = command.farm;
    Farm& other = command.otherFarm("userId");
    require(!isFollowing(farm, other), "followed already");
    // With a maxFollows of 50, one who follows 49 may add the last.
    require(farm.notes().at("followed").size() < command.tables.setting("maxFollows"), "he follows too many");
    require(canBeFollowed(other), "too many follow him");
    follow(farm, other);
    approachNeighbour(command.transaction, farm, other.uid());
}

void unfollowUser(Command& command) {
    Farm& other = command.otherFarm("userId");
    require(isFollowing(command.farm, other), "not followed");
    unfollow(command.farm, other);
}

}
