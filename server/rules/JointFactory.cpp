/*
 * Works the joint factories, whose state lies in the object's record: the crew, the times until
 * which former workers rest, and "progress". That member holds "startTime" while the factory runs,
 * the seconds "produced" after a stop, and "reward" when the work is done. Hiring the last worker
 * starts the clock, and tend finishes or stops the work. An owner who is there hears of lost
 * workers at once; for others the loss waits in the notes.
 */
#include "server/rules/JointFactory.h"

#include "Classes/GameData/ById.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Refusal.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <limits>
#include <set>

namespace server {

static constexpr const char* kLostWorkers = "lostWorkers";
static constexpr int kNever = std::numeric_limits<int>::max();

static std::set<int> crewOf(const FarmObject& factory) { return readIds(factory.record.at("fabricUsers")); }

static int progressOf(const FarmObject& factory, const char* key) {
    return factory.record.at("progress").at(key).intValue();
}

// Work done before a stop shortens the rest: of 3600 seconds with 600 produced, a start at 10000
// ends at 13000. A factory that stands gets a time later than any other, so the comparisons in
// tend need no special case.
static int finishTimeOf(const FarmObject& factory) {
    const int start = progressOf(factory, "startTime");
    return start < 1
               ? kNever
               : start + factory.typeInfo("productionTime").intValue() - progressOf(factory, "produced");
}

// The first second at which he counts as gone, unless he logs in before.
static int absenceTimeOf(Transaction& transaction, const FarmObject& factory, Farm& worker) {
    // A neighbour's own turn may be due as well, after the server has been off.
    tendNeighboursFarm(transaction, worker);
    // With a login at 1000 and 500 seconds allowed, he still counts at 1500 and is gone at 1501.
    return worker.record.at("login_time").intValue() + factory.typeInfo("friendsMaxAbsence").intValue() + 1;
}

// Whether they are friends there, only the network knows.
static bool shareANetwork(const Farm& farm, const Farm& other) {
    return std::ranges::any_of(std::initializer_list{"fb", "tw", "zr", "qv", "gc"}, [&](const char* network) {
        return farm.record.at("socialid").isSet(network) && other.record.at("socialid").isSet(network);
    });
}

static void dismiss(const FarmObject& factory, int uid, int time) {
    factory.record["fabricUsers"].unset(keyOf(uid));
    factory.record["fabricUsersCooldown"][keyOf(uid)] =
        time + factory.typeInfo("friendsUsageCooldown").intValue();
}

// The time is that of the finish, not of the chore, so the workers' rest begins when the work was
// done even if the chore runs late.
static void finish(Farm& farm, const FarmObject& factory, int time) {
    for (const int uid : crewOf(factory)) dismiss(factory, uid, time);
    // Replacing the whole member drops "startTime", so the work can't finish twice. While "reward"
    // is there, hireWorker takes nobody.
    factory.record["progress"] = Members{{"reward", 1}};
    farm.tell("fabricProductionIsFinished", Members{{"object", factory.record}});
}

// Adds this run to the earlier ones: 300 seconds before and a run from 10000 to 10600 make 900.
// The lower limit of 0 covers a worker whose absence began before the start.
static void stop(Farm& farm, const FarmObject& factory, int time) {
    const int produced =
        progressOf(factory, "produced") + std::max(0, time - progressOf(factory, "startTime"));
    factory.record["progress"] = Members{{"produced", produced}};
    farm.tell("fabricProductionStopped", Members{{"object", factory.record}});
}

static void reportLoss(Farm& farm, const FarmObject& factory, const Value& uids, bool wasRunning) {
    const Value& id = factory.record.at("id");
    if (farm.isOwnerThere)
        return farm.tell("fabricUsersBecameInactive", Members{{"objectId", id}, {"userIds", uids}});
    // Losses add up per factory until the owner is back. "wasRunning" is set but not cleared, so a
    // later loss from a standing factory doesn't hide that it once ran.
    Value& loss = farm.notes()[kLostWorkers][id.toStr()];
    loss["objectId"] = id;
    loss["userIds"].merge(uids);
    if (wasRunning) loss["wasRunning"] = 1;
}

void tellOfLostWorkers(Farm& farm) {
    const Value losses = std::as_const(farm).notes().at(kLostWorkers);
    for (const auto& [factoryId, loss] : losses) farm.tell("fabricUsersLeft", loss);
    farm.notes().unset(kLostWorkers);
}

// Finishes the work, sends absent workers away, or has the farm woken for whatever comes first.
// Absence follows from the login times, so it has to be worked out anew on each run.
static void tend(Transaction& transaction, Farm& farm, const FarmObject& factory) {
    std::map<int, int> absenceTimes;
    int firstAbsence = kNever;
    for (const int uid : crewOf(factory)) {
        absenceTimes[uid] = absenceTimeOf(transaction, factory, transaction.farm(uid));
        firstAbsence = std::min(firstAbsence, absenceTimes[uid]);
    }
    const int finishTime = finishTimeOf(factory);
    // Work that was done before the first absence counts, however late this runs: with a finish at
    // 100, an absence at 150 and the present at 200, it is finished.
    if (finishTime <= std::min(firstAbsence, transaction.now)) return finish(farm, factory, finishTime);

    Value gone;
    for (const auto& [uid, time] : absenceTimes) {
        if (time > transaction.now) {
            farm.wakeAt(std::min(time, finishTime));
        } else {
            // The rest is counted from now, while the work below stops at the first absence: after
            // that the crew wasn't full, and the time isn't credited.
            dismiss(factory, uid, transaction.now);
            gone[keyOf(uid)] = uid;
        }
    }
    if (gone.isUndef()) return;
    const bool wasRunning = finishTime != kNever;
    // In this order the player's window can tell that the factory was running.
    reportLoss(farm, factory, gone, wasRunning);
    if (wasRunning) stop(farm, factory, firstAbsence);
}

// The factory is passed by value but refers to the farm's own record, so changes to it last.
bool hireWorker(Transaction& transaction, Farm& farm, FarmObject factory, Farm& worker) {
    const int places = factory.typeInfo("friendsCount").intValue();
    const std::string key = keyOf(worker.uid());
    require(factory.is("fabric") && factory.record.at("buildingTime").intValue() == 0, "no joint factory");
    require(std::ssize(crewOf(factory)) < places && !factory.record.at("progress").isSet("reward"),
            "no place");
    require(!crewOf(factory).contains(worker.uid()), "he works there already");
    require(factory.record.at("fabricUsersCooldown").at(key).intValue() <= transaction.now, "he rests");
    require(worker.level() < farm.level(), "his level is too high");
    require(shareANetwork(farm, worker), "no friend in a network");
    // Otherwise tend below would dismiss him at once.
    require(absenceTimeOf(transaction, factory, worker) > transaction.now, "he is absent");
    // Neighbours who aren't sociable decline half of the time. This comes after the requirements,
    // so false means nothing but a whim.
    const bool isReserved = worker.uid() < kFirstPlayerUid && !isSociableNeighbour(worker.uid());
    if (isReserved && transaction.chance.between(0, 1) == 0) return false;

    factory.record["fabricUsers"][key] = 1;
    factory.record["fabricUsersCooldown"].unset(key);
    // Only "startTime" is set, so what was produced before a stop still counts.
    if (std::ssize(crewOf(factory)) == places) factory.record["progress"]["startTime"] = transaction.now;
    tend(transaction, farm, factory);
    return true;
}

void tendJointFactories(Transaction& transaction, Farm& farm) {
    for (const FarmObject& object : farm.objects()) {
        if (object.is("fabric")) tend(transaction, farm, object);
    }
}

void loseWorker(Transaction& transaction, Farm& farm) {
    for (const FarmObject& factory : farm.objects()) {
        const std::set<int> crew = crewOf(factory);
        // The set is sorted and neighbours have the lower uids, so if the first is a player, there
        // is no neighbour in the crew.
        if (crew.empty() || *crew.begin() >= kFirstPlayerUid) continue;
        Farm& worker = transaction.farm(*crew.begin());
        tendNeighboursFarm(transaction, worker);
        // The login is set just far enough back that his absence begins at this very second, which
        // tend counts as gone. His farm is tended before, so that a turn which is due comes ahead
        // of this change.
        worker.record["login_time"] = transaction.now - factory.typeInfo("friendsMaxAbsence").intValue() - 1;
        tend(transaction, farm, factory);
    }
}

}
