/*
 * Keeps what minigames have in common: prices, attempts, reward tiers and drops not yet collected.
 * initWithAmf loads the fixed tables, and parseUserInfo and setGameParams then lay the player's
 * state over them, changing only what the record names. attempts_ decides the price of the next
 * game and can fall below zero. After a game setRewardCount turns the score into a number of
 * chests, and getRewardChests draws them from a stored seed.
 */
#include "Classes/Minigames/MinigameDescription.h"

#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

using NQ::NQAmfCpp;

MinigameDifficulty::MinigameDifficulty(const NQAmfCpp& record) : levelMin(record.at("levelMin").intValue()) {
    const NQAmfCpp& list = record.at("reward");
    for (int i = 0; i < list.size(); ++i) {
        rewards.push_back({list[i].at("resourceId").intValue(), list[i].at("minCount").intValue(),
                           list[i].at("maxCount").intValue(), list[i].at("weight").intValue()});
    }
}

std::unique_ptr<MinigameDescription>
MinigameDescription::minigameDescriptionWithType(const std::string& type) {
    if (type == MinigameMineDescription::getMinigameType())
        return std::make_unique<MinigameMineDescription>();
    // A new kind of game needs its branch above, and another in
    // MinigameBase::createMinigameWithType.
    reportError("Unknown minigame type passed to minigameDescriptionWithType");
    return nullptr;
}

// --- Reading ---

void MinigameDescription::initWithAmf(const NQAmfCpp& record) {
    const NQAmfCpp& artikuls = record.at("artikulIds");
    unbuiltArtikul_ = artikuls.at("unbuilt").intValue();
    buildingArtikul_ = artikuls.at("building").intValue();
    readyArtikul_ = artikuls.at("ready").intValue();
    buildPrice_ = Money(record, "buildPrice");
    speedUpPrice_ = Money(record, "speedUpPrice");
    buildTime_ = record.at("buildTime").intValue();
    minLevel_ = record.at("levelMin").intValue();
    rentMaxCount_ = record.at("rentMaxCount").intValue();
    moneyPriceBase_ = record.at("moneyPriceBase").intValue();
    moneyPriceMod_ = record.at("moneyPriceMod").intValue();
    moneyPriceType_ = record.at("moneyPriceType").intValue();

    const NQAmfCpp& goods = record.at("resourcePrice");
    for (int i = 0; i < goods.size(); ++i)
        resourcePrice_.push_back({goods[i].at("count").intValue(), goods[i].at("mod").intValue(),
                                  goods[i].at("resourceId").intValue()});

    const NQAmfCpp& offers = record.at("rentBundles");
    for (int i = 0; i < offers.size(); ++i) {
        rentBundles_.push_back({offers[i].at("rentCount").intValue(), offers[i].at("rentDuration").intValue(),
                                Money(offers[i], "rentPrice")});
    }
    // The smallest bundle comes first, and equal counts keep the order of the table.
    std::ranges::stable_sort(rentBundles_, {}, &AttemptBundle::count);

    const NQAmfCpp& tiers = record.at("rewardTiers");
    rewardTiers_.clear();
    for (int i = 0; i < tiers.size(); ++i)
        rewardTiers_.push_back({tiers[i].at("scoreMin").intValue(), tiers[i].at("scoreMax").intValue(),
                                tiers[i].at("chests").intValue()});
}

void MinigameDescription::parseUserInfo(const NQAmfCpp& record) {
    if (record.isSet("buildTime")) setBuildFinishTime(record.at("buildTime").intValue());
    // A list in the record replaces the old one whole, even when it is empty; without one the old
    // list stays.
    if (record.isSet("attemptsAdd")) {
        rentedAttempts_.clear();
        // dtime is a moment, kept here as the seconds left at this reading: 1000 at server time
        // 400 gives 600.
        for (const auto& [key, pack] : record.at("attemptsAdd"))
            rentedAttempts_.push_back(
                {pack.at("count").intValue(), pack.at("dtime").intValue() - serverTime()});
        std::ranges::stable_sort(rentedAttempts_, {}, &AttemptBundle::duration);
    }
    if (record.isSet("attempts")) attempts_ = record.at("attempts").intValue();
    if (record.isSet("regenTime")) setFreeAttemptTime(record.at("regenTime").intValue());
    if (record.isSet("drops")) {
        drops_.clear();
        for (const auto& [key, drop] : record.at("drops"))
            addDrop({drop.at("resourceId").intValue(), drop.at("count").intValue()});
    }
}

