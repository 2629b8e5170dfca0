/*
 * Looks up the train's numbers and prices by key in the trainSettings table of DataHolder.
 */
#include "Classes/TrainStation/TrainSettings.h"

#include "Classes/GameData/DataHolder.h"

int trainSetting(const std::string& key) { return settingIn(&DataHolder::trainSettings, key); }

Money trainPrice(const std::string& key) {
    return Money::fromSettings(DataHolder::instance()->trainSettings, key);
}
