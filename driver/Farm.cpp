/*
 * Describes the player's farm as JSON, once from the game's own objects and once from the server's
 * record, and tells where the two differ. record() and onServer() build the same shape, and the
 * server's data is largely read into the game's own classes first, so that the same stateOf()
 * functions describe both. Whatever each side may notice at a different moment is levelled or left
 * out on the way. differencesFrom() then compares the two path by path. The simpler queries cope
 * with a farm that is not loaded, whereas record() relies on the game's controllers being there.
 */
#include "driver/Farm.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/FieldMapObject.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/TrainStation/TrainSettings.h"
#include "Classes/UserController/UserController.h"
#include "driver/Pupil.h"
#include "driver/Rewards.h"
#include "driver/Screen.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>

using nlohmann::json;

namespace driver::farm {

// All must hold at once: a known player, a map that has finished loading, and no loading screen
// left in front of it.
bool isLoaded() {
    const MapController* const map = MapController::existing();
    return playerId() != 0 && map && !map->getIsGameLoading() && !screen::hasWindow("LoadingScreen");
}

int playerId() {
    const UserController* const user = UserController::existing();
    // Zero means that no player is known yet; other functions and commands test for it.
    return user ? user->getSelfUid() : 0;
}

static json countsById(const std::map<int, int>& counts) {
    json byId = json::object();
    // A count of zero is dropped, so that an id that was used up equals one that was never there:
    // {5: 0, 7: 2} becomes {"7": 2}.
    for (const auto& [id, count] : counts)
        if (count != 0) byId[std::to_string(id)] = count;
    return byId;
}

json wealth() {
    // The same shape with zeros, so that a listing works before anybody has logged in.
    if (playerId() == 0)
        return {{"level", 0}, {"exp", 0}, {"gold", 0}, {"brilliants", 0}, {"resources", json::object()}};
    UserController& user = *UserController::instance();
    const PersonalData* const profile = user.getSelfPersData();
    return {{"level", profile ? profile->getLevel() : 0},
            {"exp", user.getExp()},
            {"gold", user.getMoneyGold()},
            {"brilliants", user.getMoneyBrilliant()},
            {"resources", countsById(user.getResources())}};
}

json objectsOnScreen() {
    json objects = json::array();
    const MapController* const map = MapController::existing();
    if (!map || playerId() == 0) return objects;
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        // The record may have no object on the map, or the object no place on the screen; either
        // way it is left out.
        const BaseMapObject* const object = map->getObjectFromContainer(id);
        const auto place = object ? screen::placeOf(*object) : std::nullopt;
        if (!place) continue;
        objects.push_back({{"id", id},
                           {"artikulId", record->getArtikulId()},
                           {"x", std::lround(place->x)},
                           {"y", std::lround(place->y)}});
    }
    return objects;
}

// Searches the whole subtree, since the running action may belong to a child while its parent
// stands still.
static bool isMoving(const engine::Node& node) {
    return node.getRunningActionCount() > 0 ||
           std::any_of(node.getChildren().begin(), node.getChildren().end(),
                       [](const auto& child) { return isMoving(*child); });
}

bool areRewardsFlying() {
    const DropController* const drops = DropController::existing();
    // Without a controller, or with one outside the scene, nothing is considered to fly.
    return drops && drops->isInScene() && isMoving(*drops);
}

// Who waits in which slot, and until when the courier works and rests.
static json callersInGame() {
    UserController& user = *UserController::instance();
    json callers{{"hiredUntil", user.getCourier().employTimeout},
                 {"restsUntil", user.getCourier().relaxTimeout}};
    // The slots' numbers become keys beside the two named times, so a slot that one side lacks
    // shows up as a difference of its own.
    for (const auto& [slotId, order] : user.getGuestsData()) callers[std::to_string(slotId)] = order.guestId;
    return callers;
}

static const MinigameDescription& mine() {
    return *MinigameManager::instance()->getMinigameDescription("mine");
}

static json mineInGame() {
    json drops = json::array();
    for (int i = 0; i < mine().getDropsCount(); ++i)
        drops.push_back(
            {{"resourceId", mine().getDropByIndex(i).id}, {"count", mine().getDropByIndex(i).count}});
    // Only the difference between unbuilt and any later status is compared.
    return {{"isBought", MinigameManager::instance()->getMinigameStatus("mine") != MinigameStatus::Unbuilt},
            {"chests", mine().getRewardCount()},
            {"drops", drops}};
}

