/*
 * Turns a record into an object on the map. createMapObject() checks the record and finds its
 * animation name, makeObject() picks the class by typeChoice, and makeDecoration() divides
 * decorations further by their "use". placeNewObject() then gives the object its id and cell and
 * starts it. Buildings that other code must find again leave their id, or for the barn and the
 * silo the object itself, in members of the controller. A null from any of the makers ends in a
 * report, and the record stays without an object.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/BeastMapObject.h"
#include "Classes/MainMap/MapObjects/BirdMapObject.h"
#include "Classes/MainMap/MapObjects/BrillianceFactoryMapObject.h"
#include "Classes/MainMap/MapObjects/CollectionsBoardMapObject.h"
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"
#include "Classes/MainMap/MapObjects/CrossingMapObject.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"
#include "Classes/MainMap/MapObjects/FieldMapObject.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/MainMap/MapObjects/ItemPicture.h"
#include "Classes/MainMap/MapObjects/LeagueMapObject.h"
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"
#include "Classes/MainMap/MapObjects/MarketMapObject.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/MainMap/MapObjects/OrdersBoardMapObject.h"
#include "Classes/MainMap/MapObjects/RoadMapObject.h"
#include "Classes/MainMap/MapObjects/SiloMapObject.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/MainMap/MapObjects/TreeMapObject.h"
#include "Classes/MainMap/MapObjects/WishDogMapObject.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/UserController/UserController.h"

#include <set>

// Which object a record becomes.

using NQ::NQAmfCpp;

// Given to the mine's cell in placeNewObject(), in place of an order that would follow from its
// position.
static constexpr int kMineZOrder = 320;

// Keep the wild names in step with wildCount(): a behaviour counted there but unknown here gives
// null, and createMapObject() would report it for each animal instead of showing it.
static BaseMapObject* makeAnimal(const std::string& name, const std::string& behavior) {
    static const std::set<std::string> beasts{"rabbit", "racoon", "hedgehog"};
    static const std::set<std::string> kept{"cow", "hen", "sheep", "pig", "goat", "fish", "bee"};
    if (beasts.contains(behavior)) return BeastMapObject::create(name);
    if (behavior == "bird" || behavior == "bat") return BirdMapObject::create(name);
    return kept.contains(behavior) ? YardAnimalMapObject::create(name, behavior) : nullptr;
}

// Shared by the barn and the silo, whose classes must both offer create(name, stage) and
// setArticulId(). The record's artikul data must exist, which createMapObject() has checked.
template <class Storage>
static Storage* makeStorage(const MapObjectDataBase& record, const std::string& name) {
    const int stage = record.getArtikulData()->at("typeInfo").at("stage").intValue();
    Storage* const storage = Storage::create(name, stage);
    if (storage) storage->setArticulId(record.getArtikulId());
    return storage;
}

static BaseMapObject* makeHouse(const std::string& name, const NQAmfCpp& skills) {
    HouseMapObject* const house = HouseMapObject::create(name);
    if (house) house->setAchievementPointsToLevelUp(skills.at("pointsToIncrease").intValue());
    return house;
}

// The one way in for server records and for wild animals. Whatever fails is reported and skipped,
// so one bad record does not stop the load.
void MapController::createMapObject(const RecordPtr& record) {
    if (!record) return report("objectData == NULL");
    // Has to come before the artikul checks: for an expansion the artikul id is the number of the
    // expansion, and it needs no animation name.
    if (record->typeChoice == "expansion") return createExpansion(*record);

    const std::string artikulId = std::to_string(record->getArtikulId());
    if (!record->getArtikulData()) return report("artikul for object id " + artikulId + " not found!");
    const std::string name = animationNameOf(*record);
    if (name.empty()) {
        return report("animation not set for objectId = " + std::to_string(record->objectId) +
                      " artikulId = " + artikulId);
    }
    BaseMapObject* const object = makeObject(*record, name);
    if (!object) return report("Unknown map object type");
    placeNewObject(*object, *record);
}

void MapController::createExpansion(const MapObjectDataBase& record) {
    ExpansionMapObject* const area = ExpansionMapObject::create();
    // The id comes before addObjectInContainer(), as the container is keyed by it. An area takes
    // no cell and is not passed to placeNewObject().
    area->setObjectId(record.objectId);
    addObjectInContainer(area);
    area->setExpansionId(record.getArtikulId());
    // Entries are found by the id written as text, so expansion 12 is looked up under "12".
    if (const NQAmfCpp* const expansions = DataHolder::instance()->expansions) {
        area->setData(expansions->at(std::to_string(record.getArtikulId())));
    }
    // His own land must not look locked while he watches the load.
    if (UserController::instance()->haveExpansion(record.getArtikulId())) area->hideExpansion();
}

BaseMapObject* MapController::makeObject(MapObjectDataBase& record, const std::string& name) {
    const NQAmfCpp& artikul = *record.getArtikulData();
    // A reference into the record, so makeStation() changes it as well. Nothing reads it after
    // that, because each branch returns at once.
    const std::string& kind = record.typeChoice;
    if (kind == "bed") return FieldMapObject::create(name);
    if (kind == "tree") return TreeMapObject::create(name);
    if (kind == "decoration") return makeDecoration(record, name);
    if (kind == "manufacture") return ManufactureMapObject::create(name);
    if (kind == "yard") {
        // Only noted here; setYards() finishes the yards when the whole map has been loaded.
        yardObjectIds_.push_back(record.objectId);
        return YardMapObject::create(name, artikul);
    }
    if (kind == "animal") return makeAnimal(name, artikul.at("typeInfo").at("behavior").toStr());
    if (kind == "road") return RoadMapObject::create(name);
    if (kind == "trainStation") return makeStation(record);
    if (kind == "fabric") return BrillianceFactoryMapObject::create(name, artikul);
    return nullptr;
}

BaseMapObject* MapController::makeDecoration(MapObjectDataBase& record, const std::string& name) {
    const NQAmfCpp& artikul = *record.getArtikulData();
    // A decoration without a "use" is not drawn as a plain one: the null makes createMapObject()
    // report an unknown type.
    if (!artikul.at("typeInfo").isSet("use")) return nullptr;
    const std::string use = artikul.at("typeInfo").at("use").toStr();
    const NQAmfCpp& skills = artikul.at("skills");

    // A barn without "skills" passes by this branch and ends as an ordinary DecorMapObject on the
    // last line. The silo below does the same.
    if (use == "barn" && artikul.isSet("skills")) {
        // The controller keeps the barn in barn_, and what is returned is read back from there. A
        // failed creation therefore comes out as null.
        setBarn(makeStorage<BarnMapObject>(record, name));
        setBarnAnimationName(name);
        return barn_.get();
    }
    if (use == "silo" && artikul.isSet("skills")) {
        setSilo(makeStorage<SiloMapObject>(record, name));
        setSiloAnimationName(name);
        return silo_.get();
    }
    if (use == "house") {
        // The ids kept here and in the branches below are set back to 0 by cleanupMap(), so a new
        // member of this sort needs its reset there.
        houseObjectId_ = record.objectId;
        return makeHouse(name, skills);
    }
    if (use == "newspaper") {
        newspaperObjectId_ = record.objectId;
        return NewspaperMapObject::create(name, skills.at("newspaperShowUserCount").intValue());
    }
    if (use == "courier") {
        courierBoxObjectId_ = record.objectId;
        return CourierBoxMapObject::create(name);
    }
    if (use == "crossing") {
        crossingObjectId_ = record.objectId;
        return CrossingMapObject::create(name);
    }
    if (use == "mine") {
        mineObjectId_ = record.objectId;
        // The picture follows getMineArtikul() and not the record's own artikul, so the name
        // passed in is not used.
        return MineMapObject::create(getAnimationNameWithArtikul(record, MineMapObject::getMineArtikul()));
    }
    if (use == "trainStation") return makeStation(record);
    if (use == "ordersBoard") return OrdersBoardMapObject::create(name);
    if (use == "begDog") return WishDogMapObject::create(name);
    if (use == "market") return MarketMapObject::create(name);
    if (use == "hallOfFame") return LeagueMapObject::create(name);
    if (use == "collectionsBoard") return CollectionsBoardMapObject::create(name);
    // Any other "use" gives a plain decoration, so a misspelt one shows up as an object without
    // its function and not as a report.
    return DecorMapObject::create(name);
}

// Reached both from the kind "trainStation" and from a decoration with that "use". The picture is
// chosen by getStationArtikul() and not by the record's artikul.
BaseMapObject* MapController::makeStation(MapObjectDataBase& record) {
    const std::string name = getAnimationNameWithArtikul(record, getStationArtikul());
    stationObjectId_ = record.objectId;
    // Changes the record itself, so from now on it counts as a station, and makeObject() would
    // bring it here directly the next time.
    record.typeChoice = "trainStation";
    return TrainStationMapObject::create(name);
}

// The mine asks for its cell with a flag of its own and may get one with a custom z order. If the
// cell is of another type, the cast gives null and the order stays as it is.
void MapController::placeNewObject(BaseMapObject& object, const MapObjectDataBase& record) {
    object.setObjectId(record.objectId);
    const bool isMine = dynamic_cast<MineMapObject*>(&object) != nullptr;
    CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(record.x, record.y, isMine);
    auto* const fixedCell = isMine ? dynamic_cast<CellPlaceholderWithCustomZOrder*>(cell) : nullptr;
    if (fixedCell) fixedCell->setCustomZOrder(kMineZOrder);

    // An object without a place is not removed at once. Its id waits in unplacedObjectIds_ until
    // removeIncorrectObjects() clears it away, and it is never started.
    if (object.placeWholeObjectAtPlaceholder(cell))
        object.start();
    else
        unplacedObjectIds_.push_back(record.objectId);
}
