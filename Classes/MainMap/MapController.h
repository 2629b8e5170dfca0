#pragma once

#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/Orders/OrdersStructs.h"
#include "Classes/UserController/GuestOrderData.h"
#include "Classes/UserController/MapObjects.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "EngineExtensions/CallerManager/BoundCall.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/Accessors.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"
#include "engine/base/Ref.h"

#include <map>
#include <memory>
#include <optional>
#include <source_location>
#include <string>
#include <vector>

class BarnMapObject;
class CarMapObject;
class CourierBoxMapObject;
class CourierMapObject;
class CrossingMapObject;
class HouseMapObject;
class NewspaperMapObject;
class NPCMapObject;
class SiloMapObject;
class ThimbleriggerMapObject;

// Turns the records of the farm on screen into the objects on the map, and keeps the two together.
class MapController : public NQSingleton<MapController>,
                      public GuestProtocol,
                      public CourierProtocol,
                      public TrainProtocol,
                      public OrdersProtocol,
                      public CallerProtocol {
public:
    using RecordPtr = std::shared_ptr<MapObjectDataBase>;

    // Makes the objects that the records have and the map lacks, a few in each frame, and restarts the
    // others.
    void loadMap(std::shared_ptr<const MapObjects> records);
    // What waits for a complete map. It runs by itself, a step after the last object was made.
    void loadSome();
    // Stops a load that is under way; what it has made stays.
    void breakLoading();
    // Takes every object that has a record off the map.
    void cleanupMap();
    // Forgets what was tapped, and ends a move.
    void resetMainMap();
    // When night has fallen or day has broken, the farm changes its pictures and its wild animals.
    void switchDayNight();

    // Both last until a load has run its follow-up steps; only the second ends with breakLoading.
    ACCESSORS(bool, IsGameLoading, isGameLoading_)
    virtual bool getIsMapObjectsLoadingAtCurMoment() const { return isMapObjectsLoadingAtCurMoment_; }
    // Off while the map is only the cached farm of the last run: loadSome then does nothing.
    ACCESSORS(bool, IsStartOnLoadComplete, isStartOnLoadComplete_)

    // The player's farm is kept on the device, to be drawn before the server answers.
    void saveUserFarmInCache(const NQ::NQAmfCpp& objects);
    void loadUserFarmFromCache();

    // The live objects, by object id. They enter when they are placed and leave when they are removed.
    bool addObjectInContainer(BaseMapObject* object);
    bool removeObjectFromContainer(BaseMapObject* object);
    bool haveObjectInContainer(int objectId) const { return objectContainer_.contains(objectId); }
    BaseMapObject* getObjectFromContainer(int objectId) const; // null for none
    // Null also for an object of another class.
    template <class T>
    T* getObject(int objectId) const {
        return dynamic_cast<T*>(getObjectFromContainer(objectId));
    }
    void normalizeContainer(); // after ids have changed

    // Makes, places and starts the object of a record.
    void createMapObject(const RecordPtr& record);
    // Removes the record too.
    void removeObjectFromMap(BaseMapObject* object);
    // Turns the record into another catalogue item, whose object appears a moment later.
    void swapObjectArtikul(const RecordPtr& record, int artikulId);
    // Lets the live object of a record stand for another record of the same item.
    void swapMapObject(const RecordPtr& oldRecord, const RecordPtr& newRecord);
    void changeObjectPosition(const RecordPtr& record, engine::Point cell, bool mirrored);

    // What a farm has once. Null while it is not on the map.
    virtual BarnMapObject* getBarn() const;
    virtual void setBarn(BarnMapObject* barn);
    virtual SiloMapObject* getSilo() const;
    virtual void setSilo(SiloMapObject* silo);
    HouseMapObject* getHouse() const;
    NewspaperMapObject* getNewspaper() const;
    CrossingMapObject* getCrossing() const;
    CourierBoxMapObject* getCourierBox() const;
    CourierMapObject* getCourier() const;
    ThimbleriggerMapObject* getThimblerigger() const;
    CarMapObject* getCar() const;
    bool isCarStayEmpty() const;
    bool isCarWaitCollecting() const;
    ACCESSORS(std::string, BarnAnimationName, barnAnimationName_)
    ACCESSORS(std::string, SiloAnimationName, siloAnimationName_)

    // Before the records are replaced: from then on each of these buildings can follow to one new id.
    void setSpecialObjects();
    void setSpecialObjectId(int oldId, int newId);

    // The station and the mine are another catalogue item at each stage of their building.
    static int getStationArtikul(); // 0 when it is not known
    int getStationObjectId() const { return stationObjectId_; }
    void setStationStage();
    void updateMine();

    // Gives whether a key was spent on it. Without one, the player is offered to pay.
    bool openChest();

    // The player waits for the server's word on the friend's tree that he has watered; then he gets his
    // reward.
    void helpWithTree(engine::Point cell);
    void showHelpWithTree(bool ok);

    // What comes and goes by the server's events.
    void createChest();
    void addRain();
    // He stands at his spot, or walks to it.
    void addThimblerigger(bool atSpot);
    void removeThimblerigger();

    void showDailyBonus();

    // Guests of a map that has just been built stand at their spot; a new one walks to it.
    void updateGuests() override;
    void addGuest(int slotId) override;
    NPCMapObject* getGuestBySlotId(int slotId) const; // null for none
    // Forgets his order and his slot. He leaves by himself.
    void removeGuest(int slotId);

    void updateTrain() override;
    void removeTrain(BaseMapObject* train);
    // The train that was to arrive at that time takes the times of the player's record.
    void changeTrainTime(int oldArriving);
    void sendTrain() override {}
    void buildStation() override { setStationStage(); }

    // For a player who has reached his level since the farm was loaded.
    void addMissingCourier();
    void updateCourierOrder() override;
    void newOrder(int slotId, UserOrderSlot order) override;
    void collectOrder() override {}
    void collectError() override {}

private:
    enum class TimeOfDay { None, Day, Night };

    static void report(const std::string& message,
                       const std::source_location& place = std::source_location::current());
    static TimeOfDay timeOfDay();
    void startLoading();
    void loadNextMapObject();
    void finishOwnFarm();
    void showNews();
    void removeIncorrectObjects();

    void createExpansion(const MapObjectDataBase& record);
    BaseMapObject* makeObject(MapObjectDataBase& record, const std::string& name);
    BaseMapObject* makeDecoration(MapObjectDataBase& record, const std::string& name);
    BaseMapObject* makeStation(MapObjectDataBase& record);
    void placeNewObject(BaseMapObject& object, const MapObjectDataBase& record);
    void createReplacement(RecordPtr record);

    void createExpansions();
    void addCar();
    void addBeasts();
    void removeBeasts();
    void setYards();
    void addCourier();
    NPCMapObject* createGuest(const GuestOrderData& order, bool atSpawn);
    void addTrain(int arriving, int leaving);

    std::map<int, engine::Ref<BaseMapObject>> objectContainer_;

    std::shared_ptr<const MapObjects> loadingObjects_; // null while no load steps
    std::optional<int> lastLoadedId_;                  // records may come and go between the steps
    float loadingProgressStep_ = 0;                    // for each record; 0 while nobody is told
    std::vector<int> yardObjectIds_;
    std::vector<int> unplacedObjectIds_;
    TimeOfDay dayNightState_ = TimeOfDay::None; // for which the map was built
    int ownerUid_ = 0;                          // of the farm on it
    bool isMapLoaded_ = false;                  // walkers and vehicles come only then
    bool isGameLoading_ = false;
    bool isMapObjectsLoadingAtCurMoment_ = false;
    bool isStartOnLoadComplete_ = true;

    engine::WeakRef<BaseMapObject> barn_;
    engine::WeakRef<BaseMapObject> silo_;
    std::string barnAnimationName_;
    std::string siloAnimationName_;
    // 0 or out of date when there is no such object.
    int houseObjectId_ = 0;
    int newspaperObjectId_ = 0;
    int courierBoxObjectId_ = 0;
    int stationObjectId_ = 0;
    int crossingObjectId_ = 0;
    int mineObjectId_ = 0;
    int carObjectId_ = 0;
    int courierObjectId_ = 0;
    int thimbleriggerObjectId_ = 0;
    std::map<int, int> guestObjectIds_;         // by slot
    std::vector<int> nonServerObjectIds_;       // of the trains
    std::multimap<int, int*> specialObjectIds_; // those of the buildings, by the id that they had
    BoundCallPtr rainCheckCall_;
    engine::Point helpWithTreeCell_;

    Listening<GuestProtocol> guestListening_{this};
    Listening<CourierProtocol> courierListening_{this};
    Listening<TrainProtocol> trainListening_{this};
    Listening<OrdersProtocol> ordersListening_{this};
};
