/*
 * Holds the player's train: takes over newer data, offers to share a full train and starts the
 * building of the station.
 */
#include "Classes/GameData/DataHolder.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

static bool isFull(const TrainData& train) {
    return std::all_of(train.boxes.begin(), train.boxes.end(), [](const TrainBox& box) { return box.done; });
}

bool UserController::checkIsFullTrain() const { return isUserFarm_ && isFull(own_.train); }

void UserController::updateTrainData(const NQAmfCpp& record) {
    // all_of is true for a train without boxes, hence the second condition.
    if (checkIsFullTrain() && !own_.train.boxes.empty()) {
        FacebookShareController::instance()->share(ShareFullTrain, "", ShareAsksPlayer);
    }
    const TrainData train(record);
    // A train that arrives before the current one leaves is outdated and dropped.
    if (train.arriving < own_.train.leaving) return;
    own_.train = train;
    notifyObservers<TrainProtocol>(&TrainProtocol::updateTrain);
}

void UserController::buildStation() {
    const NQAmfCpp* const settings = DataHolder::instance()->trainSettings;
    if (!settings) return;
    // A moment, not a span: 1000 + 600 gives 1600.
    own_.train.buildingTime = serverTime_ + settings->at("repairTime").intValue();
    notifyObservers<TrainProtocol>(&TrainProtocol::buildStation);
}
