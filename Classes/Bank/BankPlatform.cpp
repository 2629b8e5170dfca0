#include "Classes/Bank/BankPlatform.h"

void BankPlatform::setBonuses(const NQ::NQAmfCpp& bankRewards) {
    for (const auto& [key, offer] : bankRewards) {
        Bonuses bonuses;
        const NQ::NQAmfCpp& items = offer.at("bonusItems");
        for (int i = 0; i < items.size(); ++i) {
            // There may be newer kinds than this game knows.
            if (auto bonus = BonusCreator::create(items[i].at("bonus"))) bonuses.push_back(std::move(bonus));
        }
        bonuses_[offer.at("id").intValue()] = std::move(bonuses);
    }
}
