#pragma once

#include "server/Value.h"

// The events of the table "guestEvents" take turns, one a week from Thursday on. Players and neighbours hand
// in goods; then the results are counted, and those who took part fetch the reward of their place.
namespace server {

class Farm;
class Tables;
class Transaction;

struct GlobalEvent {
    // The latest one that has begun at that time.
    static GlobalEvent at(const Tables& tables, int time);

    int id; // the number of its week
    const Value& terms;

    int start() const;
    int end() const { return start() + terms.at("duration").intValue(); }
    // Hand-ins that were on their way at the end count until then.
    int countedAt() const { return end() + 60; }
    int rewardsEnd() const { return end() + terms.at("rewardDuration").intValue(); }
};

inline constexpr int kNoEvent = -1;

// The member "guestEvent" of a farm's record.
int joinedEventOf(const Farm& farm);
void joinEvent(Farm& farm, const GlobalEvent& event);
void leaveEvent(Farm& farm);

// Adds to the farm's score, and grants the rewards of the boxes that this fills.
void handIn(Transaction& transaction, Farm& farm, const GlobalEvent& event, int amount);
void grantRewardOfPlace(Transaction& transaction, Farm& farm, const GlobalEvent& event);

// What clients download to learn how the event of these days stands.
Value eventStateFile(Transaction& transaction);

// A chore: a reward that wasn't fetched in time is lost, and the farm is free for the next event.
void forgetPastEvent(Transaction& transaction, Farm& farm);

}
