#include "Classes/BrillianceFactory/BrillianceFactoryManager.h"

#include "Classes/BrillianceFactory/FactoryProductionStoppedWindow.h"
#include "Classes/GameData/ById.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/ErrorReport.h"

#include <cmath>
#include <set>
#include <utility>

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

    const std::vector<int> ascending(uids.begin(), uids.end());
    if (UserController::instance()->getIsUserFarm() && !MapController::instance()->getIsGameLoading())
        GameLogic::instance()->removeUsersFromBrillFactory(objectId, uids);
    pendingStops_.emplace(objectId, ascending);
    Occasions::instance()->await(Occasion::FactoryStop, [this] { processBrillianceFactoryStop(); });
}

void BrillianceFactoryManager::processBrillianceFactoryStop() {
    const UserController& user = *UserController::instance();
    for (const auto& [objectId, uids] : std::exchange(pendingStops_, {}))
        if (user.getMapObjectDataForObjectId(objectId)) showFactoryStoppedWindow(objectId, uids);
}

void BrillianceFactoryManager::showFactoryStoppedWindow(int objectId, const std::vector<int>& uids) const {
    WindowManager& windows = *WindowManager::instance();
    engine::Point position;
    const Window* const top = windows.lastActiveWindow();
    if (top && windows.haveWindow("FactoryProductionStoppedWindow"))
        position = top->getPosition() + engine::Point{byDevice(40), byDevice(-40)};

    auto* const window = new FactoryProductionStoppedWindow;
    window->initForObject(objectId, uids);
    window->setPosition(position);
    windows.addWindow(window);
}
