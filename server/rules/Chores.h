#pragma once

#include <string>

// What happens to a farm without a command.
namespace server {

class Farm;
class Transaction;

// Does all whose time has come, however long ago, and notes when there will be more.
void doChores(Transaction& transaction, Farm& farm);

// For the driver: does now what otherwise comes by chance or by the calendar. False for an unknown name.
bool makeHappen(Transaction& transaction, Farm& farm, const std::string& what);

}
