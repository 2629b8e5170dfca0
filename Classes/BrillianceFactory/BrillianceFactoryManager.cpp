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

#include <cmath>
#include <set>
#include <vector>

using NQ::NQAmfCpp;

// What is no number is left out.
static std::set<int> uidsIn(const NQAmfCpp& entries) {
    std::set<int> uids;
    if (!entries.isArray()) return uids;
    for (const auto& [key, entry] : entries) {
        if (const std::optional<int> uid = readId(entry.toStr())) uids.insert(*uid);
    }
    return uids;
}

void BrillianceFactoryManager::onFabricProductionStopped(const NQAmfCpp& event) {
    const NQAmfCpp& object = event.at("object");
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
    if (!record->getArtikulData()) return reportError("Brilliance factory artikul is NULL");

    const std::set<int> uids = uidsIn(event.at("userIds"));
    for (const int uid : uids) record->startFabricCooldown(uid);
    record->removeFabricUsers(uids);

    if (UserController::instance()->getIsUserFarm() && !MapController::instance()->getIsGameLoading())
        GameLogic::instance()->removeUsersFromBrillFactory(objectId, uids);
    const std::vector<int> ascending(uids.begin(), uids.end());
    Occasions::instance()->await(Occasion::FactoryStop, [this, objectId, ascending] {
        if (UserController::instance()->getMapObjectDataForObjectId(objectId))
            showFactoryStoppedWindow(objectId, ascending);
    });
}

void BrillianceFactoryManager::showFactoryStoppedWindow(int objectId, const std::vector<int>& uids) const {
    auto* const window = new FactoryProductionStoppedWindow;
    window->initForObject(objectId, uids);
    WindowManager::instance()->addWindow(window);
}
