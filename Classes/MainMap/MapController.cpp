/*
 * Holds the map's objects by object id and keeps their positions and ids in step with the records
 * that UserController owns. A move or a change of item takes the object off the map while its
 * record still has the old values, then edits the record, then places the object again or makes a
 * new one later. When another set of records takes over, setSpecialObjects has to run first,
 * swapMapObject then rebinds objects one by one, and normalizeContainer files them under their new
 * ids. The barn and the silo are remembered by weak reference, the other special objects by id.
 */
#include "Classes/MainMap/MapController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/MainMap/MapObjects/CrossingMapObject.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/MainMap/MapObjects/SiloMapObject.h"
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"

// The live objects: finding, replacing and moving them.

using engine::Ref;
using RecordPtr = MapController::RecordPtr;

static RecordPtr recordOf(int objectId) {
    return UserController::instance()->getMapObjectDataForObjectId(objectId);
}

// The default argument is evaluated where refuse is called, so the report points to the failing
// check and not to this helper.
static bool refuse(const char* message, const std::source_location& place = std::source_location::current()) {
    reportError(message, place);
    return false;
}

static void moveObject(BaseMapObject& object, MapObjectDataBase& record, int x, int y, bool mirrored) {
    // Leaving the map also ends the container's hold on the object; without this reference it
    // could be destroyed before it is placed again.
    const Ref<BaseMapObject> hold(&object);
    object.removeFromMap();
    record.x = x;
    record.y = y;
    record.isFlipped = mirrored;
    object.placeWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(x, y));
}

// The weak reference may outlive the object's stay on the map, so the container must still hold
// this very object under its id. The static_cast relies on setBarn and setSilo accepting only
// their own class.
template <class T>
static T* whileOnMap(const MapController& map, const engine::WeakRef<BaseMapObject>& known) {
    BaseMapObject* const object = known.get();
    const bool isOnMap = object && map.getObjectFromContainer(object->getObjectId()) == object;
    return isOnMap ? static_cast<T*>(object) : nullptr;
}

void MapController::report(const std::string& message, const std::source_location& place) {
    reportErrorIn("Classes/MainMap/MapController", message, place);
}

bool MapController::addObjectInContainer(BaseMapObject* object) {
    if (!object) return refuse("adding null object");
    if (object->getObjectId() == 0) return refuse("adding incorrect object");
    // An id that is already taken keeps its first object. Adding the same object again gives false
    // without a report; a different object under that id is reported.
    const auto [entry, isNew] = objectContainer_.try_emplace(object->getObjectId(), object);
    if (entry->second != object) return refuse("replace elment while adding object");
    return isNew;
}

bool MapController::removeObjectFromContainer(BaseMapObject* object) {
    if (!object) return refuse("removing null object");
    if (object->getObjectId() == 0) return refuse("removing incorrect object");
    // The container is whole again before the object may end.
    const auto entry = objectContainer_.extract(object->getObjectId());
    return entry ? true : refuse("removing object not found");
}

BaseMapObject* MapController::getObjectFromContainer(int objectId) const {
    const auto found = objectContainer_.find(objectId);
    return found == objectContainer_.end() ? nullptr : found->second.get();
}

// Keys stay as they were when the object was added. An object filed under 5 that now answers to 9
// is found by 9 only after this. If two objects share an id, the one with the lower old key is
// kept.
void MapController::normalizeContainer() {
    std::map<int, Ref<BaseMapObject>> objects;
    for (const auto& [id, object] : objectContainer_) objects.emplace(object->getObjectId(), object);
    objectContainer_.swap(objects);
}

void MapController::removeObjectFromMap(BaseMapObject* object) {
    if (!object) return;
    // Read beforehand, because the object may be gone once it has left the map.
    const int id = object->getObjectId();
    if (!recordOf(id)) return reportError("objectData not set for map object");
    object->removeFromMap();
    UserController::instance()->removeMapObjectData(id);
}

void MapController::swapObjectArtikul(const RecordPtr& record, int artikulId) {
    if (!record || artikulId == 0 || artikulId == record->getArtikulId()) return;
    if (BaseMapObject* const object = getObjectFromContainer(record->objectId)) object->removeFromMap();
    record->setArtikul(artikulId);
    // Until this runs the record has no object on the map, so lookups by its id give null.
    callLater(0.1f, this, &MapController::createReplacement, record);
}

// Compares the record itself and not just its id, since another farm may use the same id for
// something else.
void MapController::createReplacement(RecordPtr record) {
    // Meanwhile another farm may have come, or a load may have made the object.
    if (recordOf(record->objectId) == record && !haveObjectInContainer(record->objectId)) {
        createMapObject(record);
    }
}

