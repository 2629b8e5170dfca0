/*
 * Puts onto a loaded map the figures the client makes for itself: the car, wild animals, the
 * courier, guests, the train, the thimblerigger, the chest and rain. Most methods first test the
 * level, the farm's owner or the settings, then take a local record, build an object for its
 * artikul, tie the two by object id and give it its cells. The ids are kept in members, by which
 * the getters and the removing methods find the object again. Much of this waits for isMapLoaded_,
 * so calls that come during loading do nothing, and loadSome() makes up for them at its end.
 */
#include "Classes/Chest/Chest.h"
#include "Classes/DailyBonus/DailyBonusMapObject.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/ChestMapObject.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"
#include "Classes/MainMap/MapObjects/ItemPicture.h"
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"
#include "Classes/MainMap/MapObjects/TrainMapObject.h"
#include "Classes/MainMap/MapObjects/WalkerData.h"
#include "Classes/MainMap/MapObjects/WildMapObject.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"

// What comes onto a map that is whole: walkers, vehicles and weather, of which the server keeps no object.

using engine::Point;
using engine::Ref;
using NQ::NQAmfCpp;
using RecordPtr = MapController::RecordPtr;

// He is seen on the farm before he can be hired, which is from the "levelMin" of "courierSettings" on.
static constexpr int kCourierLevel = 5;
// Counted in cells from "carStay", so his place moves along with the car's: a car at (20, 30) puts
// him at (17, 24).
static constexpr Point kThimbleriggerFromCar{-3, -6};

// The artikul has to be set before a caller asks for getArtikulData(). removeBeasts() counts on
// the ids of these records being negative, which keeps them apart from the server's.
static RecordPtr createLocalRecord(int artikulId) {
    const RecordPtr record = UserController::instance()->createMapObjectData(false);
    record->setArtikul(artikulId);
    return record;
}

// How many of each animal of that behaviour roam the farm.
static int wildCount(const std::string& behavior, const NQAmfCpp& settings, bool isNight) {
    // Birds by day and bats by night share "birdCount". A behaviour of the wrong time of day, or
    // of a farm animal such as a cow, falls through to 0, so addBeasts() may ask about any animal.
    const int rabbits = settings.at("rabbitCount").intValue();
    if (behavior == (isNight ? "bat" : "bird")) return settings.at("birdCount").intValue();
    // Whole division: a "rabbitCount" of 5 gives 2 racoons and 2 hedgehogs at night, and a count
    // of 1 gives none.
    if (isNight) return behavior == "racoon" || behavior == "hedgehog" ? rabbits / 2 : 0;
    return behavior == "rabbit" ? rabbits : 0;
}

// Makes no objects, but brings the areas already on the map into line with what the player owns. A
// record whose area is not in the container is passed over.
void MapController::createExpansions() {
    const UserController& user = *UserController::instance();
    for (const auto& [id, record] : *user.getMapObjects()) {
        auto* const area = record->typeChoice == "expansion" ? getObject<ExpansionMapObject>(id) : nullptr;
        if (!area) continue;
        if (user.haveExpansion(area->getExpansionId()))
            area->hideExpansion();
        else
            area->showExpansion();
    }
}

// makeObject() queues the yards while records load, and they are set up here once the load is
// over. The list is emptied before the loop, so a second call finds nothing and a yard queued
// meanwhile cannot disturb the iteration.
void MapController::setYards() {
    for (const int id : std::exchange(yardObjectIds_, {})) {
        if (auto* const yard = getObject<YardMapObject>(id)) yard->createYard();
    }
}

// Needs the player's own farm, the order settings and a level of at least "levelMin". The car's
// cell is written into the record first, and the placeholder is then looked up from the record's
// whole coordinates.
void MapController::addCar() {
    UserController& user = *UserController::instance();
    const NQAmfCpp* const settings = DataHolder::instance()->ordersSettings;
    if (!user.getIsUserFarm() || !settings || user.getLevel() < settings->at("levelMin").intValue()) return;

    const Point stay = readCell(*settings, "carStay");
    const RecordPtr record = createLocalRecord(settings->at("carArtikulId").intValue());
    carObjectId_ = record->objectId;
    record->x = static_cast<int>(stay.x);
    record->y = static_cast<int>(stay.y);
    if (!record->getArtikulData()) return report("artikulData for car not found!");
    CarMapObject* const car = CarMapObject::create(animationNameOf(*record));
    if (!car) return report("Car can't create!");

    car->setObjectId(record->objectId);
    CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(record->x, record->y);
    // The three cells of the route and the tutorial are only for a car that got its place.
    if (!car->placeWholeObjectAtPlaceholder(cell)) return;
    car->setup(stay, readCell(*settings, "carDrive"), readCell(*settings, "carCross"));
    TutorialManager& tutorial = *TutorialManager::instance();
    if (tutorial.needPresentCar()) tutorial.presentCar(car);
}

