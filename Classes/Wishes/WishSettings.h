#pragma once

#include "Classes/GameLogic/Money.h"

#include <string>

// A number of the table "wishesSettings"; 0 without it.
int wishesSetting(const std::string& key);
// In the currency that `key` + "Type" names; no coins without the table.
Money wishesPrice(const std::string& key);
