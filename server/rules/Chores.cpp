/*
 * Runs whatever befalls a farm without a command. doChores() calls a fixed list of chores in
 * order, and they decide for themselves whether they are due; makeHappen() looks up a single
 * happening by name and runs it at once. Both pass on the same transaction and farm, so a chore
 * sees what the earlier ones have changed.
 */
#include "server/rules/Chores.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Collections.h"
#include "server/rules/CourierSearch.h"
#include "server/rules/DailyBonus.h"
#include "server/rules/DailyStatistics.h"
#include "server/rules/Following.h"
#include "server/rules/Fortune.h"
#include "server/rules/GlobalEvents.h"
#include "server/rules/Guests.h"
#include "server/rules/JointFactory.h"
#include "server/rules/Leagues.h"
#include "server/rules/Lessons.h"
#include "server/rules/Luck.h"
#include "server/rules/Market.h"
#include "server/rules/Orders.h"
#include "server/rules/Train.h"
#include "server/rules/TreeHelp.h"
#include "server/rules/Wishes.h"
#include "server/storage/Transaction.h"

namespace server {

using Chore = void (*)(Transaction&, Farm&);

// Each looks for itself whether its time has come, and asks for its next turn with Farm::wakeAt().
static const Chore chores[] = {
    bringGuests,
    endCourierSearch,
    endThimbleriggersVisit,
    bringLuck,
    tendNeighboursFarm,
    stockNeighboursMarket,
    sellToNeighbours,
    tendOrders,
    waterForgottenTrees,
    hearFromNeighbours,
    endDay,
    helpWithTrain, // before the train leaves, if both are overdue
    keepTimetable,
    bringDailyBonus,
    forgetPastEvent,
    stopWaitingForLesson,
    tendJointFactories,
    giveAskedItems,
    tendNeighboursRequests,
    tendWishes,
    tendLeagues,
};

// Those that take the same two parameters stand here directly; the lambdas fit a plain message to
// the farm into that form.
static const std::map<std::string, Chore> happenings = {
    {"chestDrop", dropChest},
    {"collectionItemDrop", dropCollectionItem},
    {"newCollectionItemGift", giveAskedItemNow},
    {"newCollectionThank", thankForItemsNow},
    {"newFortune", bringThimblerigger},
    {"removeFortune", sendThimbleriggerAway},
    {"newRain", startRain},
    {"resourceDrop", dropResource},
    {"fabricUsersBecameInactive", loseWorker},
    {"levelUp", reachNextLevel},
    {"newGuest", sendAnyGuest},
    {"newWish", bringNeighboursWish},
    {"marketSale", sellAllToNeighbours},
    {"newLogin", [](Transaction&, Farm& farm) { farm.tell("newLogin"); }},
    {"serverStop", [](Transaction&, Farm& farm) { farm.tell("serverStop"); }},
    {"specialOrder", bringSpecialOrder},
};

void doChores(Transaction& transaction, Farm& farm) {
    // The next time must come from this round's requests alone. A chore that still waits for
    // something therefore has to call wakeAt() again in each round, even if it did nothing.
    farm.notes().unset("dueAt");
    for (const Chore chore : chores) chore(transaction, farm);
}

bool makeHappen(Transaction& transaction, Farm& farm, const std::string& what) {
    // An unknown name leaves the farm untouched and gives false.
    const auto happening = happenings.find(what);
    if (happening != happenings.end()) happening->second(transaction, farm);
    return happening != happenings.end();
}

}
