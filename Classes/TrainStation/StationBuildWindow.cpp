#include "Classes/TrainStation/StationBuildWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/TrainStation/TrainSettings.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

using engine::Point;

static Money repairPrice(bool isAlterPrice) {
    return trainPrice(isAlterPrice ? "repairAlterPrice" : "repairPrice");
}

StationBuildWindow::StationBuildWindow() {
    initWithSize(1640, 902);
    setTitle(phrase("train_station"));
    const auto [width, height] = getContentSize();
    addLabel(this, centered(phrase("station_build_desc")), Font::Description, at(0, height * 0.35f), width);

    const bool hasMain = UserController::instance()->getLevel() >= trainSetting("levelMin") &&
                         repairPrice(false).getCount() > 0;
    const bool hasAlter = repairPrice(true).getCount() > 0;
    if (hasMain != hasAlter) {
        addStation({width * 0.1f, height * 0.1f});
        addOffer(hasMain ? MainPrice : AlterPrice, {0, height * -0.3f});
        return;
    }
    addStation({width / -4.5f, 0});
    if (hasMain) addOffer(MainPrice, {width / 6, height * 0.1f});
    if (hasAlter) addOffer(AlterPrice, {width / 6, height * -0.15f});
    if (hasMain) addDuration({width / 6, height * -0.3f});
}

void StationBuildWindow::addStation(Point position) {
    station_ = SkeletAnimation::create("station_3st_6x17");
    if (!station_) return;
    station_->playAnimation("default", false);
    station_->isPaused = true;
    station_->setScale(byDevice(0.8f));
    station_->setCascadeOpacityEnabled(true);
    addTo(this, station_, at(position));
}

void StationBuildWindow::addOffer(Offer offer, Point position) {
    const Money price = repairPrice(offer == AlterPrice);
    const std::string caption =
        priceText(price) + "  " + phrase(price.isGold() ? "station_build_gold" : "station_build_brill");
    addButton(this, &StationBuildWindow::onClick, batch, "settings_btn.png", caption, at(position))
        ->setTag(offer);
}

void StationBuildWindow::addDuration(Point position) {
    const std::string duration = Utils::getTimeStr(trainSetting("repairTime"), true);
    addLabel(this, centered(phrase("station_build_time", duration.c_str())), Font::Description, at(position),
             getContentSize().width / 2);
}

void StationBuildWindow::onClick(Node* button) {
    const bool isAlterPrice = button->getTag() == AlterPrice;
    const Money price = repairPrice(isAlterPrice);
    if (!ConfirmGoToBank::canPayElseOffer(price)) return;
    UserController::instance()->takeMoney(price);
    ServerConnection::instance()->repairTrain(isAlterPrice);
    UserController::instance()->buildStation();
    DropController::instance()->displayCostAnimationMoney(price, DropController::coordFromWindowNode(button),
                                                          nullptr);
    clcClose(button);
}

void StationBuildWindow::windowOpened() {
    if (station_) station_->isPaused = false;
    HeaderWindow::windowOpened();
}

void StationBuildWindow::clcClose(Node* sender) {
    if (station_) station_->isPaused = true;
    HeaderWindow::clcClose(sender);
}
