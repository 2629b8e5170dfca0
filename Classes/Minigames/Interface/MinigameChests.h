#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GameData/Resource.h"
#include "NQ/NQSingleton.h"

#include <vector>

// Six chests, of which the player opens as many as he has won. Whichever he taps holds the next reward.
class MinigameChests : public HeaderWindow, public NQSingleton<MinigameChests> {
public:
    static bool show(const std::string& type);
    using HeaderWindow::init;
    // False for a type without a description.
    bool init(const std::string& type);

    void onChestClick(Node* button);
    void onButtonPressed(Node* button) { clcClose(button); }
    // Takes the rewards. Refused while a chest is still to be opened.
    void clcClose(Node* sender) override;

private:
    void addChest(int place);
    void showReward(ScaleButton& button, const Resource& reward);
    void lockButtons(bool locked);

    std::string minigameType_;
    std::vector<Resource> rewards_; // one for each chest to open
    std::size_t opened_ = 0;
    bool chestsLocked_ = false;
    std::vector<ScaleButton*> chests_;
    ScaleButton* continueButton_ = nullptr;
};
