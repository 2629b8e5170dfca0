/*
 * Turns actions of the player into named commands for the game server and puts them into the
 * sending buffer. send sets the command's name under rc; request first adds, under sq, the tag by
 * which parseSq finds the callback for the reply. The results come back later through those
 * callbacks, and what a callback needs besides the reply is kept in a field, as for the train
 * boxes. Starting and harvesting production may extend the last request in the buffer instead of
 * adding another.
 */
#include "Classes/Network/ServerConnection.h"

#include "Classes/UserController/UserController.h"

#include <set>

using NQ::NQAmfCpp;

static NQAmfCpp cell(int x, int y) { return NQAmfCpp::Members{{"x", x}, {"y", y}}; }

// The slot is left out unless it is above 0: object 5 with slot 0 gives just the id 5, with slot 2
// the id 5 and the slot 2.
static NQAmfCpp producer(int objectId, int slot) {
    NQAmfCpp::Members object{{"id", objectId}};
    if (slot > 0) object["slot"] = slot;
    return object;
}

// A null request counts as no command, so with nothing to extend the callers begin a new one.
static bool isCommand(const SendingBuffer::Request& request, const char* command) {
    return request && request->at("rc").toStr() == command;
}

// The buffer gets a shared request, so startProduction and harvestProduction can still add objects
// to it through getLastRequest.
void ServerConnection::send(const std::string& command, Parameters parameters) {
    parameters["rc"] = command;
    sendingBuffer_.add(std::make_shared<NQAmfCpp>(std::move(parameters)));
}

// For tags that differ from the command's name. parseSq acts only on tags that it has a branch
// for: a reply tagged speedup has none and gets just the handling common to all messages.
void ServerConnection::request(const std::string& command, const char* replyTag, Parameters parameters) {
    parameters["sq"] = replyTag;
    send(command, std::move(parameters));
}

// The command's name serves as the tag, so a name such as buyMarketItem must be spelled the same
// here and in parseSq.
void ServerConnection::request(const std::string& command, Parameters parameters) {
    request(command, command.c_str(), std::move(parameters));
}

// A sweep over many beds is one command: each joins the one that has not left yet.
void ServerConnection::startProduction(int objectId, int recipeId, int slot) {
    // Only the last request is looked at, so another command in between begins a new one and the
    // order of play is kept. Beds 5 and 6 with the recipe 7, then bed 8 with the recipe 9, make
    // two commands: recipe 7 with the objects 5 and 6, and recipe 9 with the object 8.
    const SendingBuffer::Request last = sendingBuffer_.getLastRequest();
    if (!isCommand(last, "startProduction") || last->at("recipeId").intValue() != recipeId) {
        request("startProduction", "start", {{"recipeId", recipeId}});
    }
    (*sendingBuffer_.getLastRequest())["objects"].add(producer(objectId, slot));
}

void ServerConnection::harvestProduction(int objectId, int slot) {
    // There is no recipe to compare, so harvests in a row join whatever grew in the beds. The last
    // request is fetched again below, because it is another one if a command has just been added.
    if (!isCommand(sendingBuffer_.getLastRequest(), "harvestProduction")) {
        request("harvestProduction", "harvest", {});
    }
    (*sendingBuffer_.getLastRequest())["objects"].add(producer(objectId, slot));
}

void ServerConnection::speedupProduction(int objectId, int slot) {
    // The slot is sent even when it is 0, unlike in the object lists of startProduction and
    // harvestProduction.
    request("speedUpProduction", "speedup", {{"objectId", objectId}, {"slot", slot}});
}

void ServerConnection::buyArtikulManufactureSlot(int objectId) {
    request("buyArtikulManufactureSlot", {{"objectId", objectId}});
}

void ServerConnection::askHelpForTree(int objectId) {
    request("helpMeWithTree", "askHelp", {{"objectId", objectId}});
}

void ServerConnection::helpFriendWithTree(int userId, int objectId) {
    // User ids go out as strings, here and in the other commands that name a user, while object
    // and slot ids stay numbers: user 42 is sent as the text 42.
    request("helpFriendWithTree", {{"userId", std::to_string(userId)}, {"objectId", objectId}});
}

void ServerConnection::helpMeWithTreeThankYou(int objectId) {
    request("helpMeWithTreeThankYou", {{"objectId", objectId}});
}

