/*
 * Reads the settings table of wishes, as plain numbers or as prices with a currency.
 */
#include "Classes/Wishes/WishSettings.h"

#include "Classes/GameData/DataHolder.h"

int wishesSetting(const std::string& key) { return settingIn(&DataHolder::wishesSettings, key); }

Money wishesPrice(const std::string& key) {
    return Money::fromSettings(DataHolder::instance()->wishesSettings, key);
}
