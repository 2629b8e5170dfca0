#pragma once

#include "Classes/League/LeagueData.h"
#include "NQ/NQSingleton.h"
#include "engine/geometry/Geometry.h"

#include <memory>
#include <set>

class MapObjectDataBase;
class Money;
class PersonalData;
struct OfferData;

// The rules of what the player does.
class GameLogic : public NQSingleton<GameLogic> {
public:
    // The farm arrives behind the loading screen.
    void visitFriend(int userId);
    // Brings him home from a visit.
    void reloadUserFarm();
    // Forgets what only the farm on the map had: its treasure chest.
    void resetUserMapStats();

    // Each action gives whether it was done. One that is refused changes nothing; if goods or money were
    // short, a dialog says so.

    // Slots count from 1, and 0 harvests the oldest of a factory's finished products. Only a start tells
    // the map object; the rest is for the caller to show.
    bool startProduction(int objectId, int recipeId, int slot);
    bool harvestProduction(int objectId, int slot); // refused in silence when the storage is full
    bool speedupProduction(int objectId, int slot);

    // False also when the order is settled and no guest stands there. Dialog::serveGuest adds the reward.
    bool acceptGuestOrder(int slotId);
    bool declineGuestOrder(int slotId);

    // The terms of hire count from 1.
    bool courierHire(int seconds, const Money& price, int employType);
    bool courierCreteOrder(int resourceId);
    bool courierBuyOffer(int slotId);
    bool courierDropOrder();
    bool courierTakeDelivery(const OfferData* offer); // refused in silence when the storage is full
    Money getCourierWakeUpPrice() const;
    bool courierWakeUp();

    // The car takes an order of the board away, and comes back with the reward. Both are refused in silence.
    bool completeOrder(int slotId);
    bool collectOrderReward();

    // Tells of the cell and the side that its record has now.
    bool moveObject(int objectId);
    // For a new object that was put down.
    bool buyArtikul(int objectId);
    bool buyAnimal(int animalObjectId, int yardObjectId);
    bool placeFromObjectsStorage(int objectId);
    // Throws it away.
    bool removeObject(int objectId);
    // Spends the tool that clears it; the caller takes it off the map.
    bool destroyObject(int objectId);
    bool completeBuilding(int objectId);
    bool speedupBuilding(int objectId);

    // False, and nothing is taken, when he owns the area already or lacks its cost.
    bool buyExpansion(int objectId);
    bool repairTrainStationSpeedup();

    // Fills a box of the train on screen. For a friend's the result comes with the server's answer.
    void completeTrainBox(int boxId);
    void completeTrainBoxResult(int boxId, bool success);

    // Shows the oldest level-up that waits in the player's state. Each comes by itself once it can be shown.
    bool canShowLevelUp() const;
    void processLevelUp();

    // The result of a league's week. It is shown when the player is free for it.
    void processLeagueResult(RatingType type, const NQ::NQAmfCpp& result, bool show);
    void tryShowLeagueResult(RatingType type);
    // For a map that has just been loaded, and for a new level.
    void checkLeagues();
    void checkLeaguesOnLevelUp();

    // Friends' wishes, by slot. The goods and the reward fly from that point of the screen.
    void approveUserWishes(const std::set<int>& slotIds, engine::Point point);
    // Friends had taken those back before. He gets his goods again, and no coins for them.
    void undoGrantedWishes(const NQ::NQAmfCpp& slotIds);
    void refuseUserWishes(const std::set<int>& slotIds);
    void markWishesChangeSeen(bool outgoing, int slotId);

    // Water for a withered tree. The owner asks, and hears from the server when a friend has come.
    bool askHelpForTree(int objectId);
    void firendHelpedMeWithTree(const NQ::NQAmfCpp& event);
    bool restoreTree(int objectId);
    // A visitor gives it, and waits for the server's answer.
    void helpWithTree(int friendUserId, int objectId, engine::Point cell);
    void showHelpWithTreeResult(bool ok);

    // The joint factory. One invitation at a time waits for the server's answer.
    void inviteFriendToBrillFactory(int objectId, const PersonalData* worker);
    void inviteFriendToFabricComplete(bool success);
    void takeBrillFactoryProductionReward(int objectId); // the building's drop credits it
    // What the server says of it.
    void stopBrillFactory(int objectId, int processedTime);
    void finishBrillFactoryProduction(int objectId);
    void removeUsersFromBrillFactory(int objectId, const std::set<int>& userIds);

    // An object of the player's own farm, also while he visits another. Null for none.
    static MapObjectDataBase* findOwnRecord(int objectId);

private:
    int invitingFactoryId_ = -1;
    std::shared_ptr<PersonalData> invitedFriend_; // a copy: profiles go when the friends are reloaded
};