void MapController::swapMapObject(const RecordPtr& oldRecord, const RecordPtr& newRecord) {
    if (oldRecord->getArtikulId() != newRecord->getArtikulId()) return;
    const Ref<BaseMapObject> object = getObjectFromContainer(oldRecord->objectId);
    if (!object) return;
    setSpecialObjectId(oldRecord->objectId, newRecord->objectId);

    // A copy of the values, not references: moveObject overwrites these fields, and they are
    // restored from here.
    const auto oldPlace = std::tuple(oldRecord->x, oldRecord->y, oldRecord->isFlipped);
    if (oldPlace != std::tie(newRecord->x, newRecord->y, newRecord->isFlipped) || object->getMovingMode()) {
        // The object still reads the old record, which may be kept for the way home.
        moveObject(*object, *oldRecord, newRecord->x, newRecord->y, newRecord->isFlipped);
        object->updateSelfRect();
        std::tie(oldRecord->x, oldRecord->y, oldRecord->isFlipped) = oldPlace;
    }
    // Comes last because removal from the container goes by the object's id, which must match its
    // key during the move. The key itself stays old until normalizeContainer.
    if (oldRecord->objectId != newRecord->objectId) object->setObjectId(newRecord->objectId);
}

// Unlike swapMapObject, this leaves the new place in the record. Fractions of the cell are cut
// off, and without a live object the record is not changed either.
void MapController::changeObjectPosition(const RecordPtr& record, engine::Point cell, bool mirrored) {
    BaseMapObject* const object = getObjectFromContainer(record->objectId);
    if (object) moveObject(*object, *record, static_cast<int>(cell.x), static_cast<int>(cell.y), mirrored);
}

void MapController::setSpecialObjects() {
    specialObjectIds_.clear();
    for (int* const id : {&houseObjectId_, &newspaperObjectId_, &courierBoxObjectId_, &stationObjectId_,
                          &crossingObjectId_, &mineObjectId_}) {
        // Several of these ids may be 0 at once, hence a multimap.
        specialObjectIds_.emplace(*id, id);
    }
}

// Each entry is used up, so a building follows only one change. If the house had 5 and the
// newspaper 9, the change from 5 to 9 moves the house, and a later one from 9 to 12 moves only the
// newspaper.
void MapController::setSpecialObjectId(int oldId, int newId) {
    while (const auto entry = specialObjectIds_.extract(oldId)) *entry.mapped() = newId;
}

BarnMapObject* MapController::getBarn() const { return whileOnMap<BarnMapObject>(*this, barn_); }

void MapController::setBarn(BarnMapObject* barn) { barn_ = barn; }

SiloMapObject* MapController::getSilo() const { return whileOnMap<SiloMapObject>(*this, silo_); }

void MapController::setSilo(SiloMapObject* silo) { silo_ = silo; }

HouseMapObject* MapController::getHouse() const { return getObject<HouseMapObject>(houseObjectId_); }

NewspaperMapObject* MapController::getNewspaper() const {
    return getObject<NewspaperMapObject>(newspaperObjectId_);
}

CrossingMapObject* MapController::getCrossing() const {
    return getObject<CrossingMapObject>(crossingObjectId_);
}

CourierBoxMapObject* MapController::getCourierBox() const {
    return getObject<CourierBoxMapObject>(courierBoxObjectId_);
}

CourierMapObject* MapController::getCourier() const { return getObject<CourierMapObject>(courierObjectId_); }

ThimbleriggerMapObject* MapController::getThimblerigger() const {
    return getObject<ThimbleriggerMapObject>(thimbleriggerObjectId_);
}

CarMapObject* MapController::getCar() const { return getObject<CarMapObject>(carObjectId_); }

// False also when there is no car, so it does not tell a loaded car from a missing one.
bool MapController::isCarStayEmpty() const {
    const CarMapObject* const car = getCar();
    return car && car->isEmpty();
}

bool MapController::isCarWaitCollecting() const {
    const CarMapObject* const car = getCar();
    return car && car->isWaitCollect();
}

int MapController::getStationArtikul() {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->trainSettings;
    if (!settings) return 0;
    UserController& user = *UserController::instance();
    const TrainData& train = user.getTrainData();
    if (train.arriving == 0 && train.buildingTime == 0) return settings->at("stationStage1").intValue();
    // With a buildingTime of 1000, the second stage shows at server time 999 and the third from
    // 1000 on. A buildingTime of 0 with a train arriving gives the third at once.
    const bool isBeingBuilt = train.buildingTime > 0 && user.getServerTime() < train.buildingTime;
    return settings->at(isBeingBuilt ? "stationStage2" : "stationStage3").intValue();
}

// May be called at any time: an unknown item, 0, or an unchanged stage leaves the station as it
// is.
void MapController::setStationStage() { swapObjectArtikul(recordOf(stationObjectId_), getStationArtikul()); }

void MapController::updateMine() {
    swapObjectArtikul(recordOf(mineObjectId_), MineMapObject::getMineArtikul());
}