static json fortuneInGame() {
    const FortuneData& game = *FortuneData::instance();
    return {{"isThere", game.haveSession()},
            {"stars", game.getStarsCount()},
            {"isSuperGame", game.getIsSuperGame()},
            {"hasWon", game.getWinReward() != nullptr}};
}

// The client shows the station and the mine in the stages that other records give; the server keeps the
// first.
static int firstStageOf(const MapObjectDataBase& object) {
    // The station's second and third stages are told as the first, and a mine being built or ready
    // as the unbuilt one. Any other object keeps its id. Both sides pass through here, so it does
    // not matter which of them holds a later stage.
    const int artikulId = object.getArtikulId();
    const bool isStation =
        artikulId == trainSetting("stationStage2") || artikulId == trainSetting("stationStage3");
    if (isStation) return trainSetting("stationStage1");
    const bool isMine = artikulId == mine().getBuildingArtikul() || artikulId == mine().getReadyArtikul();
    return isMine ? mine().getUnbuiltArtikul() : artikulId;
}

// The busy slots for collection items, with 0 for no item and no sender.
static json requestsInGame() {
    json requests = json::object();
    int slotId = 0;
    for (const auto& [itemId, timeout, sender] : UserController::instance()->getCollectionRequestsSlots()) {
        // The number advances for free slots too, so a name is the slot's position: with timeouts
        // 0 and 500, only "1" is listed.
        const std::string name = std::to_string(slotId++);
        if (timeout != 0)
            requests[name] = {
                {"itemId", std::max(0, itemId)}, {"timeout", timeout}, {"sender", std::max(0, sender)}};
    }
    return requests;
}

// One text for position and turning, such as "12 7 turned", so that a moved object gives one
// difference and not three.
std::string placeText(int x, int y, bool isFlipped) {
    return std::to_string(x) + " " + std::to_string(y) + (isFlipped ? " turned" : "");
}

// Before the lesson of the rain is over, it may show a bed whose crop takes a day longer. And the server
// hears of a rain only when it has left the bed.
static bool showsFalseTimes(const MapObjectDataBase& object) {
    if (object.typeChoice != "bed") return false;
    // The bed is looked up on the game's map by its id, also when the description comes from the
    // server. Thus the times are left out on both sides or on neither.
    const auto* const bed = MapController::instance()->getObject<FieldMapObject>(object.objectId);
    return (isLessonRunning() && !UserController::instance()->getIsRainShown()) ||
           (bed && bed->isUnderRain());
}

// What is compared of an object.
static json stateOf(MapObjectDataBase& object) {
    // Each side finds out at a moment of its own that something is finished.
    const auto isToCome = [](int time) { return time > UserController::instance()->getServerTime(); };
    std::vector<int> recipes = object.getProduced();
    std::vector<int> readyAt;
    for (const productInfo& product : object.getProducts()) {
        // Products in the making join the finished ones. If one side lists recipe 3 as produced
        // and the other still holds it with a time just past, both give recipes [3] and an empty
        // readyAt.
        if (product.hTime != 0) recipes.push_back(product.recipeId);
        if (isToCome(product.hTime) && !showsFalseTimes(object)) readyAt.push_back(product.hTime);
    }
    // The lists are compared by position, so both need an order that does not depend on how each
    // side stores them.
    std::ranges::sort(recipes);
    std::ranges::sort(readyAt);
    const int builtAt = object.getFinishBuildingTime();
    // A set, because the order of the crew carries no meaning.
    const std::set<int> crew(object.getFabricUsers().begin(), object.getFabricUsers().end());
    return {{"artikulId", firstStageOf(object)},
            {"place", placeText(object.x, object.y, object.isFlipped)},
            {"productionTime", object.getProductionTime()},
            {"builtAt", isToCome(builtAt) ? builtAt : 0},
            {"readyAt", readyAt},
            {"crew", crew},
            {"crewWorks", object.getFabricStartTime() > 0},
            {"crewHasWorked", object.getFabricProcessedTime()},
            {"crewHasFinished", object.getIsProductionFinished()},
            {"recipes", recipes}};
}

