/*
 * Builds rewards from records through BonusCreator and checks what they show and what they give
 * the player. The fixture fills the resource, picture and level tables, and a test adds the player
 * or further tables it needs. A reward reaches the player in one of two ways: applyToUser credits
 * it at once, while showDrop credits money and experience later, when CallerManager ticks. Player,
 * tables and fortune data are shared singletons, and the expectations need them fresh: one test
 * ends with 4 wheat, the next expects 0.
 */
#include "Classes/GameData/GameBonus.h"

#include "Classes/Minigames/Fortune/FortuneData.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

using BonusPtr = std::shared_ptr<GameBonus>;

static BonusPtr bonusOf(const Record& record) { return BonusCreator::create(record); }

class RewardsTest : public testing::Test {
protected:
    static constexpr int Wheat = 3;
    static constexpr int Bed = 7;

    // Pictures are found in two steps: resource 3 names icon 30, and row 30 of clientResources
    // names wheat.png. The artikuls table stays unset here, which AreNothingWithoutTheirData
    // depends on.
    RewardsTest() {
        setTable(&DataHolder::resources, Record{{"3", Record{{"icon", 30}, {"storageType", "barn"}}}});
        setTable(&DataHolder::clientResources,
                 Record{{"30", Record{{"image", "wheat.png"}}}, {"70", Record{{"image", "bed.png"}}}});
        // Experience at which levels 1, 2 and 3 begin: level 1 is 200 long, level 2 is 1000 long,
        // and level 3 has no next level.
        setLevels({0, 200, 1200});
    }

    UserController& user = *UserController::instance();
};

TEST_F(RewardsTest, CreditThePlayer) {
    setTable(&DataHolder::artikuls, Record{{"7", Record{{"icon", 70}}}});
    setPlayer(2, 300);
    // Room for one item, so the 4 wheat below exceed the capacity and must be credited all the
    // same.
    user.setBarnCapacity(1);
    const Record records[] = {
        {{"choice", "changeMoney"}, {"money", 50}, {"moneyType", 2}},
        {{"choice", "changeExp"}, {"value", 10}, {"relative", 1}},
        {{"choice", "changeResource"}, {"resourceId", Wheat}, {"count", 4}},
        {{"choice", "addArtikul"}, {"artikulId", Bed}, {"count", 2}},
        {{"choice", "addFortuneSuperGameStar"}},
    };
    std::vector<std::string> pictures;
    std::vector<int> counts;
    for (const Record& record : records) {
        const BonusPtr bonus = bonusOf(record);
        EXPECT_EQ(bonus->getType(), record.find("choice")->toStr());
        pictures.push_back(bonus->getImageName());
        counts.push_back(bonus->getCount());
        bonus->applyToUser();
    }
    EXPECT_THAT(pictures,
                ElementsAre("large_brill.png", "exp_star.png", "wheat.png", "bed.png", "star_blue.png"));
    // The relative 10 is a tenth of level 2, (1200 - 200) * 10 / 100 = 100, which takes the
    // experience from 300 to 400. The star reports a count of 0 and still adds one star.
    EXPECT_THAT(counts, ElementsAre(50, 100, 4, 2, 0));
    EXPECT_EQ(user.getMoneyBrilliant(), 50);
    EXPECT_EQ(user.getExp(), 400);
    EXPECT_EQ(user.getResourceCount(Wheat), 4) << "also above the capacity";
    EXPECT_THAT(user.getStoredObjects(), ElementsAre(Pair(Bed, 2)));
    EXPECT_EQ(FortuneData::instance()->getStarsCount(), 1);
}

TEST_F(RewardsTest, ThatAreShownCreditMoneyAndExperienceOnArrival) {
    setPlayer(2, 300);
    engine::Point from;
    for (const Record& record : {Record{{"choice", "changeMoney"}, {"money", 40}, {"moneyType", 1}},
                                 {{"choice", "changeMoney"}, {"money", 5}, {"moneyType", 2}},
                                 {{"choice", "changeExp"}, {"value", 10}, {"relative", 1}},
                                 {{"choice", "changeResource"}, {"resourceId", Wheat}, {"count", 4}}}) {
        // The test lets go of the bonus when this statement ends, so the later credit must not
        // rely on the caller holding it.
        bonusOf(record)->showDrop(from, {});
        from.y += 100;
    }
    EXPECT_EQ(user.getMoneyGold(), 0);
    CallerManager::instance()->tick(2);
    CallerManager::instance()->tick(0); // what has come due runs with the next frame
    EXPECT_EQ(user.getMoneyGold(), 40);
    EXPECT_EQ(user.getMoneyBrilliant(), 5);
    EXPECT_EQ(user.getExp(), 400);
    EXPECT_EQ(user.getResourceCount(Wheat), 0) << "that needs applyToUser";
}

