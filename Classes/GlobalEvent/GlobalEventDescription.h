#pragma once

#include "Classes/GameLogic/Money.h"

#include <array>
#include <map>
#include <string>

// The active event of a player who has joined none.
constexpr int kNoGlobalEvent = -1;

// The "status" of an event in the event-state file.
enum GlobalEventStatus : int { GlobalEventRunning = 1, GlobalEventRewarding = 2 };

// A reward. A kind whose id or count is 0 is absent.
struct GlobalEventBox {
    int resourceCount = 0; // the goods that fill it; 0 for the reward of a place
    int artikulId = 0;
    int artikulCount = 0;
    int exp = 0;
    int rewardResourceId = 0;
    int rewardResourceCount = 0;
    int moneyType = 0;
    int money = 0;

    bool hasArtikul() const { return artikulId != 0 && artikulCount != 0; }
    bool hasResource() const { return rewardResourceId != 0 && rewardResourceCount != 0; }
    bool hasMoney() const { return moneyType != 0 && money != 0; }
};

// The template of an event, from which the server starts one again and again.
struct GlobalEventDescription {
    static constexpr int kBoxCount = 5;

    std::string title;
    std::string description;
    std::string endDescription; // a phrase's id
    int duration = 0;
    Money entryPrice{0, Money::Gold};
    int id = 0;
    int levelMax = 0;
    int levelMin = 0;
    int resourceGlobalGoal = 0;
    int resourceId = 0;
    int rewardDuration = 0;
    // By place. Each also stands for the places after it, up to the next one.
    std::map<int, GlobalEventBox> rewards;
    std::array<GlobalEventBox, kBoxCount> boxes;

    // The key of the reward that the place earns; -1 for none.
    int getRewardPlace(int place) const;
    // All 0 for none.
    GlobalEventBox rewardOf(int place) const;
    int countFullBoxes(int score) const;
    // Above 1 when the goal is passed.
    float shareOfGoal(int commonScore) const;
};
