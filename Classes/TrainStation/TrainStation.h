#pragma once

#include "Classes/TrainStation/TrainData.h"
#include "Classes/TrainStation/TrainWindow.h"
#include "NQ/NQSingleton.h"
#include "engine/sprite/Sprite.h"

class ButtonText;
class ScaleButton;
class SkeletAnimation;

// Where the train's boxes are filled, by its owner or by a visiting friend, and the full train is sent off.
class TrainStation : public TrainWindow, public NQSingleton<TrainStation> {
public:
    TrainStation();

    // While the train stays; for a visitor only if a box asks for help.
    static bool canShowStation();
    // After a friend has helped. An open window keeps its place and the chosen box.
    static void updateIfTrainStationOpened();
    // What the full train pays, as a line with pictures.
    static std::string rewardText(const TrainData::Reward& reward);
    // For a dialog that may have outlived the window.
    static void completeBox(int boxId);
    // The box is filled, or the server has refused it. The reward flies from here.
    void completeBoxCallback(int boxId, bool success);
    // After the goods have left the storage.
    void updateStock() { updateCurOrderInfo(currentBoxId_); }

    void orderButtonClicked(Node* button);
    void completeOrderClicked(Node* button);
    void askForHelpClicked(Node* button);
    void completeTrainClicked(Node* button);
    void clcClose(Node* sender) override;

private:
    static constexpr int kNoBox = -1;

    void addBoxButtons();
    void addPanel();
    void addFullReward();
    void addSendButton();

    ScaleButton* buttonOf(int boxId) const; // null for none
    void updateCurOrderInfo(int boxId);
    void movePointerToOrder(const Node* button);
    void updateAllButtonsState();
    void addHelpersAvatar(ScaleButton& button, const TrainBox& box);
    void updateSendTrainState();
    void showHelp();

    void showBoxFilled(const TrainBox& box);
    void showFullReward();

    engine::Sprite* pointer_ = nullptr;
    HtmlLabel* infoLabel_ = nullptr;
    HtmlLabel* boxRewardLabel_ = nullptr;
    HtmlLabel* fullRewardLabel_ = nullptr; // on the own farm
    ScaleButton* completeButton_ = nullptr;
    ButtonText* askHelpButton_ = nullptr;
    ScaleButton* sendButton_ = nullptr;
    // The two looks of that button; the first holds the animation.
    engine::Ref<engine::Sprite> sendButtonSprite_;
    engine::Ref<engine::Sprite> sendButtonInactiveSprite_;
    SkeletAnimation* sendButtonAnimation_ = nullptr;
    int currentBoxId_ = kNoBox;
};