TEST_F(RewardsTest, GiveExperienceByTheLengthOfTheLevel) {
    const BonusPtr tenth = bonusOf({{"choice", "changeExp"}, {"value", 10}, {"relative", 1}});
    EXPECT_EQ(tenth->getCount(), 0) << "without a player";
    const struct {
        // A tenth of level 1 is 20. The place within a level does not matter, as 200 and 1199 both
        // give 100, and level 3 gives 0 for want of a next level to measure against.
        int level, exp, count;
    } cases[] = {{1, 0, 20}, {2, 200, 100}, {2, 1199, 100}, {3, 1200, 0}, {3, 0, 0}};
    for (const auto& [level, exp, count] : cases) {
        setPlayer(level, exp);
        EXPECT_EQ(tenth->getCount(), count) << exp;
    }
    // The player is still at level 3, where a relative reward gives 0, so 10 shows that a plain
    // value ignores the level.
    EXPECT_EQ(bonusOf({{"choice", "changeExp"}, {"value", 10}, {"relative", 0}})->getCount(), 10);
}

TEST_F(RewardsTest, AreNothingWithoutTheirData) {
    const BonusPtr money = bonusOf({{"choice", "changeMoney"}, {"money", 50}});
    EXPECT_EQ(money->getCount(), 0);
    EXPECT_EQ(money->getImageName(), "large_coin.png");
    const BonusPtr resource = bonusOf({{"choice", "changeResource"}, {"count", 3}});
    resource->applyToUser();
    EXPECT_EQ(resource->getCount(), 3);
    EXPECT_EQ(resource->getImageName(), "");
    EXPECT_EQ(user.getStorageItemsCount("barn") + user.getStorageItemsCount("silo"), 0);

    const ErrorLog errors;
    // An unknown choice gives null without a report, an empty record gives null with one. Either
    // way the caller has to check the pointer.
    EXPECT_EQ(bonusOf({{"choice", "changeWeather"}}), nullptr);
    EXPECT_THAT(errors.messages(), IsEmpty());
    EXPECT_EQ(BonusCreator::create({}), nullptr);
    EXPECT_EQ(bonusOf({{"choice", "addArtikul"}, {"artikulId", Bed}})->getImageName(), "");
    EXPECT_THAT(errors.messages(),
                ElementsAre("Incorrect AMF passed to BonusCreator", "artikulsAmf is NULL"));
}

TEST_F(RewardsTest, AreEqualWhenTheyGiveTheSame) {
    setPlayer(2, 300);
    const Record gold{{"choice", "changeMoney"}, {"money", 10}, {"moneyType", 1}};
    const Record tenth{{"choice", "changeExp"}, {"value", 10}, {"relative", 1}};
    const Record wheat{{"choice", "changeResource"}, {"resourceId", Wheat}, {"count", 10}};
    const Record bed{{"choice", "addArtikul"}, {"artikulId", Bed}, {"count", 10}};
    const Record star{{"choice", "addFortuneSuperGameStar"}};
    const std::vector<Record> different{
        gold,
        {{"choice", "changeMoney"}, {"money", 10}, {"moneyType", 2}},
        tenth,
        wheat,
        {{"choice", "changeResource"}, {"resourceId", Wheat}, {"count", 9}},
        bed,
        {{"choice", "addArtikul"}, {"artikulId", 8}, {"count", 10}},
        star,
    };
    for (const Record& one : different) {
        EXPECT_FALSE(bonusOf(one)->isEqual(nullptr));
        for (const Record& other : different) {
            // Both sides are built anew, so equality must come from the content. Money, wheat and
            // beds share the amount 10, so comparing amounts alone would fail here.
            EXPECT_EQ(bonusOf(one)->isEqual(bonusOf(other)), &one == &other);
        }
    }
    // A tenth of level 2 is 100, so the relative and the plain reward are equal for this player;
    // at another level they would differ.
    EXPECT_TRUE(bonusOf(tenth)->isEqual(bonusOf({{"choice", "changeExp"}, {"value", 100}})));
}
