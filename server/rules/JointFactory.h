#pragma once

// A joint factory runs while a full crew of friends works in it, and loses those who stay away from the game.
namespace server {

class Farm;
class FarmObject;
class Transaction;

// Refuses unless the factory has a place and that friend may take it. False: a neighbour doesn't feel like
// it.
bool hireWorker(Transaction& transaction, Farm& farm, FarmObject factory, Farm& worker);

// A chore: finishes the work, or stops it when somebody has been absent for too long.
void tendJointFactories(Transaction& transaction, Farm& farm);
// For an owner who has just got his record: who has left his factories since he was last there.
void tellOfLostWorkers(Farm& farm);
// The first neighbour of each crew has been away for too long.
void loseWorker(Transaction& transaction, Farm& farm);

}
