/*
 * Lays out one to three rewards as pictures and credits them in two steps. init applies things at
 * once and leaves the rest to flyOff, or to creditUnseen if the window goes without a flight. Both
 * walk through rewards_, so clearing that list is what keeps a set that isn't new from being paid
 * again.
 */
#include "Classes/Bank/BankRewardDrop.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

#include <cstddef>

using engine::Point;

// In widths of the screen. None for a number that can't be shown.
static std::vector<Point> placesFor(std::size_t rewards) {
    if (rewards == 1) return {Point{0, 0}};
    if (rewards == 2) return {{-0.07f, 0}, {0.07f, 0}};
    // A triangle around the centre: on a screen 1000 wide the pictures stand at (-100, -58), (100,
    // -58) and (0, 116).
    if (rewards == 3) return {{-0.1f, -0.058f}, {0.1f, -0.058f}, {0, 0.116f}};
    return {};
}

static bool isThing(const GameBonus& reward) {
    return reward.getType() == BonusCreator::BONUS_ARTIKUL ||
           reward.getType() == BonusCreator::BONUS_RESOURCE;
}

void BankRewardDrop::showDrop(int rewardId, bool isNew) {
    if (existing()) existing()->getDrop();
    BankRewardDrop* const window = instance();
    showOrDiscard(window, window->init(rewardId, isNew));
}

bool BankRewardDrop::init(int rewardId, bool isNew) {
    if (!DataHolder::instance()->artikuls) {
        reportError("artikulsAmf is NULL");
        return false;
    }
    // An id without a set yields an empty list, which is refused below for want of places.
    rewards_ = BankPlatform::instance()->getBonusesForId(rewardId);
    const std::vector<Point> places = placesFor(rewards_.size());
    if (places.empty()) {
        reportError("Incorrect bonuses count!");
        return false;
    }
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        const GameBonus& reward = *rewards_[i];
        // The empty sprite stands in for a missing one, so pictures_ keeps the same indices as
        // rewards_.
        pictures_.push_back(
            addTo(this, orEmptySprite(reward.getDropSprite(false)), at(places[i] * NQDefine::width())));
        if (isNew && isThing(reward)) reward.applyToUser();
    }
    // Only after the loop, which still needs the rewards for their pictures.
    if (!isNew) forgetRewards();
    return true;
}

void BankRewardDrop::creditUnseen() {
    for (const auto& reward : rewards_) {
        // Things are skipped because init has applied them.
        if (!isThing(*reward)) reward->applyToUser();
    }
}

void BankRewardDrop::flyOff() {
    for (std::size_t i = 0; i < rewards_.size(); ++i) {
        pictures_[i]->setVisible(false);
        rewards_[i]->showDrop(pictures_[i]->getPosition(), {});
    }
}