// Turns the server's JSON into the form that the game's classes read. Numbers lose their fraction,
// arrays become members named by their index, and null becomes an empty set of members.
static NQ::NQAmfCpp toAmf(const json& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_number()) return value.get<int>();
    NQ::NQAmfCpp members;
    for (const auto& [key, member] : value.items()) members[key] = toAmf(member);
    return members;
}

// How far each achievement has come, with the counters of either side.
template <class Counter>
static json progressBy(const Counter& counter) {
    // The list of achievements comes from the game for both sides, and only the counter differs,
    // so both results have the same keys.
    AchievementController& achievements = *AchievementController::instance();
    json progress;
    for (int i = 0; i < achievements.getCount(); ++i) {
        const TAch& achievement = achievements.getAch(i);
        progress[achievement.statisticsKey][achievement.subKey] =
            counter(achievement.statisticsKey, achievement.subKey);
    }
    return progress;
}

static json rewardsTaken() {
    AchievementController& achievements = *AchievementController::instance();
    std::map<int, int> taken;
    // Achievements without a reward taken have a count of zero, which countsById() drops.
    for (int i = 0; i < achievements.getCount(); ++i)
        taken[achievements.getAch(i).id] = achievements.getAch(i).getTaken();
    return countsById(taken);
}

static json stateOf(const MarketData& market) {
    json state{{"advCooldown", market.advCooldown}, {"slotsByFriends", market.slotCurrentFriends}};
    for (const auto& [slot, offer] : market.slots) {
        // A slot without a resource holds no offer.
        if (offer.resourceId == 0) continue;
        // Price and buyer are reduced to the amount and the id.
        state[std::to_string(slot)] = {{"resourceId", offer.resourceId},
                                       {"count", offer.count},
                                       {"price", offer.price.getCount()},
                                       {"advTime", offer.advTime},
                                       {"buyer", offer.buyer.getUid()}};
    }
    return state;
}

// Without what has run out, which each side forgets at a moment of its own.
static json stateOf(const WishData& wishes) {
    const int now = UserController::instance()->getServerTime();
    const auto describe = [](const WishReqData& wish) -> json {
        return {{"friend", wish.person.getUid()}, {"resourceId", wish.resourceId},
                {"count", wish.resourceCount},    {"price", wish.price.getCount()},
                {"timeout", wish.timeout},        {"approved", wish.approved},
                {"refused", wish.refused}};
    };
    json state;
    // Outgoing wishes are kept even when their time is over; only the incoming ones and the
    // cool-downs below are filtered by it.
    for (const auto& [slot, wish] : wishes.outgoing) state["outgoing"][std::to_string(slot)] = describe(wish);
    for (const auto& [id, wish] : wishes.incoming)
        if (wish.timeout > now) state["incoming"][std::to_string(id)] = describe(wish);
    for (const auto& [uid, end] : wishes.cooldowns)
        if (end > now) state["coolDowns"][std::to_string(uid)] = end;
    return state;
}

static json stateOf(const TrainData& train) {
    const TrainData::Reward& prize = train.reward;
    json state{{"arriving", train.arriving},
               {"leaving", train.leaving},
               {"buildingTime", train.buildingTime},
               {"prize",
                {{"exp", prize.exp},
                 {"gold", prize.money.getCount()},
                 {"resourceId", prize.resourceId},
                 {"count", prize.resourceAmount}}}};
    // Keyed by the id of the box, so the order of the boxes does not matter.
    for (const TrainBox& box : train.boxes) {
        state[std::to_string(box.id)] = {
            {"resourceId", box.resourceId}, {"count", box.count}, {"done", box.done}, {"helpMe", box.helpMe}};
    }
    return state;
}

static json stateOf(const UserOrderSlot& order) {
    // A completed order and one that was sped up are told alike, and their other fields are
    // ignored: the slot just awaits its next order.
    if (order.completed || order.isSpedUp) return "awaited";
    // While a slot cools down, its goods and rewards are not compared.
    if (order.cooldown != 0) return {{"waitsSince", order.cooldown}};
    // Gathered in a map, as countsById() takes it.
    std::map<int, int> goods;
    for (const auto& [id, count] : order.resources) goods[id] = count;
    return {{"goods", countsById(goods)},
            {"fee", order.moneyToPass.getCount()},
            {"money", order.money.getCount()},
            {"exp", order.exp},
            {"gift", {order.rewardResourceId, order.rewardResourceCount}},
            {"customer", order.customer},
            {"expires", order.expires}};
}

