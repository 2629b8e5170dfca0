#pragma once

#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"

namespace NQ {
class NQAmfCpp;
}
class YardAnimalMapObject;

// A pen, whose slots are its animals. It shows nothing itself: its back, its animals and its front are map
// objects of their own, which come and go with it.
class YardMapObject : public ProductiveMapObject {
public:
    using RecordPtr = std::shared_ptr<MapObjectDataBase>;

    // A pen, a bee garden or a pond, as the item says.
    static YardMapObject* create(const std::string& name, const NQ::NQAmfCpp& artikul);
    YardMapObject();
    ~YardMapObject() override;

    void start() override {}
    // Once it stands on a map that is whole.
    void createYard();
    void removeFromMap() override;

    // Whether one more animal of that item can move in.
    bool hasRoomFor(int animalArtikulId) const;
    // Takes the animal of that record in, and adds the slot if it is a new one.
    virtual void placeAnimal(const RecordPtr& animal, int slot);
    YardAnimalMapObject* getAnimal(int slot) const; // null for none
    bool haveAnimalInSlot(int slot) const { return animals_.contains(slot); }
    // Whether that is one of its layers or animals.
    bool isMapObjectPartOfYard(const BaseMapObject* object) const;
    // Whether animals may stand on that cell of the map.
    bool isCellAvailable(engine::Point cell) const;

    void onClick(engine::Touch* touch) override;
    void harvest(int slot, int recipeId) override;
    void onAnimalHarvestComplete(int slot);
    Phase getCurrentPhase(int slot) override;
    // The animals panic for a few seconds.
    void showDisturb();

    void setMovingMode(bool moving) override;
    void setFlipX(bool flip) override;
    void setColor(engine::Color color) override;
    void updateSelfRect() override;

protected:
    using Animals = std::map<int, engine::Ref<YardAnimalMapObject>>;

    virtual bool hasPlaceForSlot(int /*slot*/) const { return true; }
    // Where a new animal starts.
    virtual engine::Point getCellToAddAnimal() const;
    // The position of the slot's animal, given that of its cell.
    virtual engine::Point correctAnimalPlacePoint(int /*slot*/, engine::Point point) const { return point; }
    // Both count from the origin into the footprint.
    virtual bool isCellForbidden(int x, int y) const;

    void initAvailableCells();
    bool isMirrored() const;
    void mirrorAnimalPositions();
    const Animals& getAnimals() const { return animals_; }

    void showPhase(int slot, int phase) override;
    int getGrowPhasesCount() const override { return ReadyPhase; }
    engine::Point getPosOfDrop(int slot) override;

private:
    enum { EmptyPhase, ProducingPhase, ReadyPhase };

    bool createFrontAndBack();
    void initLayers();
    void addToPlaceHolder(AnimatedMapObject& layer, const MapObjectDataBase& record, int zOrder);
    void addAnimal(int slot, int animalArtikulId);
    engine::Point getRandomEmptyCell() const;
    std::vector<BaseMapObject*> getParts() const;
    void finishMovingParts();

    Animals animals_; // by slot
    std::string animationName_;
    engine::Ref<AnimatedMapObject> front_; // both null until createYard
    engine::Ref<AnimatedMapObject> back_;
    std::vector<engine::Point> availableCells_; // from the origin
    int animalSize_ = 0;                        // in cells, along its longer side
};
