/*
 * Builds the shared parts of the event windows: panels, the title row with its countdown, and
 * rewards on plates. The countdown keeps an end in server time and works out the rest on each
 * tick, so late ticks do not add up to an error. When the time is over it closes the window
 * through clcClose, so a derived window's override runs too.
 */
#include "Classes/GlobalEvent/GlobalEventFrame.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/AtBig.h"

#include <algorithm>

GroupSprite9x* GlobalEventFrame::addPanel(engine::Size size, float x, float y) {
    // The skin leaves that much empty at its top, for a window's plank.
    constexpr float kEmpty = 56;
    // Half of the extra height goes into the position, which keeps the visible part centred on y.
    // A panel of 610 at 238 gets a skin of 666 at 266, whose top 56 are empty.
    return addSkin(this, Skin::Base, byDevice(size.width), byDevice(size.height + kEmpty),
                   atBig(x, y + kEmpty / 2).z(-5));
}

void GlobalEventFrame::addTitleAndCountdown(int seconds, const char* hintPhrase) {
    setTitle(phrase("global_event"));
    const float share = 0.18f * innerSize.width;
    const float left = -innerSize.width / 2;
    const float y = titleLabel->getPosition().y;
    timePlank_ = FarmHeaderBase::createAtBatch(batch.get(), share + frameMargin);
    placePlank(*timePlank_, at(left, y).whole().anchor(0, 0.5f));
    // The title's plank gives up the room that the time plank takes on the left.
    header->setLength(header->getLength() - share - frameMargin);
    placePlank(*header, at(left + share + 1.5f * frameMargin, y).whole().anchor(0, 0.5f));
    titleLabel->setPosition(titleLabel->getPosition() + engine::Point{share / 2, 0});

    const Placement place = at(left + share / 2, y);
    timeLabel_ = addLabel(this, "", Font::Default, place);
    endTime_ = serverTime() + seconds;
    // Called once directly, so that the text does not wait a second for the first tick.
    remainTimeUpdater();
    callEvery(1, this, &GlobalEventFrame::remainTimeUpdater);
    addTo(buttonsController, HintButton::createAsPhrase(timeLabel_, hintPhrase, false, kHintPriority), place);
}

void GlobalEventFrame::remainTimeUpdater() {
    const int remainingTime = secondsUntil(endTime_);
    if (remainingTime < 1) return clcClose(this);
    timeLabel_->setString(inlinePicture("timer_icon.png") + Utils::getTimeStrCompact(remainingTime, false));
}

void GlobalEventFrame::putOnPlate(engine::Sprite* plate, const BoxRewardRect& reward) {
    const float width = plate->getContentSize().width;
    plate->setCascadeOpacityEnabled(true);
    addTo(plate, reward.node, at(middleOf(plate)));
    // The shop's pictures are larger than the plate, and those made for a line of text are lost on it.
    const engine::Size size = reward.node->getContentSize();
    const float side = std::max({size.width, size.height, 1.0f});
    // The longer side ends between 0.42 and 0.85 of the plate's width. On a plate of 100, a
    // picture of 200 gets the scale 85 / 200 = 0.425, and one of 20 gets 2.1. The lower bound of 1
    // for the side prevents a division by zero.
    reward.node->setScale(std::clamp(side * reward.node->getScale(), 0.42f * width, 0.85f * width) / side);
    // The hint belongs to buttonsController and not to the plate, so it takes the plate's position
    // and needs a scale of its own.
    addTo(buttonsController, reward.hint, at(plate->getPosition()))->setScale(0.7f * width / side);
}
