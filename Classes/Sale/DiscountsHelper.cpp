/*
 * Holds the period and the texts of an announcement, and decides whether to show it from the
 * server's time and a stored mark.
 */
#include "Classes/Sale/DiscountsHelper.h"

#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/FormatString.h"
#include "NQ/NQSettings.h"

void DiscountsHelper::initWithAmf(const NQ::NQAmfCpp& actionSettings) {
    if (actionSettings.isNull()) return;
    startTime_ = actionSettings.at("speedUpHarvestActionStartTime").intValue();
    endTime_ = actionSettings.at("speedUpHarvestActionEndTime").intValue();
    title_ = actionSettings.at("speedUpHarvestActionTitle").toStr();
    description_ = actionSettings.at("speedUpHarvestActionDescription").toStr();
}

// Both ends are excluded: a period from 100 to 200 is active from 101 to 199.
bool DiscountsHelper::isActionActive() const {
    const int now = serverTime();
    return startTime_ < now && now < endTime_ && !NQ::NQSettings::instance()->boolForKey(getActionMark());
}

void DiscountsHelper::markActionAsInactive() { NQ::NQSettings::instance()->setBool(true, getActionMark()); }

// The start time in the key lets a later action be announced afresh, and the uid keeps players
// apart.
std::string DiscountsHelper::getActionMark() const {
    return formatString("action_with_start_time_%d_marked_%d", startTime_,
                        UserController::instance()->getSelfUid());
}
