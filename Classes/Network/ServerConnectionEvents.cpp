/*
 * Applies events from the server to the player's state and, where needed, to the map and open
 * windows. A batch enters at parseTovanMessages, and parseTovanMessage looks up the code of a
 * single event under "ec" in a table and calls its handler. Some handlers live here, others are
 * methods of singletons wrapped by handTo. Experience and money arrive as differences, whereas a
 * userInfo record brings totals.
 */
#include "Ads/AdManager.h"
#include "Classes/Alerts/AlertType.h"
#include "Classes/Bank/Gifts.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/BrillianceFactory/BrillianceFactoryManager.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/GameData/ById.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/LevelUp/NewLevels.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/MarketMapObject.h"
#include "Classes/Market/Market.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/TrainStation/TrainRewardWindow.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/User.h"
#include "NQ/NQSettings.h"

#include <algorithm>

using NQ::NQAmfCpp;
using Event = const NQAmfCpp&;

// For an event that goes whole to a singleton.
template <class Owner>
static auto handTo(void (Owner::*handler)(Event)) {
    // The singleton is fetched when an event arrives, so building the handler table calls no
    // instance().
    return [handler](Event event) { (Owner::instance()->*handler)(event); };
}

static void newOrder(Event event) { user().newOrder(event.at("slotId").intValue(), event.at("order")); }

static void courierOrder(Event event) { user().setCourierOrder(event); }

static void statisticUpdate(Event event) {
    StatisticsManager::instance()->setStatistics(event.at("code").toStr(), event.at("objectId").intValue(),
                                                 event.at("value").intValue());
}

// Money and experience come by events of their own.
static void fullTrainPaid(Event event) {
    // A reward of 300 money and 2 of a resource adds the 2 and raises TRAIN_INCOME by 300;
    // crediting the balance here as well would count the money twice.
    const TrainData::Reward reward(event.at("reward"));
    if (reward.hasResource()) user().addResource(reward.resourceId, reward.resourceAmount, true);
    StatisticsManager::instance()->addStatistics("TRAIN_INCOME", reward.money.getCount());
    TrainRewardWindow::await(event.at("reward"));
}

static void trainBoxFriendDone(Event event) {
    TrainData& train = user().getSelfTrainData();
    const int boxId = event.at("boxId").intValue();
    // The event may name a box that the train held now doesn't have, and then nothing is marked.
    if (train.haveBox(boxId)) train.getBoxById(boxId).setHelped(event.at("helper"));
    if (user().getIsUserFarm()) TrainStation::updateIfTrainStationOpened();
}

static void marketItemSoldEvent(Event event) {
    MarketItemData& item = *user().getSelfMarket().getItemInSlot(event.at("slotId").intValue());
    item.sold = true;
    item.updateFromAmf(event);
    // The sale is recorded wherever the player is; the window and the stall are refreshed only on
    // his own farm.
    if (!user().getIsUserFarm()) return;
    if (Market* const window = Market::existing()) window->updateScrollItems();
    if (MarketMapObject* const stall = MarketMapObject::getMarketMapObject()) stall->updateSoldMarket();
}

static void resourceDropEvent(Event event) { user().setResourceDrop(event); }

static void chestDrop(Event event) {
    user().setChestData(ChestData(event));
    MapController::instance()->createChest();
}

// updateExp takes a total, so the difference is added to what is held: 120 with a val of 15 gives
// 135.
static void expChange(Event event) { user().updateExp(user().getExp() + event.at("val").intValue()); }

static void moneyChange(Event event) {
    const int type = event.at("type").intValue();
    const int change = event.at("val").intValue();
    // Both balances go in as totals, so the one not concerned gets a change of 0. With 500 gold
    // and 20 brilliants, a val of 50 for gold gives 550 and 20.
    user().updateMoney(user().getMoneyGold() + (type == Money::Gold ? change : 0),
                       user().getMoneyBrilliant() + (type == Money::Brilliants ? change : 0));
}

static void ratingChange(RatingType type, Event event) {
    LeagueData& standing = user().getLeagueData(type);
    // Copied before the update, because standing refers to the stored league itself. An unchanged
    // start means the same week or season, where only the reload mark is needed.
    const int knownStart = standing.startTime;
    standing.update(event);
    LeagueUtils::instance()->getVariables(type).needsReload = true;
    if (standing.startTime == knownStart) return;
    // Otherwise a week that begins during play would stay locked, or run without a countdown.
    if (type == RatingType::Week) return LeagueTimer::run(type);
    // A season without eggs has no result of its own, and must not end with that of the one before.
    if (standing.startTime != 0)
        NQ::NQSettings::instance()->setObject({}, LeagueUtils::getLastEggLeagueRewardKey());
}