// Which order came does not matter. If the car was refused while the map loaded, say for a low
// level, a new order gives it another chance, and getCar() keeps a second one from being made.
void MapController::newOrder(int, UserOrderSlot) {
    if (isMapLoaded_ && !getCar()) addCar();
}

// Goes through all artikuls and lets wildCount() decide which animals belong to this time of day.
// The count holds for each artikul, so two kinds of bird with a "birdCount" of 3 make 6 birds.
void MapController::addBeasts() {
    const DataHolder& data = *DataHolder::instance();
    if (!data.artikuls || !data.beastSettings) return;
    const bool isNight = UserController::instance()->getIsNight();
    forEachById(*data.artikuls, [&](int artikulId, const NQAmfCpp& artikul) {
        const NQAmfCpp& type = artikul.at("typeInfo");
        if (type.at("choice").toStr() != "animal") return;
        const int count = wildCount(type.at("behavior").toStr(), *data.beastSettings, isNight);
        // Each animal needs a record of its own, as the object id comes from it. From there it
        // takes the same way as a server record, through makeAnimal() and placeNewObject().
        for (int i = 0; i < count; ++i) createMapObject(createLocalRecord(artikulId));
    });
}

// The animals are gathered first and removed afterwards, because removal changes the container
// being walked. The Ref keeps each one alive until its turn.
void MapController::removeBeasts() {
    std::vector<Ref<BaseMapObject>> beasts;
    for (const auto& [id, object] : objectContainer_) {
        // Ids come in ascending order, so the local, negative ones stand in front and the first id
        // from 0 up ends the search. The car and the courier are local too, and the cast below
        // leaves them alone.
        if (id >= 0) break; // the server's
        if (dynamic_cast<const WildMapObject*>(object.get())) beasts.push_back(object);
    }
    for (const Ref<BaseMapObject>& beast : beasts) removeObjectFromMap(beast.get());
}

// Does not ask whose farm this is. Both callers, finishOwnFarm() by way of loadSome() and
// addMissingCourier(), make sure of that first.
void MapController::addCourier() {
    const NQAmfCpp* const guests = DataHolder::instance()->guestsConfig;
    const NQAmfCpp* const settings = DataHolder::instance()->courierSettings;
    if (UserController::instance()->getLevel() < kCourierLevel || !guests || !settings) return;

    const RecordPtr record = createLocalRecord(settings->at("artikulId").intValue());
    if (!record->getArtikulData()) return;
    CourierMapObject* const courier = CourierMapObject::create(animationNameOf(*record), *settings);
    if (!courier) return;
    courier->setObjectId(record->objectId);
    // He comes and leaves by the same cells as the guests, but waits and rests at cells from his
    // own settings.
    courier->setup(readCell(*guests, "spawn"), readCell(*settings, "wait"), readCell(*guests, "return"), 1,
                   walkingSpeedOf(*record));
    courier->setRest(readCell(*settings, "repose"));
    courier->start();
    // Written last, so an attempt that failed leaves the old id as it was.
    courierObjectId_ = record->objectId;
}

void MapController::addMissingCourier() {
    if (isMapLoaded_ && UserController::instance()->getIsUserFarm() && !getCourier()) addCourier();
}

void MapController::updateCourierOrder() {
    if (CourierMapObject* const courier = getCourier()) courier->onOrderCreated();
}

// --- Guests ---

NPCMapObject* MapController::createGuest(const GuestOrderData& order, bool atSpawn) {
    // Serves two cases. A guest who has just come (atSpawn) starts at "spawn" and walks in, while
    // one who was already here when the map loaded is put near "spot" and stands idle.
    const DataHolder& data = *DataHolder::instance();
    const auto cellOf = [&data](const char* name) {
        return data.guestsConfig ? readCell(*data.guestsConfig, name) : Point();
    };
    const NQAmfCpp& person = *data.getGuestById(order.guestId);
    const RecordPtr record = createLocalRecord(person.at("artikulId").intValue());
    if (!record->getArtikulData()) {
        report("guestArtikul is NULL");
        return nullptr;
    }
    NPCMapObject* const guest = NPCMapObject::create(animationNameOf(*record), person);
    if (!guest) return nullptr;
    guest->setObjectId(record->objectId);

    // Guests already here look for a free cell around "spot". When there is none, the next line
    // falls back on "spot" itself, even if somebody stands there.
    Point cell = atSpawn ? cellOf("spawn") : guest->getEmptyPoint(cellOf("spot"));
    if (!atSpawn && cell == NPCMapObject::kNoCell) cell = cellOf("spot");
    record->x = static_cast<int>(cell.x);
    record->y = static_cast<int>(cell.y);
    CellPlaceholder* const holder = MainMapModel::instance()->getPlaceholderAtPos(record->x, record->y);
    // A guest without a place is still returned, but gets no slot, no route and no start, and
    // getGuestBySlotId() will not learn of him.
    if (!guest->placeWholeObjectAtPlaceholder(holder)) return guest;

    guest->setSlotId(order.slotId);
    guest->setup(cellOf("spawn"), cellOf("spot"), cellOf("return"), 0, walkingSpeedOf(*record));
    if (!atSpawn) guest->setIdleState();
    TutorialManager& tutorial = *TutorialManager::instance();
    tutorial.needPresentGuest() ? tutorial.presentGuest(guest) : guest->start();
    guestObjectIds_[order.slotId] = record->objectId;
    return guest;
}

