/*
 * Finds decorations for birds to sit on and remembers which bird uses which, so that a tap on a
 * decoration can drive its birds away.
 */
#include "Classes/MainMap/MapObjects/BirdsController.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BirdMapObject.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/UserController/UserController.h"
#include "NQ/Random.h"

DecorMapObject* BirdsController::findBirdPlace() {
    std::vector<DecorMapObject*> places;
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        // Records without a decoration object on the map are passed over, as are decorations being
        // moved. Whether a perch is free is left to the caller.
        auto* const decoration = MapController::instance()->getObject<DecorMapObject>(id);
        if (decoration && decoration->isBirdPlace() && !decoration->getMovingMode())
            places.push_back(decoration);
    }
    return places.empty() ? nullptr : randomElement(places);
}

void BirdsController::createPair(BirdMapObject* bird, DecorMapObject* decoration) {
    decorations_[bird] = decoration;
    // Several birds can share a decoration; the callback carries the decoration, not the bird, and
    // so reaches them all.
    decoration->setClickCallback(BoundCallCreator::create(this, &BirdsController::startleBirds, decoration));
}

void BirdsController::startleBirds(DecorMapObject* decoration) {
    // A copy, as each bird breaks its pair.
    for (const auto& [bird, place] : std::map(decorations_)) {
        if (place == decoration) bird->flyOff();
    }
}
