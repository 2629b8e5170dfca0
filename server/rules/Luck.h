#pragma once

#include "server/Value.h"

// What comes to a player by luck: treasure chests, rain, and finds with his next harvest.
namespace server {

class Farm;
class Transaction;

// A chore: sends each of them at the pace of the table "luck".
void bringLuck(Transaction& transaction, Farm& farm);

// By weight, in the form of a drop. Undefined when there is none for the farm's level.
Value drawPrize(Transaction& transaction, const Farm& farm, const Value& prizes);

// These send one now.
void dropChest(Transaction& transaction, Farm& farm);
void startRain(Transaction& transaction, Farm& farm);
void dropResource(Transaction& transaction, Farm& farm);

// One of a list of prizes of the table "luck", by weight. Undefined when there is none for the farm's level.
const Value& drawLot(Transaction& transaction, const Farm& farm, const Value& prizes);
int drawAmount(Transaction& transaction, const Farm& farm, const Value& prize);

}