// The table is emptied first, so that slots which no longer have an order do not keep the id of an
// earlier guest.
void MapController::updateGuests() {
    const UserController& user = *UserController::instance();
    if (!isMapLoaded_ || !user.getIsUserFarm()) return;
    guestObjectIds_.clear();
    for (const auto& [slotId, order] : user.getGuestsData()) createGuest(order, false);
}

void MapController::addGuest(int slotId) {
    UserController& user = *UserController::instance();
    if (!isMapLoaded_ || !user.getIsUserFarm()) return;
    if (const GuestOrderData* const order = user.getGuestBySlot(slotId)) createGuest(*order, true);
}

// Gives null for an unknown slot, and also when the id is still in the table but its object, or
// that object's record, is gone. Callers have to test for it.
NPCMapObject* MapController::getGuestBySlotId(int slotId) const {
    const auto found = guestObjectIds_.find(slotId);
    NPCMapObject* const guest =
        found == guestObjectIds_.end() ? nullptr : getObject<NPCMapObject>(found->second);
    return guest && guest->getObjectData() ? guest : nullptr;
}

// Frees the slot in the user's data and in the table. The figure itself is not taken off the map
// here, though it can no longer be found by its slot.
void MapController::removeGuest(int slotId) {
    UserController::instance()->removeGuestInSlot(slotId);
    guestObjectIds_.erase(slotId);
}

// --- The train ---

void MapController::updateTrain() {
    // Both times must be set and the leaving not yet past. A train that leaves at 1600 is still
    // added at 1600, but not at 1601.
    UserController& user = *UserController::instance();
    const TrainData& train = user.getTrainData();
    if (train.arriving > 0 && train.leaving > 0 && train.leaving >= user.getServerTime())
        addTrain(train.arriving, train.leaving);
}

void MapController::addTrain(int arriving, int leaving) {
    const NQAmfCpp* const settings = DataHolder::instance()->trainSettings;
    if (!isMapLoaded_ || !settings) return;
    // News of the player's own train also comes while a friend's is on the map.
    for (const int id : nonServerObjectIds_) {
        const auto* const shown = getObject<TrainMapObject>(id);
        // The arrival time serves as the train's identity. The same news twice adds one train, and
        // a changed timetable has to go through changeTrainTime().
        if (shown && shown->getArriving() == arriving) return;
    }
    const RecordPtr record = createLocalRecord(settings->at("artikulId").intValue());
    // removeTrain() and changeTrainTime() look only at ids in this list, so a train must be
    // entered here to be found by them.
    nonServerObjectIds_.push_back(record->objectId);
    if (!record->getArtikulData()) return report("artikulData is NULL");
    TrainMapObject* const train = TrainMapObject::create(animationNameOf(*record));
    if (!train) return;

    const auto cellOf = [settings](const char* point) {
        const NQAmfCpp& cell = settings->at("pathPoints").at(point);
        return Point{static_cast<float>(cell.at("x").intValue()),
                     static_cast<float>(cell.at("y").intValue())};
    };
    train->setObjectId(record->objectId);
    train->setup(cellOf("start"), cellOf("slow"), cellOf("stop"), cellOf("move"), cellOf("finish"));
    train->setTime(arriving, leaving);
    train->start();
}

// Accepts null. The erase also works as the test: a train not in the list, or removed before, is
// left alone.
void MapController::removeTrain(BaseMapObject* train) {
    if (train && std::erase(nonServerObjectIds_, train->getObjectId()) > 0) removeObjectFromMap(train);
}

