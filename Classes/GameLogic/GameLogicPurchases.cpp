/*
 * Handles two purchases: a farm expansion paid for with resources, and a faster repair of the
 * train station paid for with brilliants. Both look up what they need and return false before
 * anything is taken if it is missing or can't be paid for.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

bool GameLogic::buyExpansion(int objectId) {
    UserController& user = *UserController::instance();
    auto* const area =
        dynamic_cast<ExpansionMapObject*>(MapController::instance()->getObjectFromContainer(objectId));
    // The cast gives null for an object of another kind, so an id that belongs to something else
    // on the map ends here.
    if (!area || !user.getMapObjectDataForObjectId(objectId)) return false;
    const int expansionId = area->getExpansionId();
    // Ownership is asked first, so an expansion that the player already has never reaches the call
    // that takes the resources.
    if (user.haveExpansion(expansionId) || !user.takeResources(area->getExpansionResources())) return false;

    ServerConnection::instance()->buyExpansion(expansionId);
    user.addExpansion(expansionId);
    area->hideExpansion();
    StatisticsManager::instance()->addStatistics("FARM_EXPAND", 1);
    return true;
}

bool GameLogic::repairTrainStationSpeedup() {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->trainSettings;
    TrainStationMapObject* const station = TrainStationMapObject::existing();
    // Both are pointers that can be null, and the price can't be read without the settings.
    if (!settings || !station) return false;
    const Money price(settings->at("repairSpeedUpPrice").intValue(), Money::Brilliants);
    // A player who can't pay is offered the bank instead, and the station stays as it is.
    if (!ConfirmGoToBank::canPayElseOffer(price)) return false;
    station->repairTrainSpeedUp();
    UserController::instance()->takeMoney(price);
    return true;
}
