#pragma once

#include "Classes/Upgrade/UpgradeWindow.h"

#include <map>
#include <vector>

// A factory's stars, what each of them gives, and what the next one needs.
class ManufactureUpgradeWindow : public UpgradeWindow {
public:
    void initForObject(int factoryObjectId);
    void updateWindow() override;

    // Leads to the requirements, or to the house while that is too small.
    void onButtonCLick(Node* sender) override;
    void onHouseUpgrade() { clcClose(this); }

private:
    struct Star {
        Node* lit;
        Node* dark;
        UpgradeCard* card;
    };

    void addStars(const MapObjectDataBase& record);

    std::vector<Star> stars_;
    // For the next star.
    std::map<int, int> neededResources_;
    int neededTime_ = 0;
    int neededHouseLevel_ = 0;
};
