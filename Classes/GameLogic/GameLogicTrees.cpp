/*
 * Lets friends help each other with trees. On the player's side a tree passes through three steps
 * that share its record: asking sets needsHelp, the event about a helper sets helperUid, and
 * restoring requires both. On the other side, the player helps a friend's tree, which goes to the
 * server, the map and the share dialog.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

// Finds a record of the player's own farm, also during a visit, when the saved objects are
// searched instead of the current ones. Gives null if there are no records or the id isn't among
// them. The records keep ownership, so the pointer is good only as long as they hold the object.
MapObjectDataBase* GameLogic::findOwnRecord(int objectId) {
    const UserController& user = *UserController::instance();
    const auto& records = user.getIsUserFarm() ? user.getMapObjects() : user.getSavedMapObjects();
    return records && records->contains(objectId) ? records->at(objectId).get() : nullptr;
}

bool GameLogic::askHelpForTree(int objectId) {
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    // A missing record and a repeated request end alike, with the same report.
    if (!record || record->needsHelp) {
        reportError("help already asked");
        return false;
    }
    // Set before the server is told, so a second call for the same tree stops at the check above.
    record->needsHelp = true;
    ServerConnection::instance()->askHelpForTree(objectId);
    return true;
}

bool GameLogic::restoreTree(int objectId) {
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    // Asking alone isn't enough: a helper's uid of at least 1 must have arrived through
    // firendHelpedMeWithTree().
    if (!record || !record->needsHelp || record->helperUid < 1) {
        reportError("help not asked");
        return false;
    }
    // Starts the current stage over again; the tree doesn't move on to the next one.
    return record->startStage(record->getCurrentStage());
}

void GameLogic::firendHelpedMeWithTree(const NQ::NQAmfCpp& event) {
    if (!event.isSet("objectId") || !event.isSet("helped"))
        return reportError("Wrong data: objectId or helped not set");
    const int objectId = event.at("objectId").intValue();
    // The event may come while the player visits a friend, so the current map's records aren't the
    // ones to search by default.
    MapObjectDataBase* const record = findOwnRecord(objectId);
    if (!record) return reportError("object for object id " + std::to_string(objectId) + " not loaded");
    record->helperUid = event.at("helped").at("uid").intValue();
    record->setHelperSocialDescription(event.at("helped").at("socialid"));

    // During a visit the map shows another farm, where the same id could belong to a different
    // object. The record is enough then.
    if (!UserController::instance()->getIsUserFarm()) return;
    const MapController& map = *MapController::instance();
    if (auto* const tree = map.getObject<ProductiveMapObject>(objectId)) return tree->updatePhases();
    // One that a load has yet to make will read the record by itself.
    if (!map.getIsGameLoading())
        reportError("Object for object id " + std::to_string(objectId) + " not a tree");
}

void GameLogic::helpWithTree(int friendUserId, int objectId, engine::Point cell) {
    ServerConnection::instance()->helpFriendWithTree(friendUserId, objectId);
    MapController::instance()->helpWithTree(cell);
    FacebookShareController::instance()->share(ShareWateredFriendsPlant, "", ShareAsksPlayer);
}

void GameLogic::showHelpWithTreeResult(bool ok) { MapController::instance()->showHelpWithTree(ok); }
