/*
 * Three chores that collect what waits for the player: the daily bonus, a chest that takes a key,
 * and the awards of achievements. Each reads the game's state first and returns false, with
 * nothing pressed yet, when there is nothing to take. Otherwise it acts through Hands and returns
 * true.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/DailyBonus/DailyBonusMapObject.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/MainMap/MapObjects/ChestMapObject.h"
#include "Classes/UserController/User.h"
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
    // The same test that lets the chore begin, turned round: once it holds, another call returns
    // false.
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

bool takeAwards(Hands& hands) {
    const AchievementController& achievements = *AchievementController::instance();
    if (user().getLevel() < settingIn(&DataHolder::settings, "achievementsLevelMin") ||
        !achievements.isRewardWaiting())
        return false;
    hands.open(*objectOfKind("house"), "HouseUpgradeWindow");
    hands.perform("press Achievements");
    hands.perform("until window House 1");
    while (achievements.isRewardWaiting()) {
        // Read anew before each press, so that the expectation below is about this award and not
        // an earlier one.
        const int taken = achievements.getCountTaken();
        hands.perform("press Take reward");
        hands.expect([&] { return achievements.getCountTaken() > taken; }, "take an award");
    }
    return true;
}

}
