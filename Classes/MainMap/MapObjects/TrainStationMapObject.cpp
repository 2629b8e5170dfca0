/*
 * Shows the station, ends its repair when the time is up and picks the window for a tap. During a
 * repair a call every second compares the end time with the server's clock; paying to hurry moves
 * that end time into the past, and both ways meet in finishRepair. On a friend's farm the station
 * also carries the sign that asks for help.
 */
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/PulsingSign.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/TrainStation/StationBuildWindow.h"
#include "Classes/TrainStation/TrainSettings.h"
#include "Classes/TrainStation/TrainStation.h"
#include "Classes/TrainStation/TrainWait.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <utility>

void TrainStationMapObject::start() {
    const auto record = getObjectData();
    if (!record) return reportError("getObjectData() == NULL");
    playDefaultAnimation();
    // A buildingTime of 0 means that no repair was begun; otherwise it is the server time at which
    // the repair ends.
    if (record->getArtikulId() == trainSetting("stationStage2") && user().getTrainData().buildingTime > 0)
        callEvery(1, this, &TrainStationMapObject::updateBuildTime);
    AnimatedMapObject::start();
    updateNeedHelp();
}

void TrainStationMapObject::updateBuildTime() {
    if (user().getTrainData().buildingTime < serverTime()) finishRepair();
}

void TrainStationMapObject::repairTrainSpeedUp() {
    // One second back is enough: the test in updateBuildTime is strict, and a tap no longer takes
    // the repair for a running one.
    user().getTrainData().buildingTime = serverTime() - 1;
    ServerConnection::instance()->repairTrainSpeedUp();
    finishRepair();
}

void TrainStationMapObject::finishRepair() {
    // Setting the stage builds the station anew, which can drop the last other reference to this
    // object while the method still runs.
    const engine::Ref<TrainStationMapObject> hold(this);
    // Stops the check made every second, so that the repair is not finished twice.
    cancelCalls(this);
    MapController::instance()->setStationStage();
    if (user().getIsUserFarm())
        FacebookShareController::instance()->share(ShareStationBuilt, "", ShareAsksPlayer);
}

void TrainStationMapObject::onClick(engine::Touch* touch) {
    WindowManager& windows = *WindowManager::instance();
    if (TrainStation::canShowStation()) {
        AnimatedMapObject::onClick(touch);
        windows.addWindow(TrainStation::instance());
        return;
    }
    const int levelMin = trainSetting("levelMin");
    const int alterLevelMin = trainSetting("repairAlterPriceLevelMin");
    // The player needs the higher of the two levels. With levelMin 10 and an alter level of 0 the
    // message names 10; with an alter level of 12 it names 12.
    if (user().getLevel() < std::max(levelMin, alterLevelMin))
        return showNeededLevel(alterLevelMin >= 1 ? alterLevelMin : levelMin);
    if (!user().getIsUserFarm()) return;

    const TrainData& train = user().getTrainData();
    // With neither a repair nor a train on record the station is still to be built. During the
    // repair the tap opens the fan for this object, and after it the waiting window, if there is a
    // wait; otherwise the tap does nothing.
    if (train.buildingTime == 0 && train.arriving == 0) {
        windows.addWindow(StationBuildWindow::instance());
    } else if (serverTime() < train.buildingTime) {
        SowingFan::instance()->showForObject(getObjectId(), GrowProgress::kTrainStationSlot);
    } else if (TrainWait::isWaiting()) {
        windows.addWindow(TrainWait::instance());
    }
}

void TrainStationMapObject::showNeededLevel(int level) {
    const auto record = getObjectData();
    if (!record) return;
    // The object reaches up in columns and down in rows from its record: at 20, 40 with a size of
    // 5 by 4 the middle is 22, 38.
    const CellPlaceholder* const middle = MainMapModel::instance()->getPlaceholderAtPos(
        record->x + record->getWidth() / 2, record->y - record->getHeight() / 2);
    if (!middle) return;
    MapMessageController::instance()->showOneInTime(phrase("station_need_level", level), middle,
                                                    MessageTrainStation, true);
}

void TrainStationMapObject::updateNeedHelp() {
    showNeedHelp(!user().getIsUserFarm() && user().getTrainData().isAskingForHelp());
}

void TrainStationMapObject::showNeedHelp(bool show) {
    // The old sign goes first even when a new one follows, so repeated calls leave a single sign,
    // and hiding leaves the pointer null.
    if (Node* const icon = std::exchange(soldIcon_, nullptr)) icon->removeFromParent();
    if (!show) return;
    soldIcon_ = addTo(this, Node::create(), at(byDevice(-200), byDevice(80)));
    addPicture(addBatch(soldIcon_, "Interface"), "train_box_help_opened.png", at(0, 0));
    pulse(soldIcon_, byDevice(0.5f, 1, 2));
}
