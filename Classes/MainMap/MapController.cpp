#include "Classes/MainMap/MapController.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/GameData/MapObjectData.h"
#include "EngineExtensions/CallerManager/CallerManager.h"

void MapController::loadMap(const MapObjects& records) {
    for (const auto& [id, record] : records) {
        if (!objects_.contains(id)) createMapObject(*record);
    }
    constexpr int loadingStepId = 6431;
    CallerManager& calls = *CallerManager::instance();
    calls.breakFunc(CallerManager::ById, {}, nullptr, loadingStepId);
    calls.addFunc(BoundCallCreator::create(this, &MapController::loadSome), 1 / 60.0f, 0, loadingStepId);
}

void MapController::loadSome() {
    UserController& user = *UserController::instance();
    if (user.getIsUserFarm()) {
        AchievementController::instance()->checkAll();
        user.checkFriendsLoginTimeOnServer();
    }
    user.requestFriends();
}

static engine::Ref<BaseMapObject> makeObject(bool isHouse) {
    if (isHouse) return engine::makeRef<HouseMapObject>();
    return engine::makeRef<BaseMapObject>();
}

void MapController::createMapObject(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const artikul = record.getArtikulData();
    const bool isHouse = artikul && artikul->at("typeInfo").at("use").toStr() == "house";
    const engine::Ref<BaseMapObject> object = makeObject(isHouse);
    object->setObjectId(record.objectId);
    addObjectInContainer(object.get());
    if (isHouse) houseObjectId_ = record.objectId;
}

HouseMapObject* MapController::getHouse() const {
    return dynamic_cast<HouseMapObject*>(getObjectFromContainer(houseObjectId_));
}

bool MapController::addObjectInContainer(BaseMapObject* object) {
    return objects_.emplace(object->getObjectId(), object).second;
}

bool MapController::removeObjectFromContainer(BaseMapObject* object) {
    return objects_.erase(object->getObjectId()) > 0;
}

BaseMapObject* MapController::getObjectFromContainer(int objectId) const {
    const auto found = objects_.find(objectId);
    return found == objects_.end() ? nullptr : found->second.get();
}

void MapController::normalizeContainer() {
    std::map<int, engine::Ref<BaseMapObject>> objects;
    for (auto& [id, object] : objects_) objects.emplace(object->getObjectId(), object);
    objects_ = std::move(objects);
}

void MapController::swapMapObject(const std::shared_ptr<MapObjectDataBase>& oldRecord,
                                  const std::shared_ptr<MapObjectDataBase>& newRecord) {
    if (oldRecord->getArtikulId() != newRecord->getArtikulId()) return;
    BaseMapObject* const object = getObjectFromContainer(oldRecord->objectId);
    if (!object) return;
    if (specialObjectIds_.erase(oldRecord->objectId) > 0) houseObjectId_ = newRecord->objectId;
    object->setObjectId(newRecord->objectId);
}
