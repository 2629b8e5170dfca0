#pragma once

#include "server/rules/Farm.h"

// A farm's record "train": the repair of its station, and the train that is there or comes next.
namespace server {

class Transaction;

bool isFilled(const Value& box);
bool isAskingForHelp(const Value& box);
bool isFull(const Value& train);
Goods goodsWantedBy(const Value& box);
Goods goodsIn(const Value& reward);
// Marks the box as the helper's work and tells the owner. It costs and earns nothing.
void fillFriendsBox(Farm& owner, int boxId, const Farm& helper);

// Chores. One after the other, neighbours fill the boxes that a player has asked help for.
void helpWithTrain(Transaction& transaction, Farm& farm);
// Announces a train when the station is repaired, and the next when that has left.
void keepTimetable(Transaction& transaction, Farm& farm);

// Pays for a train that was full when its time was up. To be called when the owner has just been heard of, so
// that he learns of it.
void payForUnsentTrain(Transaction& transaction, Farm& farm);

}
