#pragma once

#include <nlohmann/json_fwd.hpp>

class GameBonus;

// Adds what the player is given to a record of his farm (see Farm.h).
namespace driver::rewards {

void addMoney(nlohmann::json& farm, int type, int count);
void addExp(nlohmann::json& farm, int count);
void addGoods(nlohmann::json& farm, int resourceId, int count);
void add(nlohmann::json& farm, const GameBonus& reward);

// What the server has paid already, and the game pays when a window that waits or is open has been seen.
void addUnseen(nlohmann::json& farm);

}
