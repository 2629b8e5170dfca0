/*
 * Offers to let the courier rest or to wake him for a price, while a label counts the rest down.
 * Once no rest is left, updateTime closes the window, which can happen as early as in the
 * constructor; CourierDialog checks for that before showing it.
 */
#include "Classes/Courier/CourierRestWindow.h"

#include "Classes/Courier/CourierBubble.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using engine::Point;

CourierRestWindow::CourierRestWindow() {
    const engine::Size bubble = addBubble(phrase("courier_rest"))->getBubbleSize();
    // Made only to measure the button's background, since the layout needs its size before there
    // is a button.
    const auto [width, height] = makePicture(batch, "settings_btn.png")->getContentSize();
    timeLabel_ = addLabel(this, "123", Font::Default, at(bubble.width / 3, bubble.height / 2));
    const Point corner{bubble.width / -8,
                       bubble.height / 2 - timeLabel_->getContentSize().height - height / 2};
    createTextButton(phrase("courier_give_rest"), LetHimRest, corner);
    if (!DataHolder::instance()->courierSettings) {
        reportError("courierConfig is NULL!");
        return;
    }
    createMoneyTextButton(GameLogic::instance()->getCourierWakeUpPrice(), phrase("courier_wakeup"), WakeHim,
                          corner - Point{0, kButtonStep * height});
    updateTime();
    // With a step of 1.2 the top is 1.6 button heights. Below the first corner, 2.2 heights hold
    // one step and the whole second button.
    const float top = (kButtonStep + 2) * height / 2;
    const float bottom = std::min(-top, corner.y - (kButtonStep + 1) * height);
    setWindowRect({corner.x, bottom, width, top - bottom});
}

void CourierRestWindow::onClick(Node* button) {
    if (!button) return;
    if (button->getTag() != LetHimRest) {
        // If he cannot be woken the window stays open and no cost is shown.
        if (!GameLogic::instance()->courierWakeUp()) return;
        showCost(GameLogic::instance()->getCourierWakeUpPrice(), button);
    }
    clcClose(button);
}

void CourierRestWindow::updateTime() {
    if (!showTimeLeft(timeLabel_, "left", "courier_rest_time_mob",
                      UserController::instance()->getCourierRestTime()))
        clcClose(this);
}