static void ratingWeekScore(RatingType type, Event event) {
    GameLogic::instance()->processLeagueResult(type, event, true);
    GameLogic::instance()->tryShowLeagueResult(type);
}

static void gift(Event event) { awaitGift(event, true); }

static void updateObject(Event event) {
    const NQAmfCpp& object = event.at("object");
    const NQAmfCpp& production = object.at("production");
    if (!production.isArray()) return;
    // Slots count from 1 and have text keys, so a production of three is read at "1", "2" and "3".
    for (int slot = 1; slot <= production.size(); ++slot) {
        const NQAmfCpp& product = production.at(std::to_string(slot));
        if (!product.isSet("harvestRatingEggs")) continue;
        RatingEggHandler::instance()->addRaitingEgg(object.at("id").intValue(), slot,
                                                    product.at("harvestRatingEggs").intValue());
    }
}

static void setFortuneRewards(Event event) {
    FortuneData::instance()->setRewards(event.at("rewards"), false);
}

static void newFortune(Event event) {
    FortuneData& fortune = *FortuneData::instance();
    // A repeated event leaves the running session and its rewards alone and puts no second
    // thimblerigger on the map.
    if (fortune.haveSession()) return;
    fortune.setSession(event.at("session"));
    setFortuneRewards(event);
    MapController::instance()->addThimblerigger(false);
}

static void removeFortune(Event) {
    // With the session cleaned, newFortune accepts the next one.
    FortuneData::instance()->cleanSession();
    MapController::instance()->removeThimblerigger();
}

static void onUserFollow(Event event) {
    if (!event.isSet("user")) return;
    // Looked up before the update, which may overwrite the flag. For a person not known yet there
    // is nothing to restore, and the event's data stands.
    PersonalData* const known = user().getFriendByUid(event.at("user").at("uid").toStr());
    const bool isFollowed = known && known->isFollowed();
    user().updatePersonalData(event.at("user"), PersonalTypeFollower);
    // That the player has just begun to follow him, or left him, may still be on its way to the server.
    if (known) known->setFollowed(isFollowed);
    user().dispatchUpdateFriends(PersonalTypeFollower);
}

static void onUserUnfollow(Event event) {
    PersonalData* const follower = user().getFriendByUid(event.at("userId").toStr());
    if (!follower) return;
    // Whether the player follows this person isn't touched.
    follower->setMyFollower(false);
    user().dispatchUpdateFriends(PersonalTypeFollower);
}

// An answer that comes earlier is to a wish in the same slot that the player has taken back.
static bool doesServerKnowWish(int slot) {
    const auto makesIt = [slot](const auto& request) {
        return request->at("rc").toStr() == "makeWishForResource" && request->at("slotId").intValue() == slot;
    };
    // If the player takes back the wish in slot 2 and makes another, the request for the new one
    // is still unconfirmed in the buffer, so an answer for slot 2 must mean the old one. An empty
    // slot has no wish to answer either.
    return user().getWishData().outgoing.contains(slot) &&
           std::ranges::none_of(ServerConnection::instance()->getSendingBuffer().getSendedBuffer(), makesIt);
}

static void updateOutgoingWishes(Event event) {
    // Entries are removed from a copy, because the event is const and the loop is still walking
    // its data. Those neither approved nor refused stay.
    NQAmfCpp news = event;
    forEachById(event.at("data"), [&news](int slot, const NQAmfCpp& wish) {
        const bool isAnswer = wish.isSet("approved") || wish.isSet("refused");
        if (isAnswer && !doesServerKnowWish(slot)) news["data"].unset(std::to_string(slot));
    });
    user().updateOutgoingWishes(news);
}

// Called for the newRain event and by userInfo for the rain in the environment. If the stored rain
// lasts till 1000, one starting at 900 or 1000 is dropped, while one starting at 1001 replaces it.
void ServerConnection::rainStarted(Event event) {
    const RainData rain(event);
    // One that goes on stays as it is, with the growth that it has already given.
    if (user().getRainData().till >= rain.start) return;
    user().setRainData(rain);
    MapController::instance()->addRain();
}

void ServerConnection::newLogin(Event) {
    BaseGameNode::instance()->showErrorAlert("Another device connected", AlertAnotherClient);
    disconnect();
    // A silent reconnect would throw the other device out again.
    stopAllReconnects();
}

// What this device may still open, the authorisation knows.
void ServerConnection::passEnded(Event) {
    // Unlike newLogin, which forbids reconnecting, this asks for a new connection right after
    // closing the old one.
    disconnect();
    LoadingCircle::hide();
    BaseGameNode::instance()->reconnect();
}

void ServerConnection::serverStop(Event) {
    cleanupBuffers();
    disconnect();
    BaseGameNode::instance()->showServerStopAlert();
}

