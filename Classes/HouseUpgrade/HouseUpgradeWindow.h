#pragma once

#include "Classes/Upgrade/UpgradeWindow.h"

#include <vector>

class UpgradeHouseItem;

// The levels of the house, and the achievement points that the next one needs.
class HouseUpgradeWindow : public UpgradeWindow {
public:
    // Makes one for that house and opens it.
    static void openFor(int houseObjectId);
    void initForObject(int houseObjectId);
    void updateWindow() override;
    // The achievements' button pulses while a reward is waiting.
    void checkNewAchievments();

    void onButtonCLick(Node* sender) override;
    void onAchievCLick(Node* sender);

private:
    void addCards(int count);
    void showPoints(int need, bool isTopLevel);

    ButtonText* achievementsButton_ = nullptr;
    std::vector<UpgradeHouseItem*> cards_;
};