// To be called when the user's data already hold the new times. The train on the map still carries
// the old arrival, and by that it is recognised.
void MapController::changeTrainTime(int oldArriving) {
    const TrainData& times = UserController::instance()->getTrainData();
    // A copy, as a train may leave at once.
    for (const int id : std::vector(nonServerObjectIds_)) {
        auto* const train = getObject<TrainMapObject>(id);
        if (train && train->getObjectData() && train->getArriving() == oldArriving)
            train->setTime(times.arriving, times.leaving);
    }
}

// --- What comes by chance or by the calendar ---

void MapController::showDailyBonus() { DailyBonusMapObject::place(); }

// With atSpot he already stands at his place, as after a load; without it he comes in from the
// start of his way. Both need a session of the game.
void MapController::addThimblerigger(bool atSpot) {
    const FortuneData& game = *FortuneData::instance();
    const NQAmfCpp* const guests = DataHolder::instance()->guestsConfig;
    const NQAmfCpp* const orders = DataHolder::instance()->ordersSettings;
    if (!isMapLoaded_ || !UserController::instance()->getIsUserFarm()) return;
    if (!game.haveSession() || !guests || !orders) return;

    const RecordPtr record = createLocalRecord(game.getThimbleriggerArtikulId());
    thimbleriggerObjectId_ = record->objectId;
    if (!record->getArtikulData()) return;
    ThimbleriggerMapObject* const walker = ThimbleriggerMapObject::create(animationNameOf(*record));
    if (!walker) return;
    walker->setObjectId(record->objectId);
    walker->setup(readCell(*guests, "spawn"), readCell(*orders, "carStay") + kThimbleriggerFromCar,
                  readCell(*guests, "return"), 0, walkingSpeedOf(*record));
    if (atSpot)
        walker->showAtSpot();
    else
        walker->showAtStart();
    walker->start();
}

// He is told to leave and is not taken off the map at once.
void MapController::removeThimblerigger() {
    if (ThimbleriggerMapObject* const walker = getThimblerigger()) walker->goAway();
}

void MapController::createChest() {
    const UserController& user = *UserController::instance();
    // The event may find the player on a visit; then the chest waits for him at home.
    if (!isMapLoaded_ || !user.getIsUserFarm()) return;
    const ChestData chest = user.getChestData();
    // Goods need both an id and a count, money only a count. A chest with neither is not shown,
    // nor one whose aliveTill is 1000 when the server time has reached 1000.
    const bool holdsGoods = chest.resource.id != 0 && chest.resource.count != 0;
    const bool holdsMoney = chest.money.getCount() != 0;
    if ((holdsGoods || holdsMoney) && chest.aliveTill > user.getServerTime()) ChestMapObject::placeAtFarm();
}

// Returns true only when the chest was really opened. Whether it can open is asked before the key
// is taken, so a refusal costs nothing.
bool MapController::openChest() {
    const NQAmfCpp* const settings = DataHolder::instance()->chestSettings;
    if (!settings) {
        report("Chest settings not loaded!");
        return false;
    }
    ChestMapObject* const chest = ChestMapObject::instance();
    if (!chest || !chest->canOpen()) return false;
    const Resource key{settings->at("keyResourceId").intValue(), 1};
    // The test itself takes the key. If there is none, the window offers a way on and the chest
    // stays shut.
    if (!UserController::instance()->takeResources({{key.id, key.count}})) {
        NotEnoughRes::show(NotEnoughResInfo(chest, key, NotEnoughForChest));
        return false;
    }
    chest->openChest();
    Chest::showAfterOpening();
    return true;
}

// Called after a load and again by its own timer. Each call decides afresh between rain now, rain
// later and no rain.
void MapController::addRain() {
    UserController& user = *UserController::instance();
    if (!isMapLoaded_ || !user.getIsUserFarm() || user.getEnvConfig().getMaxWaterTime() == 0) return;
    // The old cloud and the waiting call go first, so repeated calls never leave two clouds or two
    // timers.
    Rain::clearSky();
    cancelCall(rainCheckCall_);

    const RainData& rain = user.getRainData();
    const int now = user.getServerTime();
    if (user.isRainActive()) {
        Rain* const cloud = Rain::create(rain.getDuration(), rain.till);
        if (!cloud) return;
        // Rain lives in a holder of its own and not in objectContainer_, which is why
        // Rain::clearSky() has to remove it.
        MainMap::instance()->getRainHolder()->addMapObject(cloud);
        cloud->start();
    } else if (rain.till > now && rain.start > now) {
        // With a start at 500 and the time at 440, addRain() runs again after 60 and repeats all
        // its checks, since the player may be visiting by then.
        rainCheckCall_ = callLater(static_cast<float>(rain.start - now), this, &MapController::addRain);
    }
}