void ServerConnection::parseTovanMessages(const NQAmfCpp& events, bool hasOutdatedRecord) {
    if (!events.isArray()) return;
    // When the record in the batch is out of date, it alone is left out, so that old totals don't
    // overwrite newer state; the other events still apply.
    const auto parse = [&](Event event) {
        if (!hasOutdatedRecord || event.at("ec").toStr() != "userInfo") parseTovanMessage(event);
    };
    // A keyed batch is walked by its pairs, since it need not have the indexes from 0 that a plain
    // row has.
    if (events.assocSize() > 0) {
        for (const auto& [key, event] : events) parse(event);
    } else {
        for (int i = 0; i < events.size(); ++i) parse(events[i]);
    }
}

void ServerConnection::parseTovanMessage(Event event) {
    // Built on the first call and kept. ratingChange and ratingWeekScore serve both leagues, as
    // bind_front fixes the type as their first argument.
    static const std::map<std::string, std::function<void(Event)>> handlers = {
        {"levelUp", awaitLevelUp},
        {"userInfo", handTo(&ServerConnection::userInfo)},
        {"newOrder", newOrder},
        {"newGuest", handTo(&UserController::addGuest)},
        {"courierJobDone", courierOrder},
        {"statisticUpdate", statisticUpdate},
        {"newTrain", handTo(&UserController::updateTrainData)},
        {"fullTrainPaid", fullTrainPaid},
        {"trainBoxFriendDone", trainBoxFriendDone},
        {"marketItemSold", marketItemSoldEvent},
        {"resourceDrop", resourceDropEvent},
        {"friendHelpedMeWithTree", handTo(&GameLogic::firendHelpedMeWithTree)},
        {"newLogin", handTo(&ServerConnection::newLogin)},
        {"passEnded", handTo(&ServerConnection::passEnded)},
        {"serverStop", handTo(&ServerConnection::serverStop)},
        {"chestDrop", chestDrop},
        {"newRain", rainStarted},
        {"dailyBonus", handTo(&DailyBonusHelper::processAmf)},
        {"expChange", expChange},
        {"moneyChange", moneyChange},
        {"ratingChange", std::bind_front(ratingChange, RatingType::Week)},
        {"ratingWeekScore", std::bind_front(ratingWeekScore, RatingType::Week)},
        {"ratingEggChange", std::bind_front(ratingChange, RatingType::Eggs)},
        {"ratingEggWeekScore", std::bind_front(ratingWeekScore, RatingType::Eggs)},
        {"artikulDrop", gift},
        {"updateObject", updateObject},
        {"newFortune", newFortune},
        {"removeFortune", removeFortune},
        {"newFortuneSuperGame", setFortuneRewards},
        {"newFortuneRewards", setFortuneRewards},
        {"bankReward", gift},
        {"updateIngoingWishes", handTo(&UserController::updateIngoingWishes)},
        {"updateOutgoingWishes", updateOutgoingWishes},
        {"collectionItemDrop", handTo(&UserController::processCollectionItemDrop)},
        {"newCollectionItemGift", handTo(&UserController::processNewCollectionItemGift)},
        {"newCollectionThank", handTo(&UserController::processNewCollectionThank)},
        {"userFollow", onUserFollow},
        {"userUnfollow", onUserUnfollow},
        {"fabricProductionStopped", handTo(&BrillianceFactoryManager::onFabricProductionStopped)},
        {"fabricProductionIsFinished", handTo(&BrillianceFactoryManager::onFabricProductionIsFinished)},
        {"fabricUsersBecameInactive", handTo(&BrillianceFactoryManager::onFabricUsersBecameInactive)},
        {"fabricUsersLeft", handTo(&BrillianceFactoryManager::awaitStoppedWindow)},
        {"videoBonus", handTo(&AdManager::onVideoBonus)},
    };
    // A code that isn't in the table is passed over without an error, so a new event has no effect
    // until it gets an entry.
    const auto handler = handlers.find(event.at("ec").toStr());
    if (handler != handlers.end()) handler->second(event);
}

// Sorts rewards into amounts by money type and by resource id. The maps are the caller's and
// aren't cleared first, and rewards with other names are skipped.
void ServerConnection::fillBonusItemsFromAmf(const NQAmfCpp& rewards, std::map<int, int>& money,
                                             std::map<int, int>& resources) {
    if (!rewards.isArray()) return;
    for (const auto& [key, reward] : rewards) {
        const std::string name = reward.at("name").toStr();
        const NQAmfCpp& data = reward.at("data");
        if (name == "changeMoney") {
            money.emplace(data.at("moneyType").intValue(), data.at("money").intValue());
        } else if (name == "changeResource") {
            resources.emplace(data.at("resourceId").intValue(), data.at("count").intValue());
        }
    }
}
