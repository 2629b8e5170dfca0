#pragma once

#include "Classes/Bank/BankPlatform.h"
#include "Classes/Bank/GiftWindow.h"
#include "NQ/NQSingleton.h"

#include <vector>

// Shows the bonus set that came with a purchase. Things are the player's at once, money when it has flown.
class BankRewardDrop : public GiftWindow, public NQSingleton<BankRewardDrop> {
public:
    // One that is still shown is handed out first. What isn't new is his already.
    static void showDrop(int rewardId, bool isNew = true);
    // It goes on showing them, and pays nothing.
    void forgetRewards() { rewards_.clear(); }

private:
    using GiftWindow::init;
    bool init(int rewardId, bool isNew);
    void flyOff() override;
    void creditUnseen() override;

    BankPlatform::Bonuses rewards_;
    std::vector<engine::Sprite*> pictures_; // one for each
};
