/*
 * Shows the goods the coming train will ask for and sells its early arrival. The constructor lays
 * out the window and, on the player's own farm, starts the clock towards the arrival. Paying moves
 * the train's times in the shared data, then tells the map and the server, and closes the window.
 */
#include "Classes/TrainStation/TrainWait.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Subject.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/TrainStation/TrainSettings.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>
#include <cmath>

static constexpr int kHintPriority = 100;

TrainWait::TrainWait() : TrainWindow(phrase("train_arrival"), 13), arrivalTime_(train().arriving) {
    setSubject(this, isWaiting);
    addLabel(this, phrase("train_next_orders"), Font::Description, at(0, height * 0.25f));
    addGoods();
    const Money price = trainPrice("arriveSpeedUpPrice");
    addButton(this, &TrainWait::completeTrainClicked, batch, "settings_btn.png",
              price.getCountStr() + "  " + inlinePicture(currencyIcon(price)) + "  " +
                  phrase("train_want_now"),
              at(0, -height / 3));
    // On a friend's farm the clock stays empty and does not close the window.
    if (UserController::instance()->getIsUserFarm()) startCountdown(arrivalTime_);
}

void TrainWait::addGoods() {
    const float frameWidth = width * 0.7f;
    const float frameHeight = height / 3;
    const float y = std::trunc(frameHeight * -0.125f);
    addSkin(this, Skin::Frame, frameWidth, frameHeight, at(0, y).z(Skin::kFrameZOrder));
    const int count = static_cast<int>(train().boxes.size());
    if (count == 0) return;

    Batch* const icons = addBatch(this, "Icons");
    // Four boxes at 200 each in a frame of 1000 give a spacing of 200 and places at -300, -100,
    // 100 and 300. More boxes than fit are moved closer together. The division needs the return
    // above for a train without boxes.
    const int spacing = static_cast<int>(std::min(frameWidth, count * byDevice(200))) / count;
    int x = spacing / 2 - spacing * count / 2;
    for (const TrainBox& box : train().boxes) {
        if (const std::string name = resourceIcon(box.resourceId); !name.empty()) {
            const engine::Sprite* const icon = addPicture(icons, name, at(x, y));
            addTo(buttonsController, HintButton::createAsResource(icon, box.resourceId, kHintPriority),
                  at(x, y));
        }
        // Outside the test, so a good without an icon leaves its place empty.
        x += spacing;
    }
}

// At the second of arrival this is already false, and canShowStation takes over.
bool TrainWait::isWaiting() { return serverTime() < train().arriving; }

void TrainWait::completeTrainClicked(Node* button) {
    UserController& user = *UserController::instance();
    const Money price = trainPrice("arriveSpeedUpPrice");
    if (!ConfirmGoToBank::canPayElseOffer(price)) return;
    user.takeMoney(price);
    // Both times move by the same amount, so the stay keeps its length: with now at 900, 1000 to
    // 1600 becomes 900 to 1500.
    const int early = train().arriving - user.getServerTime();
    train().arriving -= early;
    train().leaving -= early;
    // The map is given the old arrival, which only arrivalTime_ still holds.
    MapController::instance()->changeTrainTime(arrivalTime_);
    ServerConnection::instance()->speedUpTrainArrive();
    DropController::instance()->displayCostAnimationMoney(price, DropController::coordFromWindowNode(button),
                                                          nullptr);
    clcClose(button);
}
