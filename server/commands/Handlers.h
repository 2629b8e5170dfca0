/*
 * Declares the functions that CommandTable.cpp ties to command names, grouped by the source file
 * they belong to. A handler reads its parameters from the command's request, changes farms through
 * it and puts what the client needs into its reply. It returns nothing: a check that fails leaves
 * by an exception, which perform turns into an answer, so handlers need no undoing of their own.
 */
#pragma once

#include "server/commands/Command.h"

// A handler has the name of its command and a line in CommandTable.cpp.
namespace server {

// Collections.cpp
void takeCollectionItemDrop(Command& command);
// Needs "id" and "count".
void buyCollectionItems(Command& command);
// Refuses the trade when a reward finds no room.
void realizeCollection(Command& command);
// The same item can't be asked for in two slots at once.
void requestCollectionItem(Command& command);
void cancelCollectionItemWish(Command& command);
// Works on two farms: the sender gives the item or its price, and the request is on the farm of
// "userId".
void sendCollectionItems(Command& command);
void takeGiftedCollectionItem(Command& command);
// Not refused when nothing fits; it then changes nothing.
void takeThanksForCollectionItem(Command& command);

// Courier.cpp
void courierEmploy(Command& command);
// The courier must be hired, rested and without an order, and the resource must not be rare.
void courierCreateOrder(Command& command);
// "slotId" is compared with the offers' own member; it is not a position in the list.
void courierBuyFoundItem(Command& command);
// Starts no rest, and is not refused when there is no order.
void courierDropOrder(Command& command);
// When there is no room, the bought item stays and can be taken later.
void courierTakeBoughtItem(Command& command);
// Refused once the rest is over, but for a few seconds of grace.
void courierResetRelaxCD(Command& command);

// Fortune.cpp
void tryFortuneGame(Command& command);
// Needs a reward won by tryFortuneGame before.
void claimFortuneReward(Command& command);
// Costs the settings' "newRewardsPrice".
void buyNewFortuneRewards(Command& command);

// Friends.cpp
void getUserInfo(Command& command);
void followUser(Command& command);
// Refused for a player who isn't followed, and for his own farm.
void unfollowUser(Command& command);

// JointFactory.cpp
void inviteFriendToFabric(Command& command);
void takeFabricProductionReward(Command& command);

// GlobalEvents.cpp
void guestEventStart(Command& command);
// Final for this event: guestEventStart refuses it from then on.
void guestEventDecline(Command& command);
// Needs an "amount" of at least 1.
void guestEventCommit(Command& command);
// Takes no id from the request, as the present event must be the one he joined.
void guestEventFinish(Command& command);

// Guests.cpp
void completeGuestOrder(Command& command);
// Neither takes goods nor pays.
void dropGuestOrder(Command& command);

// Luck.cpp
void openChest(Command& command);
void takeDailyBonus(Command& command);
void rainWaterBed(Command& command);

// Market.cpp
void addMarketItem(Command& command);
void buyMarketAdvertise(Command& command);
void dropMarketItem(Command& command);
void getSoldMarketItemMoney(Command& command);
void buyMarketSlot(Command& command);
void getMarketSlotUsingFriends(Command& command);
void buyMarketItem(Command& command);

// Mine.cpp
void minigameBuild(Command& command);
void minigameBuildSpeedUp(Command& command);
void minigameRentAttempt(Command& command);
void minigameStart(Command& command);
void minigameFinish(Command& command);
void minigameOpenChest(Command& command);
void minigameCollectDrop(Command& command);

// Objects.cpp
void moveObject(Command& command);
void moveObjectToStorage(Command& command);
void moveObjectToFarm(Command& command);
void removeObject(Command& command);
void takeResourceDrop(Command& command);
void destructObject(Command& command);
// No handler: adds the item at the cell that the command's "params" name. A tree begins to grow.
FarmObject placeNewObject(Command& command, int artikulId);

// Orders.cpp
void completeOrder(Command& command);
void completeOrderGetReward(Command& command);
void dropOrder(Command& command);
void resetOrderCD(Command& command);

// Player.cpp
void getMyInfo(Command& command);
void setUserName(Command& command);
void checkTutorialStep(Command& command);
void enableEnvironmentFlag(Command& command);

// Production.cpp
void startProduction(Command& command);
void harvestProduction(Command& command);
void speedUpProduction(Command& command);
void buyArtikulManufactureSlot(Command& command);

// Purchases.cpp
void buyResource(Command& command);
void buyExpansion(Command& command);

// Scoring.cpp
void markRatingChangeSeen(Command& command);
void markRatingEggChangeSeen(Command& command);

// Shop.cpp
void buyArtikul(Command& command);
void completeBuilding(Command& command);
void speedUpBuilding(Command& command);

// Train.cpp
void repairTrain(Command& command);
void repairTrainSpeedUp(Command& command);
void speedUpTrainArrive(Command& command);
void completeTrainBoxOrder(Command& command);
void helpMeWithTrainBox(Command& command);
void completeTrainFriendBoxOrder(Command& command);
void completeTrain(Command& command);

// Trees.cpp
void helpMeWithTree(Command& command);
void helpFriendWithTree(Command& command);
void helpMeWithTreeThankYou(Command& command);

// Upgrades.cpp
void upgradeObject(Command& command);
void getAchievementReward(Command& command);

// Wishes.cpp
void makeWishForResource(Command& command);
void approveUserWishes(Command& command);
void refuseUserWishes(Command& command);
void takeApprovedWish(Command& command);
void takeRefusedWish(Command& command);
void cancelWish(Command& command);
void skipWishUserCooldown(Command& command);
void markWishesChangeSeen(Command& command);

}
