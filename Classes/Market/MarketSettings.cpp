/*
 * Looks market settings up by name in DataHolder, as a number or as money.
 */
#include "Classes/Market/MarketSettings.h"

#include "Classes/GameData/DataHolder.h"

int marketSetting(const std::string& name) { return settingIn(&DataHolder::marketSettings, name); }

Money marketPrice(const std::string& name) {
    return Money::fromSettings(DataHolder::instance()->marketSettings, name);
}
