#pragma once

#include "Classes/GameLogic/Money.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <vector>

class GameBonus;

// What the thimble game knows outside its window. The server keeps an account of its own.
class FortuneData : public NQSingleton<FortuneData> {
public:
    using Reward = std::shared_ptr<GameBonus>;

    void setSettings(const NQ::NQAmfCpp& settings);
    int getThimbleriggerArtikulId() const { return artikulId_; }

    // A session lasts while there is something to win or to take, and counts from the game's level on.
    bool haveSession() const;
    // The bonus try and the drawn reward stay as they are unless the record names them.
    void setSession(const NQ::NQAmfCpp& session);
    // The player gets what he has won and not taken.
    void cleanSession();

    // Sets what is on offer. Rewards of unknown kinds are null.
    void setRewards(const NQ::NQAmfCpp& list, bool /*unused*/);
    std::vector<Reward> getRewards() const { return rewards_; }
    bool haveRewards() const { return !rewards_.empty(); }
    Money getChangePrice() const { return newRewardsPrice_; }

    // Whether the next try costs nothing.
    bool isFreeGame() const { return bonusTry_ || getTimeForFreeAttempt() == 0; }
    Money getGamePrice() const;
    int getTimeForFreeAttempt() const; // in seconds
    // Books a try; the caller has taken its price.
    void playGame();

    // What the server has drawn, until it is revealed; else null.
    void setWinReward(const NQ::NQAmfCpp& reward);
    Reward getWinReward() const { return winReward_; }
    void resetWinReward() { winReward_ = nullptr; }

    // Each star gives a bonus try, and the third makes that the super game.
    void incStars();
    int getStarsCount() const { return superGameStars_; }
    bool getIsSuperGame() const { return superGame_; }
    void endSuperGame() { superGame_ = false; }

private:
    std::vector<Reward> rewards_;
    int freeTryTime_ = 0; // server time; 0 while the free try is unused
    int paidTry_ = 0;
    bool superGame_ = false;
    int superGameStars_ = 0;
    bool bonusTry_ = false;
    Reward winReward_;

    int levelMin_ = 0;
    int freeTryCooldown_ = 0;
    Money tryPrice_{0, Money::Gold};
    int tryPriceStep_ = 0;
    Money newRewardsPrice_{0, Money::Gold};
    int artikulId_ = 0;
};
