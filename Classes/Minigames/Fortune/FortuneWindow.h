#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <vector>

class ButtonText;
class GameBonus;
class Money;
class SkeletAnimation;

// The thimble game: nine thimbles over the rewards on offer. What is won is the server's draw; the player's
// pick only decides which thimble shows it.
class FortuneWindow : public HeaderWindow, public NQSingleton<FortuneWindow> {
public:
    FortuneWindow();

    // While it isn't, the player can't close it.
    bool isIdleState() const { return !busy_; }
    // From a payment to the next set, also while the player picks a thimble.
    bool isTryUnderWay() const { return isTryUnderWay_; }

    void closeFortune(Node* sender);
    void clickOutsideWindow() override;
    void onInfo(Node* sender);
    void onPlay(Node* button);
    void onChange(Node* button);
    // The button's tag counts the thimbles from 1.
    void onThimbleClick(Node* button);

private:
    using Reward = std::shared_ptr<GameBonus>;
    // Numbered row by row from the top left.
    static constexpr int kThimbles = 9;

    // FortuneWindow.cpp: all around the board.
    void addHeader();
    void addBoardFrame(engine::Size size);
    void addStarsPlate(engine::Size size, engine::Point center);
    void addCountdown(float x, float width);
    void updateTimer();
    void updateWindow();
    void updateStarsPlate();
    void updateButtonLabels();
    void lockAllButtons(bool lock);
    void lockAllThimbles(bool lock);
    static bool tryTakeMoney(const Money& price, Node* button);

    // FortuneWindowBoard.cpp: the show, in the order of its steps.
    void createBoard(engine::Point center);
    void startShuffle();
    void shuffleProcess();
    void stopShuffle();
    void onShuffleStopped();
    void showThimbleSelection();
    void displayDropReward(int index);
    void showRestRewards(int picked, int winIndex);
    void hideAllRewards();
    void changeRewards();
    void changeProcess(int index);
    void onChangeComplete();
    void showAllRewards();

    void closeAllThimbles();
    void closeThimble(int index);
    void onThimbleClosed(int index);
    void openThimble(int index);
    void onThimbleOpened(int index);
    void showRewardAtIndex(const Reward& reward, int index);
    void cleanRewardSprites();

    engine::Point boardCenter_;
    std::vector<engine::Ref<engine::Sprite>> stars_;
    ScaleButton* infoButton_ = nullptr;
    ButtonText* playButton_ = nullptr;
    ButtonText* changeButton_ = nullptr;
    HtmlLabel* timerLabel_ = nullptr;
    SkeletAnimation* shuffleAnimation_ = nullptr;
    std::vector<SkeletAnimation*> thimbles_;
    std::vector<Reward> shownRewards_; // the set at the time of the pick
    std::vector<Node*> rewardHolders_; // one under each thimble
    int shownTime_ = -1;
    bool busy_ = false;
    bool played_ = false;
    bool isTryUnderWay_ = false;
};
