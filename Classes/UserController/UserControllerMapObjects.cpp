#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;
using RecordPtr = std::shared_ptr<MapObjectDataBase>;

// The object records of the farm on screen.

static bool isExpansion(const MapObjectDataBase& record) { return record.typeChoice == "expansion"; }

void UserController::setMapObjects(const NQAmfCpp& objects, bool keepOwn) {
    auto records = std::make_shared<MapObjects>();
    const auto add = [&](const NQAmfCpp& object) {
        auto record = std::make_shared<MapObjectDataBase>(object);
        const int id = record->objectId;
        records->emplace(id, std::move(record));
    };
    // A list with gaps in its numbers comes with keys.
    if (objects.isArray()) {
        for (const NQAmfCpp& object : objects.val().array->elements) add(object);
        for (const auto& [key, object] : objects) add(object);
    }
    // Every farm has a record of every expansion, whether it was bought or not.
    if (const NQAmfCpp* const expansions = DataHolder::instance()->expansions) {
        int localId = -1;
        forEachById(*expansions, [&](int expansionId, const NQAmfCpp&) {
            auto record = std::make_shared<MapObjectDataBase>();
            record->objectId = --localId;
            record->setIsPlaced(true);
            record->typeChoice = "expansion";
            record->setArtikulId(expansionId);
            records->emplace(localId, std::move(record));
        });
    }
    exchangeMapObjects(std::move(records), keepOwn);
}

// A new record for which the live object of the old one can stand: that with its id, else the first.
static RecordPtr findSuccessor(const MapObjectDataBase& old, const MapObjects& records,
                               const std::set<int>& usedIds) {
    const auto fits = [&](const auto& entry) {
        const MapObjectDataBase& record = *entry.second;
        return record.getArtikulId() == old.getArtikulId() && record.typeChoice == old.typeChoice &&
               !usedIds.contains(entry.first);
    };
    auto found = records.find(old.objectId);
    if (found == records.end() || !fits(*found)) found = std::find_if(records.begin(), records.end(), fits);
    return found == records.end() ? nullptr : found->second;
}

// Yards and the station are always built anew, and what the client placed doesn't outlive its farm.
static bool canStay(const MapObjectDataBase& record) {
    static const std::set<std::string> rebuilt{"", "yard", "petsYard", "trainStation"};
    return !rebuilt.contains(record.typeChoice) && (record.objectId >= 0 || isExpansion(record));
}

// Live objects move over to the new records that match theirs; the others leave the map.
static void handOverLiveObjects(const MapObjects& oldRecords, const MapObjects& newRecords) {
    MapController& map = *MapController::instance();
    std::set<int> usedIds;
    for (const auto& [id, record] : oldRecords) {
        BaseMapObject* const object = map.getObjectFromContainer(id);
        if (!object) continue;
        const RecordPtr successor = canStay(*record) ? findSuccessor(*record, newRecords, usedIds) : nullptr;
        if (successor) {
            map.swapMapObject(record, successor);
            usedIds.insert(successor->objectId);
        } else {
            object->removeFromMap();
        }
    }
    if (!usedIds.empty()) map.normalizeContainer();
}

void UserController::exchangeMapObjects(std::shared_ptr<MapObjects> objects, bool keepOwn) {
    if (!objects) return;
    MapController& map = *MapController::instance();
    map.resetMainMap();
    // While the beds that the cloud waters still have their records.
    Rain::clearSky();
    map.setSpecialObjects();
    handOverLiveObjects(*mapObjects_, *objects);
    removeNonServerData();
    if (keepOwn) savedMapObjects_ = mapObjects_;
    mapObjects_ = std::move(objects);
    maxObjectId_ = mapObjects_->empty() ? 0 : std::max(0, mapObjects_->rbegin()->first);
    lastNonServerId_ = mapObjects_->empty() ? -1 : std::min(-1, mapObjects_->begin()->first);
    setStoragesCapacity();
    switchDayNight();
    map.loadMap(mapObjects_);
}

void UserController::removeNonServerData() {
    std::vector<int> ids;
    for (const auto& [id, record] : *mapObjects_) {
        if (id < 0 && !isExpansion(*record)) ids.push_back(id);
    }
    for (const int id : ids) removeMapObjectData(id);
}

RecordPtr UserController::getMapObjectDataForObjectId(int objectId) const {
    const auto found = mapObjects_->find(objectId);
    return found == mapObjects_->end() ? nullptr : found->second;
}

RecordPtr UserController::createMapObjectData(bool serverId) {
    // The highest id is negative once the last object that the server knows is gone.
    const int id = serverId ? maxObjectId_ = std::max(maxObjectId_, 0) + 1 : --lastNonServerId_;
    const auto record = std::make_shared<MapObjectDataBase>();
    record->objectId = id;
    (*mapObjects_)[id] = record;
    return record;
}

void UserController::removeMapObjectData(int objectId) {
    if (mapObjects_->erase(objectId) == 0) {
        report("object with id = " + std::to_string(objectId) + " not found");
        return;
    }
    if (objectId == maxObjectId_ && maxObjectId_ >= 1) {
        maxObjectId_ = mapObjects_->empty() ? 0 : mapObjects_->rbegin()->first;
    } else if (objectId == lastNonServerId_ && lastNonServerId_ <= -2) {
        lastNonServerId_ = objectId + 1;
    }
}

int UserController::getObjectsCountByArtikulId(int artikulId) const {
    const auto isOwned = [artikulId](const auto& entry) {
        const MapObjectDataBase& record = *entry.second;
        const int root = record.getRootArtikulId();
        return record.getIsPaid() && (record.getArtikulId() == artikulId || (root >= 1 && root == artikulId));
    };
    return static_cast<int>(std::count_if(mapObjects_->begin(), mapObjects_->end(), isOwned)) +
           getStoredObjectCount(artikulId);
}

int UserController::getDestroyableObjectsCount() const {
    return static_cast<int>(std::count_if(mapObjects_->begin(), mapObjects_->end(), [](const auto& entry) {
        return entry.second->canDestroyWithResources();
    }));
}
