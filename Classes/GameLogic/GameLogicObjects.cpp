/*
 * Applies the player's actions to what stands on the farm. Each method finds the object's record
 * by its id and makes its checks before it takes money or goods, so that a refusal costs nothing.
 * Afterwards it changes the record or the map where needed, and tells either the listeners of
 * ActionsProtocol or the server directly. The two purchases share the helpers for the price, the
 * marks of ownership and the statistics.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/GameLogic/ActionsProtocol.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/ObserversContainer.h"

// What stands on the farm: buying, placing, building and removing it.

using Listeners = ObserversContainer<ActionsProtocol>;
using NQ::NQAmfCpp;

static constexpr const char* kNoRecord = "objectData not set for map object";
static constexpr const char* kNotRemovable = "destruct resource not set";

// The default argument is evaluated where refuse is called, so the report names the method that
// refused. It has to be passed on, or reportError could only name this helper.
static bool refuse(const char* message, const std::source_location& place = std::source_location::current()) {
    reportError(message, place);
    return false;
}

// None when the shop lacks the item, or the player the money; he is told of that.
static std::optional<Money> affordablePriceOf(const MapObjectDataBase& record) {
    const ShopDataItem* const item = ShopData::instance()->getItemByArtikulId(record.getArtikulId());
    // Nothing is taken here. The caller pays once its other checks have passed too.
    if (!item || !ConfirmGoToBank::canPayElseOffer(item->getPrice())) return std::nullopt;
    return item->getPrice();
}

static void markAsOwned(MapObjectDataBase& record) {
    record.setIsPaid(true);
    record.setIsPlaced(true);
}

static void countPurchase(const MapObjectDataBase& record) {
    // A purchase is counted twice: in the total, which has the sub-key "0", and under the type of
    // the object.
    StatisticsManager::instance()->addStatistics("BUY_ARTIKUL", 1);
    StatisticsManager::instance()->addStatistics("BUY_ARTIKUL_TYPE", record.typeChoice, 1);
}

// Copies count from 1, and those after the first may have times of their own.
static int buildingTimeOf(const NQAmfCpp& artikul, int copy) {
    const NQAmfCpp& extra = artikul.at("buildingTimeExtra");
    // With extras [30, 60], copy 1 takes the common time, copy 2 reads index 0 and gets 30, copy 3
    // gets 60, and copy 4 is past the list and takes the common time again. An extra of 0 counts
    // as not given.
    const int own = copy >= 2 && copy - 2 < extra.size() ? extra[copy - 2].intValue() : 0;
    return own != 0 ? own : artikul.at("buildingTime").intValue();
}

bool GameLogic::buyArtikul(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return refuse(kNoRecord);
    const std::optional<Money> price = affordablePriceOf(*record);
    if (!price) return false;

    user().takeMoney(*price);
    markAsOwned(*record);
    const NQAmfCpp* const artikul = record->getArtikulData();
    if (artikul && (record->typeChoice == "manufacture" || record->typeChoice == "fabric")) {
        // The count has to include the object just bought, since buildingTimeOf expects 1 for the
        // first copy.
        const int copy = user().getObjectsCountByArtikulId(record->getArtikulId());
        record->setFinishBuildingTime(serverTime() + buildingTimeOf(*artikul, copy));
    }
    // Follows the marks and the building time, so that whatever it reads from the record is
    // already final.
    record->init();
    Listeners::notify(&ActionsProtocol::buyArtikul, objectId, record->getArtikulId(), record->x, record->y);
    countPurchase(*record);
    return true;
}

bool GameLogic::buyAnimal(int animalObjectId, int yardObjectId) {
    const auto animal = user().getMapObjectDataForObjectId(animalObjectId);
    if (!animal) return refuse(kNoRecord);
    const auto yardRecord = user().getMapObjectDataForObjectId(yardObjectId);
    if (!yardRecord || yardRecord->typeChoice != "yard") return refuse("placing animal not in yard");
    const std::optional<Money> price = affordablePriceOf(*animal);
    auto* const yard = MapController::instance()->getObject<YardMapObject>(yardObjectId);
    // A yard may have a record and still no object on the map. That is found out before the money
    // is taken.
    if (!price || !yard) return false;

    user().takeMoney(*price);
    // The new animal goes one past the present count: with 3 slots it gets number 4.
    yard->placeAnimal(animal, yardRecord->getSlotsCount() + 1);
    markAsOwned(*animal);
    Listeners::notify(&ActionsProtocol::buyAnimal, animalObjectId, animal->getArtikulId(), yardObjectId);
    countPurchase(*animal);
    return true;
}

bool GameLogic::placeFromObjectsStorage(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return refuse(kNoRecord);
    // Tested before the storage is touched, so its count cannot fall below 0 here.
    if (user().getStoredObjectCount(record->getArtikulId()) < 1) return refuse("object not in storage");
    user().takeFromObjectsStorage(record->getArtikulId());
    // Only the placed mark is set, not the paid one that a purchase sets as well. ActionsProtocol
    // has no message for this step, so the server is told directly.
    record->setIsPlaced(true);
    ServerConnection::instance()->placeArtikul(record->getArtikulId(), record->x, record->y);
    return true;
}

bool GameLogic::moveObject(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return refuse(kNoRecord);
    // The caller must have written the new cell and side into the record beforehand; this only
    // passes them on, with the flip as 1 or 0.
    Listeners::notify(&ActionsProtocol::moveObject, objectId, record->x, record->y,
                      record->isFlipped ? 1 : 0);
    return true;
}

bool GameLogic::removeObject(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    // A missing record and an object that may not be thrown away are refused with the same report.
    if (!record || !record->canDestroyToTrash()) return refuse(kNotRemovable);
    MapController& map = *MapController::instance();
    map.removeObjectFromMap(map.getObjectFromContainer(objectId));
    ServerConnection::instance()->removeObject(objectId);
    return true;
}

bool GameLogic::destroyObject(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return false;
    const NQAmfCpp* const artikul = record->getArtikulData();
    if (!artikul) return refuse("destruct artikul is NULL");
    const int tool = artikul->at("destructResourceId").intValue();
    // A tool of 0 means that the item names none and cannot be cleared this way.
    if (tool == 0 || !record->canDestroyWithResources()) return refuse(kNotRemovable);
    const BaseMapObject* const object = MapController::instance()->getObjectFromContainer(objectId);
    if (!object) return false;
    // The last check, because it also spends the tool: had it come earlier, a later refusal would
    // cost the player one. The dialog gets the object and the one tool that is lacking.
    if (!user().takeResource(tool, 1)) {
        NotEnoughRes::show(NotEnoughResInfo(object, Resource{tool, 1}, NotEnoughToClear));
        return false;
    }

    // Done while the object is still on the map, since the drops start from its place on the
    // screen, measured from the centre.
    user().takeCollectionItemsDrops(MainMap::instance()->getScreenCoordsOfObject(object) -
                                    NQDefine::getScreenCenter());
    Listeners::notify(&ActionsProtocol::destroyObject, objectId);
    return true;
}

bool GameLogic::completeBuilding(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    if (!record) return false;
    // 0 lies before any server time, so speedupBuilding will refuse this object from now on.
    record->setFinishBuildingTime(0);
    Listeners::notify(&ActionsProtocol::completeBuilding, objectId);
    return true;
}

bool GameLogic::speedupBuilding(int objectId) {
    const auto record = user().getMapObjectDataForObjectId(objectId);
    auto* const factory = MapController::instance()->getObject<ManufactureMapObject>(objectId);
    // Only a finish time still ahead can be bought off: at server time 1000, a building due at
    // 1000 is refused and one due at 1001 is not.
    if (!record || !factory || record->getFinishBuildingTime() <= serverTime()) return false;
    const Money price = factory->getSpeedupPrice();
    if (!ConfirmGoToBank::canPayElseOffer(price)) return false;
    user().takeMoney(price);
    // Moving the finish to the present also makes a second call fail the test above, so he doesn't
    // pay twice.
    record->setFinishBuildingTime(serverTime());
    Listeners::notify(&ActionsProtocol::speedupBuilding, objectId);
    return true;
}
