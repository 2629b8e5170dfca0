/*
 * Checks which bonus a daily box holds and when the chest for it stands on the map. The helper
 * keeps an offer that arrives during a visit, and the chest appears once the own farm is loaded.
 */
#include "Classes/DailyBonus/DailyBonusHelper.h"

#include "Classes/DailyBonus/DailyBonusMapObject.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/FarmStage.h"
#include "tests/support/GameTables.h"

#include <gtest/gtest.h>

static Record money(int count, int type) {
    return {{"bonus", Record{{"choice", "changeMoney"}, {"money", count}, {"moneyType", type}}}};
}

// An entry equal to the extra bonus gives way to the coins, before or after them. With a second
// such entry, or with nothing else, the result is the 5 brilliants.
TEST(DailyBonusHelper, TheLastDaysBrilliantsAreInABoxOnlyWhenNothingElseIs) {
    const NQ::NQAmfCpp extra = money(5, 2), coins = money(70, 1);
    for (const auto& [entries, count] : {std::pair{Record{{"1", coins}, {"2", extra}}, 70},
                                         {Record{{"1", extra}, {"2", coins}}, 70},
                                         {Record{{"1", extra}, {"2", coins}, {"3", extra}}, 5},
                                         {Record{{"1", extra}}, 5}}) {
        DailyBonusHelper helper;
        // Set before the entries are filled in, so that they can be compared with it.
        helper.setBrillBonus(BonusCreator::create(extra.at("bonus")));
        helper.fillBonusItemsFromAmf(entries);
        ASSERT_TRUE(helper.getGivenBonus());
        EXPECT_EQ(helper.getGivenBonus()->getCount(), count);
    }
}

TEST(DailyBonusHelper, OneChestStandsOnThePlayersOwnFarm) {
    FarmStage stage;
    stage.addSkeleton("presentbox_1x1");
    const Record offer{{"bonusData", Record{{"1", money(70, 1)}}}};
    const List objects{FarmStage::object(1, 1)};
    setTable(&DataHolder::artikuls, Record{{"1", FarmStage::item(Record{{"choice", "decoration"}})}});
    UserController& user = *UserController::instance();
    user.setIsUserFarm(false);
    stage.load(objects);
    DailyBonusHelper::instance()->processAmf(offer);
    EXPECT_FALSE(DailyBonusMapObject::instance());

    user.setIsUserFarm(true);
    stage.load(objects);
    // No new offer was processed here: loading the own farm has used the one kept from the visit.
    // Repeating the offer below must find this chest and not add another.
    const DailyBonusMapObject* const chest = DailyBonusMapObject::instance();
    ASSERT_TRUE(chest);
    DailyBonusHelper::instance()->processAmf(offer);
    EXPECT_EQ(DailyBonusMapObject::instance(), chest);
    DailyBonusMapObject::remove();
    EXPECT_FALSE(DailyBonusMapObject::instance());
}
