/*
 * Takes the game server's replies apart and passes the results to the parts of the game that wait
 * for them. parseSq compares a reply's tag with those set by the requests and calls the matching
 * callback, which boils the reply down to a result for a singleton. The callbacks differ in what a
 * missing status means, so look at that case in each one. catchUp sends a request of its own,
 * whose tag parseSq takes as the sign that the game has caught up.
 */
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Market/Market.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Network/ReconnectProtocol.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/UserController.h"

#include <utility>

using NQ::NQAmfCpp;

static constexpr const char* kTimeTag = "time";

// Empty means that the reply has no status, which is not the same as the status 0. Some callers
// compare the result directly: empty == 1 is false, but empty != 0 is true.
static std::optional<int> readStatus(const NQAmfCpp& reply) {
    const NQAmfCpp& data = reply.at("data");
    if (!data.isSet("status")) return std::nullopt;
    return data.at("status").intValue();
}

static void buyMarketItemCallback(const NQAmfCpp& reply) {
    if (const auto status = readStatus(reply)) return Market::onBuyItemComplete(*status == 1);
    LoadingCircle::hide();
    Market::forgetPurchase();
}

static void helpFriendWithTreeCallback(const NQAmfCpp& reply) {
    const auto status = readStatus(reply);
    status ? GameLogic::instance()->showHelpWithTreeResult(*status != 0) : LoadingCircle::hide();
}

static void minigameStarted(const NQAmfCpp& reply) {
    MinigameManager::instance()->setCurrentGameParams(reply.at("data"), true);
}

static void onFortuneReward(const NQAmfCpp& reply) {
    const NQAmfCpp& data = reply.at("data");
    if (data.isSet("reward")) FortuneData::instance()->setWinReward(data.at("reward"));
}

static void cancelCollectionItemWishCallback(const NQAmfCpp& reply) {
    LoadingCircle::hide();
    // With rs 1, a missing status counts as done: rs 1 alone gives true, rs 1 with the status 0
    // gives false.
    if (!reply.isSet("rs")) return;
    // A refusal is confirmed like any command, with the status 0.
    const bool isDone = reply.at("rs").intValue() == 1 && readStatus(reply) != 0;
    UserController::instance()->onCancelCollectionItemRequestComplete(isDone);
}

static void sendCollectionItemCallback(const NQAmfCpp& reply) {
    LoadingCircle::hide();
    UserController& user = *UserController::instance();
    if (const auto status = readStatus(reply)) {
        user.onSendCollectionItemComplete(*status == 1);
    } else {
        user.forgetSentCollectionItem();
    }
}

static void inviteFriendToFabricCallback(const NQAmfCpp& reply) {
    // Here a missing status counts as a failure.
    GameLogic::instance()->inviteFriendToFabricComplete(readStatus(reply) == 1);
}

void ServerConnection::completeTrainFriendBoxOrderCallback(const NQAmfCpp& reply) {
    const auto status = readStatus(reply);
    // Taken before the status is checked, so that a reply without one resets the field too.
    const int boxId = std::exchange(pendingTrainBoxId_, 0);
    if (!status) return LoadingCircle::hide();
    if (TrainStation* const station = TrainStation::existing())
        station->completeBoxCallback(boxId, *status == 1);
    // The circle stays until the farm is there as it is now.
    if (reply.at("data").isSet("hasLeft")) return getUserInfo(UserController::instance()->getUid());
    GameLogic::instance()->completeTrainBoxResult(boxId, *status == 1);
}

void ServerConnection::catchUp() {
    // Else a login is on its way, which tells the time.
    if (!isConnectedToTovan_ || !lockExpMoneyResourcesServerUpdate_) return;
    sendingBuffer_.excusePause();
    sendingBuffer_.waitWithTimeoutCheckerForReconnectTime();
    // For what is still on its way the server counts from another time than the game has.
    if (!isIdle()) return askForRecord();
    // Hidden again in parseSq when the reply arrives. The tag differs from the command's name,
    // which keeps that reply out of the getUserInfo branch.
    LoadingCircle::show();
    // Every answer has it. What else is new comes in events.
    request("getUserInfo", kTimeTag, {{"uid", std::to_string(UserController::instance()->getSelfUid())}});
    sendMessage();
}

// The branches don't return, so the withdrawn wishes at the end are handled for every message,
// whatever its tag, and after its callback.
void ServerConnection::parseSq(const std::string& tag, const NQAmfCpp& message) {
    if (tag == kLoginTag) reportConnectionMetric();
    if (tag == kTimeTag) {
        LoadingCircle::hide();
        ObserversContainer<ReconnectProtocol>::notify(&ReconnectProtocol::onCaughtUp);
    }
    if (tag == "getUserInfo") getUserInfo(message.at("user"));
    if (tag == "getMyInfo") {
        LoadingCircle::hide();
        userInfo(message.at("user"));
    }
    if (tag == "buyMarketItem") buyMarketItemCallback(message);
    if (tag == "completeTrainFriendBoxOrder") completeTrainFriendBoxOrderCallback(message);
    if (tag == "helpFriendWithTree") helpFriendWithTreeCallback(message);
    if (tag == "minigameStart") minigameStarted(message);
    if (tag == "tryFortuneGame") onFortuneReward(message);
    if (tag == "cancelCollectionItemWish") cancelCollectionItemWishCallback(message);
    if (tag == "sendCollectionItems") sendCollectionItemCallback(message);
    if (tag == "inviteFriendToFabric") inviteFriendToFabricCallback(message);
    // The command that it answers has no tag.
    GameLogic::instance()->undoGrantedWishes(message.at("withdrawnWishes"));
}
