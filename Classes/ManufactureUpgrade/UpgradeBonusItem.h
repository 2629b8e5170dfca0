#pragma once

#include "Classes/Upgrade/UpgradeCard.h"

class Batch;

namespace NQ {
class NQAmfCpp;
}

// The card of what a factory's star gives. That of an unknown bonus is empty.
class UpgradeBonusItem : public UpgradeCard {
public:
    static UpgradeBonusItem* create(const NQ::NQAmfCpp& bonus, int level, int artikulId);
    void initWithData(const NQ::NQAmfCpp& bonus, int level, int artikulId);

private:
    // On a plate at the lower edge. The text moves left by half of that share of the icon's width.
    void addValue(Batch* batch, const std::string& text, const char* iconName, float gapShare);
    void addLevel(Batch* batch, int level);
};
