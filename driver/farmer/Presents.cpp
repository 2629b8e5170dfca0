#include "Classes/DailyBonus/DailyBonusMapObject.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapObjects/ChestMapObject.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Survey.h"

namespace driver::farmer {

bool takeDailyBonus(Hands& hands) {
    const DailyBonusMapObject* const gift = DailyBonusMapObject::instance();
    if (!gift) return false;
    hands.open(*gift->getObjectData(), "DailyBonus");
    hands.perform("press daily_bonus_box");
    hands.perform("press OK");
    hands.expect([] { return !DailyBonusMapObject::instance(); }, "take the daily bonus");
    return true;
}

bool openChest(Hands& hands) {
    const ChestMapObject* const chest = ChestMapObject::instance();
    const int key = DataHolder::instance()->chestSettings->at("keyResourceId").intValue();
    if (!chest || !chest->canOpen() || stockOf(key) == 0) return false;
    hands.use(*chest->getObjectData(), ToolChestKey);
    hands.perform("until window Chest 5");
    return true;
}

}
