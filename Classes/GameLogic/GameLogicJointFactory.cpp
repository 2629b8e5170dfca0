// The joint factory. The server's word on it may come while another farm is on screen.
#include "Classes/BrillianceFactory/BrillianceFactoryProtocol.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "NQ/ErrorReport.h"
#include "NQ/ObserversContainer.h"

#include <set>
#include <utility>

using Listeners = ObserversContainer<BrillianceFactoryProtocol>;

static constexpr const char* kWrongId = "Brill factory objectId is wrong.";

// Null during a visit, and until a load has made it: it will then read its record by itself.
static BrillianceFactoryMapObject* ownBuilding(int objectId) {
    if (!user().getIsUserFarm()) return nullptr;
    const MapController& map = *MapController::instance();
    auto* const building = map.getObject<BrillianceFactoryMapObject>(objectId);
    // During a load the building may rightly be absent, so only a farm that is fully loaded
    // reports it.
    if (!building && !map.getIsGameLoading()) reportError("Brill factory map object doesn't exists.");
    return building;
}

// The catalogue item says how many workers are needed: with a friendsCount of 3, the third uid
// fills the crew. A record without its item never counts as full, so no production starts for it.
static bool isCrewFull(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const artikul = record.getArtikulData();
    return artikul &&
           std::ssize(record.getFabricUsers()) == artikul->at("typeInfo").at("friendsCount").intValue();
}

void GameLogic::inviteFriendToBrillFactory(int objectId, const PersonalData* worker) {
    if (!user().getMapObjectDataForObjectId(objectId)) return reportError(kWrongId);
    const BrillianceFactoryMapObject* const building = ownBuilding(objectId);
    // The factory must stand still. invitedFriend_ serves as the lock: it is set below and emptied
    // by inviteFriendToFabricComplete, and further invitations are dropped in between.
    if (!building || invitedFriend_ || building->getFactoryState() != FactoryStopped) return;
    ServerConnection::instance()->inviteFriendToFabric(objectId, worker->getUid());
    invitingFactoryId_ = objectId;
    invitedFriend_ = std::make_shared<PersonalData>(*worker);
}

void GameLogic::inviteFriendToFabricComplete(bool success) {
    // One that a new link has forgotten may still get the answer of the old one. The record tells what came
    // of it.
    if (!invitedFriend_) return;
    // Both fields are emptied before the outcome is looked at. A failed invitation or a vanished
    // record would otherwise leave the lock set and block later invitations. It also lets a
    // listener that is told below invite the next friend at once.
    const int objectId = std::exchange(invitingFactoryId_, -1);
    const std::shared_ptr<PersonalData> worker = std::exchange(invitedFriend_, nullptr);
    MapObjectDataBase* const record = findOwnRecord(objectId);
    if (!record) return reportError(kWrongId);

    // Listeners hear of a failure too, and of a success before the worker joins the crew.
    Listeners::notify(&BrillianceFactoryProtocol::friendInvited, objectId, worker.get(), success);
    if (!success) return;
    BrillianceFactoryMapObject* const building = ownBuilding(objectId);
    // With the building on the map the worker joins through it; during a visit or a load his uid
    // goes straight into the record. Either way the record must hold him afterwards, because
    // isCrewFull counts there.
    building ? building->addFriend(worker.get()) : record->getFabricUsers().push_back(worker->getUid());
    if (!isCrewFull(*record)) return;

    // Written even when the building is not on the map, so that the production counts from now.
    // The building and the listeners follow only when it is there.
    record->setFabricStartTime(serverTime());
    if (!building) return;
    building->startProduction();
    Listeners::notify(&BrillianceFactoryProtocol::productionStarted, objectId);
}

void GameLogic::takeBrillFactoryProductionReward(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return reportError(kWrongId);
    // Takes back the mark that finishBrillFactoryProduction has set.
    record->setIsProductionFinished(false);
    ServerConnection::instance()->takeFabricProductionReward(objectId);
}

void GameLogic::stopBrillFactory(int objectId, int processedTime) {
    MapObjectDataBase* const record = findOwnRecord(objectId);
    if (!record) return;
    // A start time of 0 means that nothing is running. The work done so far is kept beside it,
    // unlike at the end of a production, where both become 0.
    record->setFabricStartTime(0);
    record->setFabricProcessedTime(processedTime);
    if (BrillianceFactoryMapObject* const building = ownBuilding(objectId)) {
        building->stopProduction();
        Listeners::notify(&BrillianceFactoryProtocol::productionStopped, objectId);
    }
}

void GameLogic::finishBrillFactoryProduction(int objectId) {
    MapObjectDataBase* const record = findOwnRecord(objectId);
    if (!record) return;
    // The record is brought up to date first, whichever farm is on screen; the building and the
    // listeners come last and find the new state in it.
    record->setFabricStartTime(0);
    record->setFabricProcessedTime(0);
    record->setIsProductionFinished(true);
    if (!record->getArtikulData()) return reportError("Brilliance factory artikul is NULL");

    // The cooldowns are started from the crew list, so the list may be emptied only after this
    // loop.
    for (const int uid : record->getFabricUsers()) record->startFabricCooldown(uid);
    record->setFabricUsers({});
    if (BrillianceFactoryMapObject* const building = ownBuilding(objectId)) {
        building->finishProduction();
        Listeners::notify(&BrillianceFactoryProtocol::productionFinished, objectId);
    }
}

void GameLogic::removeUsersFromBrillFactory(int objectId, const std::set<int>& userIds) {
    MapObjectDataBase* const record = findOwnRecord(objectId);
    if (!record) return reportError(kWrongId);
    BrillianceFactoryMapObject* const building = ownBuilding(objectId);
    // Without the building the record is changed directly and the listeners are not told. With it,
    // the building lets the workers go and the listeners learn which ones.
    if (!building) return record->removeFabricUsers(userIds);
    building->removeFriends(userIds);
    Listeners::notify(&BrillianceFactoryProtocol::friendsBecameInactive, objectId, userIds);
}
