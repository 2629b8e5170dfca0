/*
 * Shows the countdown in the last minute before day or night changes, and sets off the change
 * itself. checkTime is the regular entry: it first lets switchInTime prepare or perform the
 * change, then shows, updates or hides the timer. The icon runs apart from that, as checkAnimation
 * hands itself on as the callback of each animation and so picks the next phase. hasNights_
 * remembers whether a change has ever been ahead, and with it whether there is anything to load.
 */
#include "Classes/MainMap/DayNightTimer.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/Friends.h"
#include "Classes/MainMap/DayChange.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "NQ/FormatString.h"

static constexpr int kMinute = 60;
// With so many seconds left, the sun gives way to the moon or the moon to the sun.
static constexpr int kTransitionTime = 30;
// With so many left, the map begins to make what it will show.
static constexpr int kPreparationTime = 5;

static constexpr const char* kDay = "phase_1";
static constexpr const char* kDusk = "phase_2";
static constexpr const char* kNight = "phase_3";
static constexpr const char* kDawn = "phase_4";

DayNightTimer* DayNightTimer::create(Batch* batch) {
    auto* const timer = engine::autoreleased(new DayNightTimer);
    timer->initialize(batch);
    return timer;
}

void DayNightTimer::initialize(Batch* batch) {
    frame_ = addPicture(this, batch, "night_timer_frame.png", at(0, 0).z(10));
    const float width = std::trunc(frame_->getContentSize().width);
    timeLabel_ = addLabel(this, "0:00", Font::Default, at(-width * 0.6f, 0).anchor(1, 0.5f).z(3));
    cropToWidth(addPicture(this, batch, "money_shape.png", at(-width * 0.4f, 0).anchor(0.975f, 0.5f)),
                std::trunc(width * 0.3f + timeLabel_->getContentSize().width));

    icon_ = SkeletAnimation::create("night_timer");
    if (icon_) {
        addTo(this, icon_, at(0, byDevice(-12)).z(5))->setScale(byDevice(1));
        icon_->playAnimation(kDay, false);
    }
    setVisible(false);
}

void DayNightTimer::setHint(Node* hint) {
    hint_ = hint;
    hint->setVisible(isVisible());
}

void DayNightTimer::checkTime() {
    // Without the server's time the seconds left mean nothing, so neither the switch nor the
    // countdown is tried.
    if (serverTime() == 0) return disappear();
    const int left = user().getTimeBeforeDayChange();
    if (left > 0) hasNights_ = true;
    switchInTime(left);
    if (left > 0 && left < kMinute) {
        // appear runs only while the timer is hidden, and may refuse. The two digits are set
        // apart, so 7 seconds read 0:07.
        if (isVisible() || appear(left)) timeLabel_->setString(formatString("0:%d%d", left / 10, left % 10));
        return;
    }
    disappear();
}

void DayNightTimer::switchInTime(int secondsLeft) {
    DayChange& change = *DayChange::instance();
    const bool isNear = secondsLeft <= kPreparationTime && user().getIsNightShown();
    // Too early, or at zero without leave to switch, anything already loaded is given up.
    if (!isNear || (secondsLeft == 0 && !user().getIsAllowSwitchDayNight())) return change.putOff();
    const bool isReady = !hasNights_ || change.prepare();
    // A long press that the player has begun would be broken off.
    const bool isTapping = MainMap::instance()->getCurClickedMapObject() != nullptr;
    // With 5 to 1 seconds left this only prepares. At zero, a change that isn't ready or meets a
    // held object waits for a later check.
    if (secondsLeft > 0 || !isReady || isTapping) return;
    MapController::instance()->switchDayNight();
    change.putOff(); // what it hasn't used
    // Asked anew, since the switch may leave no further change ahead.
    hasNights_ = user().getTimeBeforeDayChange() > 0;
}

// Not before the player's first night, unless its lesson can begin.
bool DayNightTimer::appear(int secondsLeft) {
    if (!user().getIsNightShown()) {
        if (!user().canShowNightTutor() || !Occasions::instance()->mayCome(Occasion::NightLesson))
            return false;
        TutorialManager::instance()->showNightTutor();
    }
    setVisible(true);
    // The hint stays hidden while the friends' window is open, though the timer itself appears.
    if (hint_ && !WindowManager::instance()->containsWindow(Friends::existing()))
        hint_.get()->setVisible(true);
    // A timer that first appears with 25 seconds left skips the transition and shows the coming
    // phase at once. With 50 left, the transition is still to come.
    isTransitionPlayed_ = secondsLeft <= kTransitionTime;
    checkAnimation();
    return true;
}

void DayNightTimer::disappear() {
    setVisible(false);
    if (hint_) hint_.get()->setVisible(false);
}

void DayNightTimer::checkAnimation() {
    const int left = user().getTimeBeforeDayChange();
    // Ends the chain of animations: no callback is set on this path, and appear starts it again.
    if (left > kMinute || left == 0) return disappear();
    if (!icon_) return;

    const bool isNight = user().getIsNight();
    const char* phase = isNight ? kNight : kDay;
    if (left <= kTransitionTime) {
        // By day, the first pass with at most 30 seconds left plays dusk and marks it as played,
        // so the next passes show night. By night, dawn and then day follow in the same way.
        const bool isOver = std::exchange(isTransitionPlayed_, true);
        phase = isNight ? (isOver ? kDay : kDawn) : (isOver ? kNight : kDusk);
    }
    if (icon_->getAnimationId() == phase) icon_->restartCache();
    icon_->playAnimation(phase, true, BoundCallCreator::create(this, &DayNightTimer::checkAnimation));
}