// The board's slots, and the order whose reward the car holds.
static json ordersInGame() {
    const UserController& user = *UserController::instance();
    json orders;
    for (const auto& [slot, order] : user.getOrders()) orders[std::to_string(slot)] = stateOf(order);
    // The key exists only while there is such an order; the server's side does the same by looking
    // for the money in its record.
    if (user.haveDoneOrder()) orders["done"] = user.getLastDoneOrder().money.getCount();
    return orders;
}

static json ordersOnServer(const json& record) {
    json orders;
    for (const auto& [slot, order] : record.at("orders").items())
        orders[slot] = stateOf(UserOrderSlot(toAmf(order)));
    if (record.at("orderDone").contains("money")) orders["done"] = record.at("orderDone").at("money");
    return orders;
}

static json unlockedArtikuls() {
    // Starts from all known ids and strikes out the locked ones. The set makes a sorted list.
    std::set<int> ids = readIds(*DataHolder::instance()->artikuls);
    std::erase_if(ids, [](int id) { return !UserController::instance()->isArtikulUnlocked(id); });
    return ids;
}

static json uidsOf(const std::vector<PersonalData*>& persons) {
    // Sorted and without duplicates, so persons compare equal in whatever order they are kept.
    std::set<int> uids;
    for (const PersonalData* const person : persons) uids.insert(person->getUid());
    return uids;
}

static json followedInGame() {
    UserController& user = *UserController::instance();
    // A copy, since the other list is appended and the unfollowed are removed from it.
    std::vector<PersonalData*> persons = user.getFriendsList();
    std::ranges::copy(user.getBadPlayersList(), std::back_inserter(persons));
    std::erase_if(persons, [](const PersonalData* person) { return !person->isFollowed(); });
    return uidsOf(persons);
}

json record() {
    const UserController& user = *UserController::instance();
    json farm = wealth();
    // Called while the farm holds just the wealth, before the other parts are added.
    rewards::addUnseen(farm);
    farm["callers"] = callersInGame();
    farm["mine"] = mineInGame();
    farm["fortune"] = fortuneInGame();
    farm["artikulStorage"] = countsById(user.getStoredObjects());
    farm["collectionItems"] = countsById(user.getCollectionItems());
    farm["orders"] = ordersInGame();
    // onServer() has the same condition, and the two must stay alike: a part that only one side
    // fills is reported as a difference.
    if (user.getIsUserFarm()) {
        farm["globalEvent"] = {user.getActiveGlobalEvent(), user.getGlobalEventSelfScore()};
        farm["collectionItemRequests"] = requestsInGame();
    }
    farm["achievements"] = rewardsTaken();
    farm["achievementRating"] = user.getAchievementRating();
    farm["statistics"] = progressBy([](const std::string& key, const std::string& subKey) {
        return StatisticsManager::instance()->getStatistics(key, subKey);
    });
    farm["artikulUnlocked"] = unlockedArtikuls();
    farm["declinedEvents"] = user.getDeclinedGlobalEvents();
    farm["followed"] = followedInGame();
    farm["followers"] = uidsOf(UserController::instance()->getFollowersList());
    farm["wishes"] = stateOf(UserController::instance()->getWishData());
    farm["marketSlots"] = user.getMarketSlots();
    farm["market"] = stateOf(UserController::instance()->getSelfMarket());
    farm["train"] = stateOf(UserController::instance()->getSelfTrainData());
    // During a visit the current objects belong to the friend's farm, so the player's own are
    // taken from the saved ones. There may be none, and then the record goes without objects.
    const auto& objects = user.getIsUserFarm() ? user.getMapObjects() : user.getSavedMapObjects();
    if (!objects) return farm;
    // What he pulls out of the shop or the storage is on the farm when he has let go of it.
    for (const auto& [id, object] : *objects)
        if (id > 0 && object->getIsPlaced()) farm["objects"][std::to_string(id)] = stateOf(*object);
    return farm;
}

