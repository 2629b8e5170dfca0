/*
 * Shows a full train's reward in a window that waits its turn in Occasions. await holds the raw
 * record and parses it only when called back; show keeps the parsed copy that flyOff needs later.
 */
#include "Classes/TrainStation/TrainRewardWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/Resource.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/TrainStation/TrainStation.h"

void TrainRewardWindow::show(const TrainData::Reward& reward) {
    // A reward that comes while the window is open is dropped, not queued.
    if (existing()) return;
    TrainRewardWindow* const window = instance();
    window->reward_ = reward;
    addLabel(window, centered(phrase("train_left_full")), Font::Caption, at(0, byDevice(200)),
             byDevice(1500));
    addLabel(window, TrainStation::rewardText(reward), Font::Default, at(0, 0))->setScale(1.5f);
    showOrDiscard(window);
}

void TrainRewardWindow::await(const NQ::NQAmfCpp& reward) {
    Occasions::instance()->await(Promise{Occasion::TrainReward, reward},
                                 [reward] { show(TrainData::Reward(reward)); });
}

void TrainRewardWindow::flyOff() {
    if (reward_.hasResource())
        DropController::instance()->displayDropResource({reward_.resourceId, reward_.resourceAmount}, {}, 0);
}
