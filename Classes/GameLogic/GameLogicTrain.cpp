#include "Classes/GameLogic/GameLogic.h"

#include "Classes/GameData/StatisticsManager.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/UserController/UserController.h"

#include <utility>

// While a dialog waited for the player, a friend may have filled the box, or the next train been announced.
static bool canFill(int boxId) {
    UserController& user = *UserController::instance();
    TrainData& train = user.getTrainData();
    if (!train.haveBox(boxId) || user.getServerTime() < train.arriving) return false;
    // Nobody tells a visitor of the next one.
    if (!user.getIsUserFarm() && user.getServerTime() > train.leaving) return false;
    const TrainBox& box = train.getBoxById(boxId);
    return !box.done && user.getResourceCount(box.resourceId) >= box.count;
}

void GameLogic::completeTrainBox(int boxId) {
    if (!canFill(boxId)) return;
    UserController& user = *UserController::instance();
    if (user.getIsUserFarm()) {
        ServerConnection::instance()->completeTrainBoxOrder(boxId);
        if (TrainStation* const window = TrainStation::existing()) window->completeBoxCallback(boxId, true);
        completeTrainBoxResult(boxId, true);
    } else {
        FacebookShareController::instance()->share(ShareHelpedFriendsTrain, "", ShareAsksPlayer);
        ServerConnection::instance()->completeTrainFriendBoxOrder(user.getUid(), boxId);
        LoadingCircle::show();
    }
}

void GameLogic::completeTrainBoxResult(int boxId, bool success) {
    LoadingCircle::hide();
    UserController& user = *UserController::instance();
    if (!success || !user.getTrainData().haveBox(boxId)) return;
    TrainBox& box = user.getTrainData().getBoxById(boxId);
    user.takeResource(box.resourceId, box.count);
    StatisticsManager& statistics = *StatisticsManager::instance();
    statistics.addStatistics("TRAIN_INCOME", box.money.getCount());
    statistics.addStatistics(user.getIsUserFarm() ? "TRAIN_MY_BOX_DONE" : "TRAIN_FRIEND_BOX_DONE", 1);
    if (TrainStation* const window = TrainStation::existing()) window->updateStock();
    // The station's window has marked the box and let its reward fly, unless it had closed by then.
    if (std::exchange(box.done, true)) return;
    user.addMoney(box.money);
    user.updateExp(user.getExp() + box.exp);
}
