#pragma once

#include <string>
#include <vector>

// The made-up players, whose farms are like anybody's.
namespace server {

class Farm;
class Transaction;
class World;

// Below it lie the neighbours' ids.
constexpr int kFirstPlayerUid = 1001;
// How many neighbours are there from the start; their ids count from 1.
constexpr int kNeighbourCount = 12;

struct Neighbour {
    int uid;
    std::string name;
    int level;
    const char* plan;
    bool isSociable = true;
};

// Who competes with the players in the leagues: the first neighbours, and farmers from farther away.
std::vector<Neighbour> rivals();
// Anybody's. One from farther away gets his with the first visit.
Farm& visitedFarm(Transaction& transaction, int uid);

// In turn, in place of their own names; before they are settled.
void renameNeighbours(const std::vector<std::string>& names);

// Adds those that the world doesn't have yet, but for the newcomers, who wait for an invitation.
void settleNeighbours(World& world);
// His farm; a newcomer gets one now.
Farm& settledNeighbour(Transaction& transaction, int uid);
// Whether that is a neighbour who follows back and accepts invitations.
bool isSociableNeighbour(int uid);
// Whose id in the social networks that is; 0 for any other.
int neighbourWithPublicId(const std::string& id);

// A chore: a neighbour drops in now and then, and sows again what he finds ripe.
void tendNeighboursFarm(Transaction& transaction, Farm& farm);

}
