#pragma once

// Players follow each other's farms. Most neighbours follow back after a while.
namespace server {

class Farm;
class Transaction;

// How many a player may follow: his record brings the profile of each, and has to pass a link.
constexpr int kMostFollowers = 1000;

bool isFollowing(const Farm& follower, const Farm& farm);
// Anybody can follow a neighbour, who gets no record.
bool canBeFollowed(const Farm& farm);
// The farm's owner is told of both.
void follow(Farm& follower, Farm& farm);
void unfollow(Farm& follower, Farm& farm);

// One of the neighbours who follow the farm, or else everybody's friend.
Farm& helpfulNeighbour(Transaction& transaction, const Farm& farm);

// The player has followed or invited that neighbour, who may answer by following him.
void approachNeighbour(Transaction& transaction, Farm& farm, int neighbourUid);
// A chore: they answer, and everybody's friend follows unasked. One who was invited moves in first.
void hearFromNeighbours(Transaction& transaction, Farm& farm);

}