void ServerConnection::moveToStorage(int objectId) {
    request("moveObjectToStorage", {{"objectId", objectId}});
}

void ServerConnection::removeObject(int objectId) { request("removeObject", {{"objectId", objectId}}); }

void ServerConnection::destroyObject(int objectId) {
    // A command of its own, apart from removeObject and moveObjectToStorage. Its tag is neither
    // the method's name nor the command's.
    request("destructObject", "destroy", {{"objectId", objectId}});
}

void ServerConnection::upgradeObject(int objectId) { request("upgradeObject", {{"objectId", objectId}}); }

void ServerConnection::moveObject(int objectId, int x, int y, int rotate) {
    request("moveObject", {{"objectId", objectId}, {"x", x}, {"y", y}, {"rotate", rotate}});
}

void ServerConnection::buyArtikul(int objectId, int artikulId, int x, int y) {
    // The place is a nested object: for the cell 3, 4 params holds x 3 and y 4. The object id goes
    // along, unlike in buyAnimal and placeArtikul.
    request("buyArtikul", {{"objectId", objectId}, {"artikulId", artikulId}, {"params", cell(x, y)}});
}

void ServerConnection::buyAnimal(int /*objectId*/, int artikulId, int containerId) {
    // Animals are bought by the same command as other artikuls, but params names a container in
    // place of a cell. The separate tag tells the two kinds of reply apart.
    request("buyArtikul", "buyAnimal",
            {{"artikulId", artikulId}, {"params", Parameters{{"container", containerId}}}});
}

void ServerConnection::placeArtikul(int artikulId, int x, int y) {
    request("moveObjectToFarm", "placeArtikul", {{"artikulId", artikulId}, {"params", cell(x, y)}});
}

void ServerConnection::completeBuilding(int objectId) {
    request("completeBuilding", {{"objectId", objectId}});
}

void ServerConnection::speedupBuilding(int objectId) { request("speedUpBuilding", {{"objectId", objectId}}); }

void ServerConnection::buyExpansion(int expansionId) {
    request("buyExpansion", {{"expansionId", expansionId}});
}

void ServerConnection::openChest() { request("openChest"); }

void ServerConnection::takeResourceDrop() { request("takeResourceDrop"); }

void ServerConnection::rainWaterBed(int objectId, int time) {
    // The time is the caller's; no clock is read here.
    request("rainWaterBed", {{"objectId", objectId}, {"time", time}});
}

void ServerConnection::takeRainDrop(int resourceId) { request("takeRainDrop", {{"resourceId", resourceId}}); }

void ServerConnection::buyResource(int resourceId, int count) {
    request("buyResource", {{"resourceId", resourceId}, {"count", count}});
}

void ServerConnection::getAchievementReward(int achievementId) {
    request("getAchievementReward", {{"achievementId", achievementId}});
}

void ServerConnection::setUserName(const std::string& name) { request("setUserName", {{"name", name}}); }

void ServerConnection::setNextTutorialStep(int step, bool finish) {
    Parameters parameters{{"step", step}};
    // The key is there only for a finish: step 4 alone sends just the step, and step 4 with finish
    // adds finish 1. A finish of 0 is not sent.
    if (finish) parameters["finish"] = 1;
    request("checkTutorialStep", std::move(parameters));
}

// The reply goes to the getUserInfo branch of parseSq. catchUp uses the same command under another
// tag, which avoids that branch.
void ServerConnection::getUserInfo(int userId) { request("getUserInfo", {{"uid", std::to_string(userId)}}); }

void ServerConnection::getMyInfo() {
    // Called before the question is added, so that anything it puts into the buffer stands ahead
    // of getMyInfo.
    tellWhatIsUntold();
    // While this is false, catchUp returns at once and sends nothing.
    lockExpMoneyResourcesServerUpdate_ = false;
    request("getMyInfo");
}

void ServerConnection::followUser(int userId) { request("followUser", {{"userId", std::to_string(userId)}}); }

void ServerConnection::unfollowUser(int userId) {
    request("unfollowUser", {{"userId", std::to_string(userId)}});
}

void ServerConnection::markRatingChangeSeen() { request("markRatingChangeSeen"); }

void ServerConnection::markRatingEggChangeSeen() { request("markRatingEggChangeSeen"); }

