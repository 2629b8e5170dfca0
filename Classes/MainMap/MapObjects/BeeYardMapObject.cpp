/*
 * Puts the hives of a bee garden on fixed places around its origin and keeps them mirrored along
 * with the garden.
 */
#include "Classes/MainMap/MapObjects/BeeYardMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"

using engine::Point;

// By slot, from the garden's origin.
static constexpr Point kHivePlaces[] = {{39, -37}, {119, -124}, {20, -171}, {-111, -141}, {-97, -47}};

bool BeeYardMapObject::hasPlaceForSlot(int slot) const {
    return slot >= 1 && slot <= std::ssize(kHivePlaces);
}

Point BeeYardMapObject::getCellToAddAnimal() const { return getObjectData()->getPosition(); }

Point BeeYardMapObject::correctAnimalPlacePoint(int slot, Point) const {
    // Slots count from 1, so hasPlaceForSlot has to hold for this one. In a mirrored garden slot 1
    // moves from (39, -37) to (-39, -37).
    const Point place = kHivePlaces[slot - 1];
    return {isMirrored() ? -place.x : place.x, place.y};
}

void BeeYardMapObject::placeAnimal(const RecordPtr& animal, int slot) {
    YardMapObject::placeAnimal(animal, slot);
    // rotateObject turns just the hives present at the time, so one added to a mirrored garden
    // later is turned here.
    if (isMirrored() && haveAnimalInSlot(slot)) getAnimal(slot)->rotateObject();
}

void BeeYardMapObject::rotateObject() {
    YardMapObject::rotateObject();
    for (const auto& [slot, bee] : getAnimals()) bee->rotateObject();
    mirrorAnimalPositions();
}
