/*
 * Keeps the local state of the thimble game: settings, session, rewards on offer and the drawn
 * reward. Settings and session are filled from records, playGame and incStars then move the
 * session on, and cleanSession pays out and resets it.
 */
#include "Classes/Minigames/Fortune/FortuneData.h"

#include "Classes/GameData/GameBonus.h"
#include "Classes/Minigames/Fortune/SuperGameStars.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>
#include <string>
#include <utility>

using NQ::NQAmfCpp;

void FortuneData::setSettings(const NQAmfCpp& settings) {
    // An undefined record leaves the earlier settings in force.
    if (settings.isUndef()) return;
    levelMin_ = settings.at("levelMin").intValue();
    freeTryCooldown_ = settings.at("freeTryCD").intValue();
    tryPrice_ = Money(settings, "tryPrice");
    tryPriceStep_ = settings.at("tryPriceStep").intValue();
    newRewardsPrice_ = Money(settings, "newRewardsPrice");
    artikulId_ = settings.at("artikulId").intValue();
}

bool FortuneData::haveSession() const {
    return (haveRewards() || winReward_) && UserController::instance()->getSelfLevel() >= levelMin_;
}

void FortuneData::setSession(const NQAmfCpp& session) {
    freeTryTime_ = session.at("freeTryCD").intValue();
    paidTry_ = session.at("paidTry").intValue();
    superGame_ = session.at("isSuperGame").intValue() > 0;
    superGameStars_ = session.at("superGameStar").intValue();
    if (session.isSet("reward")) setWinReward(session.at("reward"));
    if (session.isSet("bonusTry")) bonusTry_ = session.at("bonusTry").intValue() > 0;
}

void FortuneData::cleanSession() {
    // First, so that a star leaves no bonus try to the next session.
    if (const Reward won = std::exchange(winReward_, nullptr)) won->applyToUser();
    setSession({});
    // Needed besides setSession, which keeps the bonus try when the record lacks it.
    bonusTry_ = false;
    rewards_.clear();
}

void FortuneData::setRewards(const NQAmfCpp& list, bool) {
    // Cleared before the check, so anything but an array empties the offer.
    rewards_.clear();
    if (!list.isArray()) return;
    for (const auto& [key, reward] : list) rewards_.push_back(BonusCreator::create(reward.at("bonus")));
}

Money FortuneData::getGamePrice() const {
    if (isFreeGame()) return {0, Money::Gold};
    // Each paid try raises the price: 10 with a step of 5 costs 20 after two.
    return {tryPrice_.getCount() + tryPriceStep_ * paidTry_, tryPrice_.getType()};
}

int FortuneData::getTimeForFreeAttempt() const { return std::max(0, freeTryTime_ - serverTime()); }

void FortuneData::playGame() {
    // The bonus try is used up first, so it neither starts the cooldown nor raises the price.
    if (bonusTry_)
        bonusTry_ = false;
    else if (isFreeGame())
        freeTryTime_ = serverTime() + freeTryCooldown_;
    else
        ++paidTry_;
    resetWinReward();
}

void FortuneData::setWinReward(const NQAmfCpp& reward) {
    winReward_ = BonusCreator::create(reward.at("bonus"));
}

void FortuneData::incStars() {
    bonusTry_ = true;
    if (++superGameStars_ < kStarsForSuperGame) return;
    // The count starts over, while superGame_ stays set until endSuperGame or a new session
    // record.
    superGameStars_ = 0;
    superGame_ = true;
}
