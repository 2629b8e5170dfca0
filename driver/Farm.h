#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

// The player's farm as the game holds it.
namespace driver::farm {

// The server has sent it, and the loading screen is gone.
bool isLoaded();
// 0 before the first login.
int playerId();

// "level", "exp", "gold", "brilliants" and "resources".
nlohmann::json wealth();
// The objects on the screen, each with "id", "artikulId", and "x" and "y" in pixels.
nlohmann::json objectsOnScreen();

// Whether rewards are in the air; they are credited when they land.
bool areRewardsFlying();
// In the weekly league and in the egg season.
nlohmann::json points();

// All that the game knows of it, but what only a map shows.
nlohmann::json record();
// How the record names the place of an object.
std::string placeText(int x, int y, bool isFlipped);
// Where the server's record of the farm says something else than the game; empty when they agree.
std::string differencesFrom(const nlohmann::json& record);

}