// Rain and night share one command and differ only in the flag that they name.
void ServerConnection::enableRain() { request("enableEnvironmentFlag", {{"flag", "rainEnabled"}}); }

void ServerConnection::enableNight() { request("enableEnvironmentFlag", {{"flag", "nightEnabled"}}); }

void ServerConnection::completeGuestOrder(int slotId) { request("completeGuestOrder", {{"slotId", slotId}}); }

void ServerConnection::dropGuestOrder(int slotId) { request("dropGuestOrder", {{"slotId", slotId}}); }

void ServerConnection::completeOrder(int slotId) { request("completeOrder", {{"slotId", slotId}}); }

void ServerConnection::dropOrder(int slotId) { request("dropOrder", {{"slotId", slotId}}); }

void ServerConnection::resetOrderCD(int slotId) { request("resetOrderCD", {{"slotId", slotId}}); }

void ServerConnection::completeOrderGetReward() { request("completeOrderGetReward"); }

void ServerConnection::employCourier(int employType) {
    // The courier commands start with the word courier and not with the method's verb, so search
    // for the string when following one of them.
    request("courierEmploy", {{"employType", employType}});
}

void ServerConnection::createCourierOrder(int resourceId) {
    request("courierCreateOrder", {{"resourceId", resourceId}});
}

void ServerConnection::resetCourierRestTime() { request("courierResetRelaxCD"); }

void ServerConnection::buyCourierOffer(int slotId) { request("courierBuyFoundItem", {{"slotId", slotId}}); }

void ServerConnection::dropCourierOrder() { request("courierDropOrder"); }

void ServerConnection::takeCourierItem() { request("courierTakeBoughtItem"); }

void ServerConnection::addMarketItem(int resourceId, int count, int slotId, int price, bool advertise) {
    request("addMarketItem", {{"resourceId", resourceId},
                              {"count", count},
                              {"slotId", slotId},
                              {"price", price},
                              {"advertise", advertise}});
}

void ServerConnection::buyMarketItem(int resourceId, int count, int slotId, int price,
                                     const std::string& sellerId) {
    // The seller's id is a string already and goes out as userId. Nothing of the request is kept
    // here: the callback tells Market only whether the purchase succeeded, not which item it was.
    request("buyMarketItem", {{"resourceId", resourceId},
                              {"count", count},
                              {"slotId", slotId},
                              {"price", price},
                              {"userId", sellerId}});
}

void ServerConnection::dropMarketItem(int slotId) { request("dropMarketItem", {{"slotId", slotId}}); }

void ServerConnection::getSoldMarketItemMoney(int slotId) {
    request("getSoldMarketItemMoney", {{"slotId", slotId}});
}

void ServerConnection::buyMarketSlot() { request("buyMarketSlot"); }

void ServerConnection::getMarketSlotUsingFriends() { request("getMarketSlotUsingFriends"); }

void ServerConnection::buyMarketAdvertise(int slotId) { request("buyMarketAdvertise", {{"slotId", slotId}}); }

void ServerConnection::completeTrainBoxOrder(int boxId) {
    // The field is shared with completeTrainFriendBoxOrder and has room for one id, that of the
    // latest order.
    pendingTrainBoxId_ = boxId;
    request("completeTrainBoxOrder", {{"boxId", boxId}});
}

void ServerConnection::completeTrainFriendBoxOrder(int userId, int boxId) {
    // completeTrainFriendBoxOrderCallback takes the id from this field, not from the reply, and
    // sets it back to 0. So it has to be set before the reply is handled.
    pendingTrainBoxId_ = boxId;
    // Another train may be there by now.
    const TrainBox& box = UserController::instance()->getTrainData().getBoxById(boxId);
    // The box id alone would not tell which train was meant, so what the game knows of the box
    // goes along: the resource, its count, the money as a plain count, and the exp.
    request("completeTrainFriendBoxOrder", {{"userId", std::to_string(userId)},
                                            {"boxId", boxId},
                                            {"resourceId", box.resourceId},
                                            {"count", box.count},
                                            {"money", box.money.getCount()},
                                            {"exp", box.exp}});
}

void ServerConnection::helpMeWithTrainBox(int boxId) { request("helpMeWithTrainBox", {{"boxId", boxId}}); }

void ServerConnection::completeTrain() { request("completeTrain"); }

