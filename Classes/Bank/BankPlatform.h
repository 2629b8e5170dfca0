#pragma once

#include "Classes/GameData/GameBonus.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <vector>

// What the bank offers for money.
class BankPlatform : public NQSingleton<BankPlatform> {
public:
    using Bonuses = std::vector<std::shared_ptr<GameBonus>>;

    void setBonuses(const NQ::NQAmfCpp& bankRewards);
    // What comes with an offer on top.
    const Bonuses& getBonusesForId(int offerId) { return bonuses_[offerId]; }

private:
    std::map<int, Bonuses> bonuses_;
};
