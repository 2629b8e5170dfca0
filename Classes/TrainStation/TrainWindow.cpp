/*
 * Lays out the frame that the train's windows share and runs its clock. A derived constructor
 * calls startCountdown with a server time; updateTime then runs every second until no time is
 * left, when closeSoon stops it and closes the window. The train itself is not kept here but
 * fetched from UserController on each use.
 */
#include "Classes/TrainStation/TrainWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <cmath>

static constexpr int kHeaderTextZOrder = 500;

TrainWindow::TrainWindow(const std::string& caption, int thirtieths) : batch(addBatch(this, "Interface")) {
    const auto captionPlank = FarmHeaderBase::createAtBatch(batch, byDevice(1336));
    const auto timerPlank = FarmHeaderBase::createAtBatch(batch, byDevice(296));
    const float captionWidth = captionPlank->getContentSize().width;
    const float timerWidth = timerPlank->getContentSize().width;
    const int margin = marginOfFrame(batch);
    headerHeight = captionPlank->getContentSize().height;
    // One margin goes before, between and after the parts. With a margin of 10, a timer of 100, a
    // caption of 500 and a button of 60 the width is 700; the parts start at -340, -230 and 280,
    // and the last ends at 340, 10 short of the edge.
    width = std::trunc(4 * margin + captionWidth + timerWidth + closeButtonWidth(batch));
    height = std::trunc(width * thirtieths / 30);
    addSkin(this, Skin::Base, width, height, at(0, 0).z(Skin::kBaseZOrder));

    const float baseline = height / 2 - headerHeight - margin;
    const float timerLeft = margin - width / 2;
    const float captionLeft = timerLeft + timerWidth + margin;
    placePlank(*timerPlank, at(timerLeft, baseline).whole().anchor(0, 0));
    placePlank(*captionPlank, at(captionLeft, baseline).whole().anchor(0, 0));
    addCloseButton(this, batch, at(captionLeft + captionWidth + margin, baseline).whole().anchor(0, 0));

    const float textY = height / 2 - headerHeight / 1.8f;
    addLabel(this, caption, Font::Caption, at(0, textY).z(kHeaderTextZOrder));
    timerLabel_ =
        addLabel(this, "", Font::Default, at(timerLeft + timerWidth / 2, textY).z(kHeaderTextZOrder));
}

TrainData& TrainWindow::train() { return UserController::instance()->getTrainData(); }

void TrainWindow::startCountdown(int end) {
    endTime_ = end;
    // Must come before the first updateTime: if the time is already up, that call cancels the
    // repetition, which has to exist by then. The direct call also fills the clock without a
    // second's wait.
    callEvery(1, this, &TrainWindow::updateTime);
    updateTime();
}

void TrainWindow::updateTime() {
    const int left = secondsUntil(endTime_);
    if (left <= 0) return closeSoon();
    timerLabel_->setString(inlinePicture("timer_icon.png") + Utils::getTimeStrCompact(left, false));
    shrinkToFit(timerLabel_, byDevice(236));
}

void TrainWindow::closeSoon() {
    cancelCalls(this, &TrainWindow::updateTime);
    // The short delay lets the caller finish first, be it a click or, as in TrainStation, a
    // constructor. A window already closing is not closed again.
    if (!getIsClosing()) callLater(0.01f, this, &TrainWindow::clcClose, static_cast<Node*>(nullptr));
}