void ServerConnection::repairTrain(bool isAlterPrice) {
    request("repairTrain", {{"isAlterPrice", isAlterPrice}});
}

void ServerConnection::repairTrainSpeedUp() { request("repairTrainSpeedUp"); }

void ServerConnection::speedUpTrainArrive() { request("speedUpTrainArrive"); }

void ServerConnection::takeCollectionItemDrop() { request("takeCollectionItemDrop"); }

void ServerConnection::requestCollectionItem(int slotId, int itemId) {
    request("requestCollectionItem", {{"slotId", slotId}, {"itemId", itemId}});
}

void ServerConnection::cancelCollectionItemWish(int slotId, bool toPay) {
    // The outcome is known only when cancelCollectionItemWishCallback has read both rs and the
    // status of the reply.
    request("cancelCollectionItemWish", {{"slotId", slotId}, {"toPay", toPay}});
}

void ServerConnection::sendCollectionItem(int userId, int slotId, int itemId) {
    // The command is in the plural although it carries one item. parseSq compares with this very
    // string.
    request("sendCollectionItems",
            {{"userId", std::to_string(userId)}, {"slotId", slotId}, {"itemId", itemId}});
}

void ServerConnection::takeGiftedCollectionItem(int slotId, bool toThank) {
    request("takeGiftedCollectionItem", {{"slotId", slotId}, {"toThank", toThank}});
}

void ServerConnection::takeThanksForCollectionItem() { request("takeThanksForCollectionItem"); }

void ServerConnection::buyCollectionItems(int id, int count) {
    request("buyCollectionItems", {{"id", id}, {"count", count}});
}

void ServerConnection::realizeCollection(int collectionId) {
    request("realizeCollection", {{"collectionId", collectionId}});
}

void ServerConnection::addNewWish(int resourceId, int resourceCount, int price, int userId, int slotId) {
    // The wish commands, from here to takeRefusedWish, go through send and carry no sq, so no
    // branch of parseSq answers to them. What the server takes back arrives as withdrawnWishes.
    send("makeWishForResource", {{"resourceId", resourceId},
                                 {"resourceCount", resourceCount},
                                 {"price", price},
                                 {"userId", std::to_string(userId)},
                                 {"slotId", slotId}});
}

void ServerConnection::askForWish(bool approve, const std::set<int>& slotIds) {
    // One command answers several wishes. The set puts the slots in ascending order without
    // duplicates: 3, 1 and 3 again go out as 1 and 3. An empty set is sent as well, as an empty
    // list.
    send(approve ? "approveUserWishes" : "refuseUserWishes",
         {{"slotIds", NQAmfCpp::Elements(slotIds.begin(), slotIds.end())}});
}

void ServerConnection::markWishesChangeSeen() { send("markWishesChangeSeen"); }

void ServerConnection::cancelWish(int slotId) { send("cancelWish", {{"slotId", slotId}}); }

void ServerConnection::skipWishUserCooldown(int userId) {
    send("skipWishUserCooldown", {{"userId", std::to_string(userId)}});
}

void ServerConnection::takeApprovedWish(int slotId) { send("takeApprovedWish", {{"slotId", slotId}}); }

void ServerConnection::takeRefusedWish(int slotId) { send("takeRefusedWish", {{"slotId", slotId}}); }

void ServerConnection::inviteFriendToFabric(int objectId, int friendId) {
    // The commands for the fabric have a tag again, but of these only this one has a branch in
    // parseSq, which reports whether the invitation succeeded.
    request("inviteFriendToFabric", {{"objectId", objectId}, {"friendId", std::to_string(friendId)}});
}

void ServerConnection::startFabricProduction(int objectId) {
    request("startFabricProduction", {{"objectId", objectId}});
}

void ServerConnection::takeFabricProductionReward(int objectId) {
    request("takeFabricProductionReward", {{"objectId", objectId}});
}

void ServerConnection::acceptFabricInvite(int friendId) {
    // The invitation is named by the friend alone, here and in refuseFabricInvite. No object id
    // goes along, unlike in inviteFriendToFabric.
    request("acceptFabricInvite", {{"friendId", std::to_string(friendId)}});
}

void ServerConnection::refuseFabricInvite(int friendId) {
    request("refuseFabricInvite", {{"friendId", std::to_string(friendId)}});
}
