#pragma once

#include "Classes/GameLogic/Money.h"

#include <string>

// From the table "marketSettings"; what it lacks reads as 0.
int marketSetting(const std::string& name);
// The amount of that name, in the currency of the name with "Type".
Money marketPrice(const std::string& name);
