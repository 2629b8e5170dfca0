/*
 * Derives rain, night and day from serverTime_ and envConfig_. isNight_ is the state last applied;
 * switchDayNight brings it up to date and says whether it changed, and the other methods compare
 * it with the clock.
 */
#include "Classes/Occasions/DayNightHold.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/UserController.h"

#include <cstdlib>
#include <optional>

// Rain, night and day.

bool UserController::isRainActive() const { return serverTime_ >= rain_.start && serverTime_ < rain_.till; }

RainDrop UserController::getNextRainDrop() const {
    float sum = 0;
    for (const RainDrop& drop : envConfig_.rainDrops) sum += static_cast<float>(drop.weight);
    int point = static_cast<int>(sum * static_cast<float>(std::rand() * 0x1p-31));
    // The points start at 0: the first drop has one more than its weight, the last one less.
    for (const RainDrop& drop : envConfig_.rainDrops) {
        // With weights 3 and 2 the points run from 0 to 4: 3 reaches 0 at the first drop, 4 leaves
        // 1 there and goes to the second.
        point -= drop.weight;
        if (point <= 0) return drop;
    }
    return {};
}

// The nights are the player's own also on a friend's farm.
bool UserController::hasNights() {
    const PersonalData* const player = getSelfPersData();
    return player && player->getLevel() >= envConfig_.nightMinLevel;
}

bool UserController::switchDayNight() {
    const bool wasNight = isNight_;
    isNight_ = hasNights() && envConfig_.checkIsNight(serverTime_);
    // A player below the level for nights is set to day and gets no change reported.
    return hasNights() && isNight_ != wasNight;
}

int UserController::getTimeBeforeDayChange() {
    // While isNight_ lags behind the clock the answer is 0.
    const bool isUpToDate = isNight_ == envConfig_.checkIsNight(serverTime_);
    return hasNights() && isUpToDate ? envConfig_.timeBeforeChange(serverTime_) : 0;
}

bool UserController::canShowNightTutor() {
    if (isNightShown_ || envConfig_.nightInterval == 0 || !isUserFarm_) return false;
    if (!getSelfPersData()) {
        report("persData == NULL");
        return false;
    }
    const int timeLeft = getTimeBeforeDayChange();
    // Only in the last minute of the day. A player without nights has 0 seconds left and fails
    // here too.
    return !envConfig_.checkIsNight(serverTime_) && timeLeft >= 5 && timeLeft <= 60 &&
           !TutorialManager::instance()->isActive();
}

bool UserController::getIsAllowSwitchDayNight() const {
    return Occasions::instance()->mayCome(Occasion::DayChange);
}

void UserController::setIsAllowSwitchDayNight(bool allow) {
    static std::optional<DayNightHold> hold;
    // Released first, so repeated calls never pile up holds.
    hold.reset();
    if (!allow) hold.emplace();
}
