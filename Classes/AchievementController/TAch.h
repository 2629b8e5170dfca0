#pragma once

#include "Classes/GameLogic/Money.h"

#include <vector>

struct TAchCategory {
    int id = 0;
    std::string code;
    std::string title;
};

struct TAchLevel {
    std::string achievementId; // that the platform's games service has for it
    std::string descriptionPhraseId;
    int time = 0;
    int value = 0; // of the counter, from which on the level is reached
    int rewardExp = 0;
    Money rewardMoney;
    bool reached = false;
    bool taken = false; // its reward

    explicit TAchLevel(const NQ::NQAmfCpp& record);
    std::string getDecription() const;
};

// An achievement: a counter of the player's statistics and what its levels give him.
struct TAch {
    std::string statisticsKey;
    std::string subKey;
    std::string title;
    int id = 0;
    TAchCategory category;
    std::vector<TAchLevel> levels;

    TAch(const NQ::NQAmfCpp& record, const TAchCategory& category);

    // The highest level, from 1, that is reached or whose reward is taken. 0 for none.
    int getLevel() const;
    int getTaken() const;
    bool canBeClaimed() const { return getTaken() < getLevel(); }
    // Takes the next reward.
    void levelUp();
};
