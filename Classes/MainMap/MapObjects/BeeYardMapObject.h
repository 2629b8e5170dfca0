#pragma once

#include "Classes/MainMap/MapObjects/YardMapObject.h"

// The bee garden. Each of its animals is a hive, on one of five fixed places.
class BeeYardMapObject : public YardMapObject {
public:
    void rotateObject() override;
    void placeAnimal(const RecordPtr& animal, int slot) override;

protected:
    bool hasPlaceForSlot(int slot) const override;
    engine::Point getCellToAddAnimal() const override;
    engine::Point correctAnimalPlacePoint(int slot, engine::Point point) const override;
};
