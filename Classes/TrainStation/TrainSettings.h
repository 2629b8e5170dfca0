#pragma once

#include "Classes/GameLogic/Money.h"

#include <string>

// A number of the table "trainSettings"; without the table everything is 0.
int trainSetting(const std::string& key);
// In the currency that `key` + "Type" names; coins without the table.
Money trainPrice(const std::string& key);
