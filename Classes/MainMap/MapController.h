#pragma once

#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/UserController/UserController.h"
#include "engine/base/Ref.h"

// Keeps the live objects of the map and their records together.
class MapController : public NQSingleton<MapController>, public CallerProtocol {
public:
    virtual bool getIsGameLoading() const { return isGameLoading_; }
    virtual void setIsGameLoading(bool loading) { isGameLoading_ = loading; }

    // Makes the objects that the records have and the map lacks.
    void loadMap(const MapObjects& records);
    // What waits for a complete map. It runs by itself, a frame after the last object was made.
    void loadSome();

    // The live objects, by object id.
    bool addObjectInContainer(BaseMapObject* object);
    bool removeObjectFromContainer(BaseMapObject* object);
    BaseMapObject* getObjectFromContainer(int objectId) const; // null for none
    void normalizeContainer();                                 // after ids have changed

    // Lets the live object of a record stand for another record of the same item.
    void swapMapObject(const std::shared_ptr<MapObjectDataBase>& oldRecord,
                       const std::shared_ptr<MapObjectDataBase>& newRecord);

    // The buildings that a farm has once are remembered by ids that follow their records.
    void setSpecialObjects() { specialObjectIds_ = {houseObjectId_}; }
    HouseMapObject* getHouse() const; // null for none

private:
    void createMapObject(const MapObjectDataBase& record);

    std::map<int, engine::Ref<BaseMapObject>> objects_;
    std::set<int> specialObjectIds_;
    int houseObjectId_ = 0;
    bool isGameLoading_ = false;
};
