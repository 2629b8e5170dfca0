/*
 * Gets water to withered trees whose owner has asked for it. callEverybodysFriend notes a time in
 * "wateringAt", and the chore waterForgottenTrees waters what still asks when that time has come.
 */
#include "server/rules/TreeHelp.h"

#include "server/rules/Following.h"
#include "server/storage/Transaction.h"

namespace server {

static constexpr int kSecondsUntilSheComes = 30 * 60;

bool isWithered(const FarmObject& tree) { return tree.is("tree") && tree.product(1).recipeId == 0; }

bool isAskingForWater(const FarmObject& tree) {
    return isWithered(tree) && tree.record.at("helpMe").intValue() != 0 && !tree.record.isSet("helped");
}

void waterTree(Farm& owner, const FarmObject& tree, const Farm& helper) {
    // By the presence of the social ids the client knows that somebody has come.
    const Value& socialIds = helper.record.at("socialid");
    // Empty members stand in for missing ids, so that the client still finds the key.
    tree.record["helped"] =
        Members{{"uid", helper.uid()}, {"socialid", socialIds.isUndef() ? Value(Members()) : socialIds}};
    owner.tell("friendHelpedMeWithTree",
               Members{{"objectId", tree.record.at("id")}, {"helped", tree.record.at("helped")}});
}

void callEverybodysFriend(Farm& farm, int time) {
    // A time already set is kept, so further calls don't delay her.
    if (!farm.notes().isSet("wateringAt")) farm.notes()["wateringAt"] = time + kSecondsUntilSheComes;
    farm.wakeAt(farm.notes().at("wateringAt").intValue());
}

void waterForgottenTrees(Transaction& transaction, Farm& farm) {
    const int time = farm.notes().at("wateringAt").intValue();
    if (time == 0) return;
    if (time > transaction.now) return farm.wakeAt(time);
    // Cleared so that a later call can set a new time.
    farm.notes().unset("wateringAt");
    for (const FarmObject& tree : farm.objects())
        if (isAskingForWater(tree)) waterTree(farm, tree, helpfulNeighbour(transaction, farm));
}

}
