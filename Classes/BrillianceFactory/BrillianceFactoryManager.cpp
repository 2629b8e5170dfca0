/*
 * Carries the server's events about joint factories over to the player's data, the map and the
 * windows. A stopped or finished production goes straight to GameLogic. When users become
 * inactive, the record changes at once, but the message waits in Occasions; when its moment comes,
 * the record is read again, since users may have been hired anew meanwhile.
 */
#include "Classes/BrillianceFactory/BrillianceFactoryManager.h"

#include "Classes/BrillianceFactory/FactoryProductionStoppedWindow.h"
#include "Classes/GameData/ById.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <vector>

using NQ::NQAmfCpp;

// What is no number is left out.
static std::set<int> uidsIn(const NQAmfCpp& entries) {
    // The ids are the values, not the keys. The set drops repeats: "17", "x", "17" gives just 17.
    // Anything but an array gives an empty set.
    std::set<int> uids;
    if (!entries.isArray()) return uids;
    for (const auto& [key, entry] : entries) {
        if (const std::optional<int> uid = readId(entry.toStr())) uids.insert(*uid);
    }
    return uids;
}

void BrillianceFactoryManager::onFabricProductionStopped(const NQAmfCpp& event) {
    const NQAmfCpp& object = event.at("object");
    // Rounds to the nearest whole number, where a plain cast would cut 2.6 down to 2.
    const long produced = std::lround(object.at("progress").at("produced").doubleValue());
    GameLogic::instance()->stopBrillFactory(object.at("id").intValue(), static_cast<int>(produced));
}

void BrillianceFactoryManager::onFabricProductionIsFinished(const NQAmfCpp& event) {
    GameLogic::instance()->finishBrillFactoryProduction(event.at("object").at("id").intValue());
}

void BrillianceFactoryManager::onFabricUsersBecameInactive(const NQAmfCpp& event) {
    const int objectId = event.at("objectId").intValue();
    MapObjectDataBase* const record = GameLogic::findOwnRecord(objectId);
    if (!record) return;
    // Stops before any change, so a record without its artikul data keeps its users and gets no
    // cooldowns.
    if (!record->getArtikulData()) return reportError("Brilliance factory artikul is NULL");

    const std::set<int> uids = uidsIn(event.at("userIds"));
    for (const int uid : uids) record->startFabricCooldown(uid);
    record->removeFabricUsers(uids);

    // The record is already up to date; the factory on the map follows only if the player's own
    // farm is shown and loaded.
    if (UserController::instance()->getIsUserFarm() && !MapController::instance()->getIsGameLoading())
        GameLogic::instance()->removeUsersFromBrillFactory(objectId, uids);
    // Keeps the event's own "objectId" and "userIds", so that a stop that comes from the server
    // can be handled by the same code. The start time is read after the users are removed.
    awaitStoppedWindow(NQAmfCpp::Members{{"objectId", objectId},
                                         {"userIds", event.at("userIds")},
                                         {"wasRunning", record->getFabricStartTime() >= 1}});
}

void BrillianceFactoryManager::awaitStoppedWindow(const NQAmfCpp& stop) {
    // The event is captured by value, because the call may run long after the caller's copy is
    // gone.
    Occasions::instance()->await(Promise{Occasion::FactoryStop, stop}, [this, stop] {
        const int objectId = stop.at("objectId").intValue();
        // Looked up again instead of being kept: the object may no longer exist by now.
        const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
        if (!record) return;
        const std::set<int> gone = uidsIn(stop.at("userIds"));
        std::vector<int> uids(gone.begin(), gone.end());
        // Leaves those who are still missing: if 5 and 7 left and 5 is back, the window names only
        // 7. An event that named nobody passes the next check and still opens the window.
        std::erase_if(uids, [&](int uid) { return std::ranges::count(record->getFabricUsers(), uid) > 0; });
        if (!gone.empty() && uids.empty()) return; // all have been hired again
        showFactoryStoppedWindow(objectId, uids, stop.at("wasRunning").intValue() != 0);
    });
}

void BrillianceFactoryManager::processBrillianceFactoryStop() { Occasions::instance()->letCome(); }

void BrillianceFactoryManager::showFactoryStoppedWindow(int objectId, const std::vector<int>& uids,
                                                        bool wasRunning) const {
    auto* const window = new FactoryProductionStoppedWindow;
    // The window gets its content before the manager receives it.
    window->initForObject(objectId, uids, wasRunning);
    WindowManager::instance()->addWindow(window);
}
