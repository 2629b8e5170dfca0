/*
 * Lets a player bring a friend's farm into the work on one of his objects, replying 1 or 0 for the
 * outcome, and later turns the finished progress into money.
 */
#include "server/rules/JointFactory.h"

#include "server/commands/Handlers.h"

namespace server {

void inviteFriendToFabric(Command& command) {
    const bool hasJoined =
        hireWorker(command.transaction, command.farm, command.farm.object(command.number("objectId")),
                   command.otherFarm("friendId"));
    command.reply["data"]["status"] = hasJoined ? 1 : 0;
}

void takeFabricProductionReward(Command& command) {
    const FarmObject factory = command.farm.object(command.number("objectId"));
    require(factory.record.at("progress").isSet("reward"), "no reward waits");
    // With the progress gone, a repeated claim fails the check above.
    factory.record.unset("progress");
    for (const Value& product : elementsOf(factory.typeInfo("production")))
        command.farm.earn(moneyOf(product.at("bonus"), "money"));
}

}