// Fills the keys that record() fills. A part added to one of them belongs in the other as well.
static json onServer(const json& record) {
    json farm;
    farm["callers"] = record.at("callers");
    farm["mine"] = record.at("mine");
    farm["orders"] = ordersOnServer(record);
    farm["fortune"] = record.at("fortune");
    for (const char* const key : {"level", "exp", "gold", "brilliants"}) farm[key] = record.at(key);
    // Zeros are dropped as in countsById(). If nothing remains, the key is missing here, while the
    // game has an empty object; the comparison of flattened paths treats these alike.
    for (const char* const key : {"resources", "artikulStorage", "collectionItems"})
        for (const auto& [id, count] : record.at(key).items())
            if (count != 0) farm[key][id] = count;
    for (const char* const key :
         {"achievements", "achievementRating", "artikulUnlocked", "declinedEvents", "followed", "followers"})
        farm[key] = record.at(key);
    const NQ::NQAmfCpp statistics = toAmf(record.at("statistics"));
    // Asks the server's statistics for the same keys as the game's, through the "value" member
    // that lies between key and subkey.
    farm["statistics"] = progressBy([&](const std::string& key, const std::string& subKey) {
        return statistics.at(key).at("value").at(subKey).intValue();
    });
    // A visitor holds his friend's requests, and hears of an event's end only when he is back.
    if (UserController::instance()->getIsUserFarm()) {
        for (const char* const key : {"globalEvent", "collectionItemRequests"}) farm[key] = record.at(key);
    }
    // The game's class reads the server's data, so that stateOf() applies the same time limits to
    // both sides.
    WishData wishes;
    wishes.updateFromData(toAmf(record.at("wishes")));
    farm["wishes"] = stateOf(wishes);
    MarketData market;
    market.updateFromData(toAmf(record.at("market")));
    farm["market"] = stateOf(market);
    farm["train"] = stateOf(TrainData(toAmf(record.at("train"))));
    farm["marketSlots"] = record.at("marketSlots");
    for (const json& description : record.at("objects")) {
        // A temporary object of the game's own type, so that stages, times and recipes are
        // levelled just as for those on the map.
        MapObjectDataBase object(toAmf(description));
        farm["objects"][std::to_string(object.objectId)] = stateOf(object);
    }
    return farm;
}

// Kept apart from record(), because the points may differ for a while without anything being
// wrong.
json points() {
    UserController& user = *UserController::instance();
    return {{"week", user.getLeagueData(RatingType::Week).value},
            {"eggs", user.getLeagueData(RatingType::Eggs).value}};
}

// An answer may set the game's clock back by a second. The server never goes back behind a command.
static bool isSame(const std::string& path, const json& ours, const json& theirs) {
    // Paths look like "/objects/12/readyAt/0". If one side has no such time, its value is null and
    // the tolerance does not apply.
    const bool areTimes =
        path.find("/readyAt/") != std::string::npos && ours.is_number() && theirs.is_number();
    // It works in one direction: 100 in the game and 101 on the server pass, 101 in the game and
    // 100 on the server do not.
    return ours == theirs || (areTimes && theirs.get<int>() - ours.get<int>() == 1);
}

std::string differencesFrom(const json& record) {
    const json farmInGame = farm::record();
    const json farmOnServer = onServer(record);
    // The cheap way out. Unequal documents may still turn out the same below, and the result is
    // then empty as well.
    if (farmInGame == farmOnServer) return {};
    // Flattening gives one entry for each leaf, named by its path. An empty object or list becomes
    // null.
    const json game = farmInGame.flatten();
    const json server = farmOnServer.flatten();
    // The paths of both sides together, so that something is found even if only one side has it.
    // The set also gives the report a steady order.
    std::set<std::string> paths;
    for (const json* const side : {&game, &server})
        for (const auto& [path, value] : side->items()) paths.insert(path);

    constexpr int kMostNamed = 8;
    std::string differences;
    int count = 0;
    for (const std::string& path : paths) {
        // A missing path reads as null, so it equals an empty object or list on the other side.
        const json ours = game.value(path, json());
        const json theirs = server.value(path, json());
        // The order of the tests matters: equal values are not counted, and differences beyond the
        // eighth are counted but not named.
        if (isSame(path, ours, theirs) || ++count > kMostNamed) continue;
        const auto told = [](const json& value) { return value.is_null() ? "none" : value.dump(); };
        // The first character of a path is its slash, which is cut off.
        differences += (differences.empty() ? "" : "; ") + path.substr(1) + " is " + told(ours) +
                       " in the game and " + told(theirs) + " on the server";
    }
    // With eleven differences, eight are named and the text ends in "and 3 more".
    if (count > kMostNamed) differences += "; and " + std::to_string(count - kMostNamed) + " more";
    return differences;
}

}
