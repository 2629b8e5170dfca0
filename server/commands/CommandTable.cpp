/*
 * Finds the handler for the command name in a request's "rc" and runs it. perform builds the
 * Command that the handler works on, and afterwards returns the reply that the handler has filled.
 * A refusal may be thrown at any depth below; it is caught here, the farms' changes are dropped
 * and the reply says so. Other exceptions go on to the caller.
 */
#include "server/commands/Handlers.h"

namespace server {

// Names are matched exactly, upper and lower case included. They must be unique: of two lines with
// the same name the map keeps one and drops the other without a warning. The order of the lines
// has no effect on the lookup.
static const std::map<std::string, void (*)(Command&)> handlers = {
    {"addMarketItem", addMarketItem},
    {"approveUserWishes", approveUserWishes},
    {"buyArtikul", buyArtikul},
    {"buyArtikulManufactureSlot", buyArtikulManufactureSlot},
    {"buyCollectionItems", buyCollectionItems},
    {"buyExpansion", buyExpansion},
    {"buyMarketAdvertise", buyMarketAdvertise},
    {"buyMarketItem", buyMarketItem},
    {"buyMarketSlot", buyMarketSlot},
    {"buyNewFortuneRewards", buyNewFortuneRewards},
    {"buyResource", buyResource},
    {"cancelCollectionItemWish", cancelCollectionItemWish},
    {"cancelWish", cancelWish},
    {"checkTutorialStep", checkTutorialStep},
    {"claimFortuneReward", claimFortuneReward},
    {"completeBuilding", completeBuilding},
    {"completeGuestOrder", completeGuestOrder},
    {"completeOrder", completeOrder},
    {"completeOrderGetReward", completeOrderGetReward},
    {"completeTrain", completeTrain},
    {"completeTrainBoxOrder", completeTrainBoxOrder},
    {"completeTrainFriendBoxOrder", completeTrainFriendBoxOrder},
    {"courierBuyFoundItem", courierBuyFoundItem},
    {"courierCreateOrder", courierCreateOrder},
    {"courierDropOrder", courierDropOrder},
    {"courierEmploy", courierEmploy},
    {"courierResetRelaxCD", courierResetRelaxCD},
    {"courierTakeBoughtItem", courierTakeBoughtItem},
    {"destructObject", destructObject},
    {"dropGuestOrder", dropGuestOrder},
    {"dropMarketItem", dropMarketItem},
    {"dropOrder", dropOrder},
    {"enableEnvironmentFlag", enableEnvironmentFlag},
    {"followUser", followUser},
    {"getAchievementReward", getAchievementReward},
    {"getMarketSlotUsingFriends", getMarketSlotUsingFriends},
    {"getMyInfo", getMyInfo},
    {"getSoldMarketItemMoney", getSoldMarketItemMoney},
    {"getUserInfo", getUserInfo},
    {"guestEventCommit", guestEventCommit},
    {"guestEventDecline", guestEventDecline},
    {"guestEventFinish", guestEventFinish},
    {"guestEventStart", guestEventStart},
    {"harvestProduction", harvestProduction},
    {"helpFriendWithTree", helpFriendWithTree},
    {"helpMeWithTrainBox", helpMeWithTrainBox},
    {"helpMeWithTree", helpMeWithTree},
    {"helpMeWithTreeThankYou", helpMeWithTreeThankYou},
    {"inviteFriendToFabric", inviteFriendToFabric},
    {"makeWishForResource", makeWishForResource},
    {"markRatingChangeSeen", markRatingChangeSeen},
    {"markRatingEggChangeSeen", markRatingEggChangeSeen},
    {"markWishesChangeSeen", markWishesChangeSeen},
    {"minigameBuild", minigameBuild},
    {"minigameBuildSpeedUp", minigameBuildSpeedUp},
    {"minigameCollectDrop", minigameCollectDrop},
    {"minigameFinish", minigameFinish},
    {"minigameOpenChest", minigameOpenChest},
    {"minigameRentAttempt", minigameRentAttempt},
    {"minigameStart", minigameStart},
    {"moveObject", moveObject},
    {"moveObjectToFarm", moveObjectToFarm},
    {"moveObjectToStorage", moveObjectToStorage},
    {"openChest", openChest},
    {"rainWaterBed", rainWaterBed},
    {"realizeCollection", realizeCollection},
    {"refuseUserWishes", refuseUserWishes},
    {"removeObject", removeObject},
    {"repairTrain", repairTrain},
    {"repairTrainSpeedUp", repairTrainSpeedUp},
    {"requestCollectionItem", requestCollectionItem},
    {"resetOrderCD", resetOrderCD},
    {"sendCollectionItems", sendCollectionItems},
    {"setUserName", setUserName},
    {"skipWishUserCooldown", skipWishUserCooldown},
    {"speedUpBuilding", speedUpBuilding},
    {"speedUpProduction", speedUpProduction},
    {"speedUpTrainArrive", speedUpTrainArrive},
    {"startProduction", startProduction},
    {"takeApprovedWish", takeApprovedWish},
    {"takeCollectionItemDrop", takeCollectionItemDrop},
    {"takeDailyBonus", takeDailyBonus},
    {"takeFabricProductionReward", takeFabricProductionReward},
    {"takeGiftedCollectionItem", takeGiftedCollectionItem},
    {"takeRefusedWish", takeRefusedWish},
    {"takeResourceDrop", takeResourceDrop},
    {"takeThanksForCollectionItem", takeThanksForCollectionItem},
    {"tryFortuneGame", tryFortuneGame},
    {"unfollowUser", unfollowUser},
    {"upgradeObject", upgradeObject},
};

Value perform(Transaction& transaction, int uid, const Value& request) {
    // Stands before the try because the catch block needs it. What its constructor throws
    // therefore reaches the caller and gets no reply from here.
    Command command(transaction, uid, request);
    try {
        const auto handler = handlers.find(request.at("rc").toStr());
        // An unknown name is treated like any other refusal: logged, and answered with a status of
        // 0.
        require(handler != handlers.end(), "unknown command");
        handler->second(command);
        // Reached only when the handler has not refused. The next request's time is held against
        // this: if this action counts as done at 1000, a request that arrives at 1005 and claims
        // 990 isn't counted before 1000.
        command.farm.notes()["lastActionAt"] = command.time;
    } catch (const Refusal& refusal) {
        // The handler may have filled part of the reply before it refused, and that part would
        // tell of things that are now undone. It must be emptied before noteRefusal, which writes
        // its own member into it.
        command.reply = Members();
        command.noteRefusal(refusal);
        // This covers the other players' farms that the handler opened, too. Refusals caught
        // within forEachObject don't get here, so the objects that went well before and after them
        // keep their changes.
        transaction.forgetFarms();
        // Where the client waits for a status, this is the one that says no. Any "data" would open the mine.
        if (request.at("rc").toStr() != "minigameStart") command.reply["data"] = Members{{"status", 0}};
    }
    // reply is a member and not a local variable, so without the move it would be copied.
    return std::move(command.reply);
}

}
