#pragma once

#include "Classes/Upgrade/UpgradeCard.h"

// The card of a house level: its picture, and the points that it needs or a tick.
class UpgradeHouseItem : public UpgradeCard {
public:
    // For the step from that item to the next. The arrow points at the following card.
    static UpgradeHouseItem* create(int artikulId, int index, bool arrow);
    void initWithData(int artikulId, int index, bool arrow);

    int getHouseLevel() const { return houseLevel_; }
    int getAchievCount() const { return achievCount_; }
    void setIsActive(bool reached) override;

private:
    int houseLevel_ = 0;
    int achievCount_ = 0;
    // Null on an empty card.
    Node* pointsLabel_ = nullptr;
    Node* pointsIcon_ = nullptr;
    Node* tick_ = nullptr;
};
