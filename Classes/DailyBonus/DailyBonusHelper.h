#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <utility>
#include <vector>

class GameBonus;

// The server's offer of a bonus for coming back day after day.
class DailyBonusHelper : public NQSingleton<DailyBonusHelper> {
public:
    using BonusPtr = std::shared_ptr<GameBonus>;

    // Also puts the chest on the player's own farm.
    void processAmf(const NQ::NQAmfCpp& offer);
    void fillBonusItemsFromAmf(const NQ::NQAmfCpp& bonusData);
    void fillLostBonuses(const NQ::NQAmfCpp& bonusDataLost);
    bool hasOffer() const { return hasOffer_; }
    void clearOffer() { hasOffer_ = false; }
    // Tells the server.
    void takeDailyBonus();

    // What is in the box that the player picks, and what he then sees in the others. Any may be null.
    BonusPtr getGivenBonus() const { return givenBonus_; }
    const std::vector<BonusPtr>& getLostBonuses() const { return lostBonuses_; }

    // In the row of days with a login.
    ACCESSORS(int, Day, day_)
    // What the last of them pays on top.
    ACCESSORS(BonusPtr, BrillBonus, brillBonus_)

private:
    BonusPtr givenBonus_;
    std::vector<BonusPtr> lostBonuses_;
    bool hasOffer_ = false;
    int day_ = 1;
    BonusPtr brillBonus_;
};