void MinigameDescription::setGameParams(const NQAmfCpp& record) {
    if (record.isSet("rseed")) rseed_ = record.at("rseed").intValue();
    if (record.isSet("rewardCnt")) rewardCount_ = record.at("rewardCnt").intValue();
    if (record.isSet("difficulty")) setDifficulty(record.at("difficulty").intValue());
}

// --- Attempts ---

int MinigameDescription::getCurrentAttemptsCount() {
    // Asking also refills: once the wait is over, a count of zero or less becomes
    // freeAttemptNumber. The price methods read attempts_ as it stands, so they see the refill
    // only after this call.
    if (attempts_ <= 0 && getTimeForFreeAttempt() == 0) attempts_ = freeAttemptNumber;
    return attempts_;
}

void MinigameDescription::useAttempt() {
    // Only the step from 1 to 0 starts the wait. Further attempts take the count to -1, -2 and so
    // on without putting off the free one.
    if (--attempts_ == 0) freeAttemptTime_ = serverTime() + freeAttemptCooldown;
}

int MinigameDescription::getTimeForFreeAttempt() const { return std::max(secondsUntil(freeAttemptTime_), 0); }

Money MinigameDescription::getAttemptMoneyPrice() const {
    if (attempts_ >= 1) return {0, Money::Gold};
    // The count is zero or less here, so the price climbs: a base of 10 and a mod of 5 give 10 at
    // 0, 15 at -1 and 20 at -2.
    return {moneyPriceBase_ - attempts_ * moneyPriceMod_, moneyPriceType_};
}

std::map<int, int> MinigameDescription::getAttemptResourcePrice() const {
    std::map<int, int> price;
    if (attempts_ >= 1) return price;
    for (const AttemptResourcePrice& good : resourcePrice_)
        price[good.resourceId] = good.count - attempts_ * good.mod;
    return price;
}

// --- Rewards ---

const MinigameDifficulty* MinigameDescription::getDifficultyByLevel(int level) const {
    // Levels count from 1, so level 1 is the first in the list; a level outside it gives null,
    // which the caller has to check.
    return level >= 1 && level <= std::ssize(difficulties) ? difficulties[level - 1].get() : nullptr;
}

void MinigameDescription::setRewardCount(int score) {
    // Both ends belong to a tier: with 0 to 9 for one chest and 10 to 19 for two, a score of 10
    // gives two. A score in no tier gives none.
    const auto reached = std::ranges::find_if(rewardTiers_, [score](const RewardTier& tier) {
        return tier.scoreMin <= score && score <= tier.scoreMax;
    });
    rewardCount_ = reached == rewardTiers_.end() ? 0 : reached->chests;
}

void MinigameDescription::getRewardChests(std::vector<Resource>& chests) const {
    const MinigameDifficulty* const difficulty = getDifficultyByLevel(difficulty_);
    if (!difficulty || difficulty->rewards.empty()) return;
    std::vector<int> weights;
    for (const RewardDescr& reward : difficulty->rewards) weights.push_back(reward.weight);

    // Set anew on each call, so that asking again draws the same chests.
    Utils::pseudoRandomBase = rseed_;
    for (int i = 0; i < rewardCount_; ++i) {
        // Each chest takes two draws, first the kind and then the count; another order would give
        // other chests for the same seed.
        const RewardDescr& reward = difficulty->rewards[Utils::getRandomIndexInArrayOfWeight(weights, true)];
        chests.push_back({reward.resourceId, Utils::getPseudoRandom(reward.minCount, reward.maxCount)});
    }
}

Resource MinigameDescription::getDropByIndex(int index) const {
    return index >= 0 && index < getDropsCount() ? drops_[index] : Resource();
}

void MinigameDescription::takeDrop() {
    // The others move up, so index 0 is again the next drop to collect.
    if (!drops_.empty()) drops_.erase(drops_.begin());
}
