#pragma once

// A tree that has borne for the last time asks for water, gets it from a friend, and bears once more when its
// owner has thanked him.
namespace server {

class Farm;
class FarmObject;
class Transaction;

bool isWithered(const FarmObject& tree);
bool isAskingForWater(const FarmObject& tree);
// The owner is told.
void waterTree(Farm& owner, const FarmObject& tree, const Farm& helper);

// A chore: the trees for which nobody else has come are watered by neighbours who follow their owner, or else
// by everybody's friend.
void waterForgottenTrees(Transaction& transaction, Farm& farm);
// She comes a while after that time, unless she is on her way already.
void callEverybodysFriend(Farm& farm, int time);

}
