/*
 * Plays one continuous story through the real singletons: login, a full barn, a finished order,
 * new levels, a visit to a friend and the way home. Each step builds on the amounts left by the
 * one before, so a changed number shifts the later expectations. The listener collects the state
 * messages, and take() is also called without a check to discard those that a step is not about.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "tests/support/FarmStage.h"
#include "tests/support/StateListener.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static constexpr int Milk = 2;
static constexpr int Cheese = 3;
static constexpr int House = 20;
static constexpr int Barn = 21;
static constexpr int BigBarn = 22;

static void fillGameTables() {
    const auto building = [](const char* use, int capacity) {
        return FarmStage::building(use, {{"storageBarnCapacity", capacity}});
    };
    // The entries are the experience at which levels 1, 2 and 3 begin, so 12 points mean level 2
    // and 30 mean level 3.
    setLevels({0, 10, 30});
    setTable(&DataHolder::resources,
             Record{{"2", Record{{"storageType", "barn"}}}, {"3", Record{{"storageType", "barn"}}}});
    setTable(
        &DataHolder::artikuls,
        Record{{"20", building("house", 0)}, {"21", building("barn", 10)}, {"22", building("barn", 90)}});
    setTable(&DataHolder::achievementsCategories, Record{{"1", Record{{"id", 1}}}});
    // The achievement is reached at 6 collected Milk, which is just what the player gathers below.
    setTable(&DataHolder::achievements,
             Record{{"11", Record{{"id", 11},
                                  {"category", 1},
                                  {"condition",
                                   Record{{"choice", "RESOURCE_COLLECTED"}, {"paramList", List{Milk}}}},
                                  {"levels", List{Record{{"value", 6}}}}}}});
    // This comes after the tables are filled, since the controller is set up from them.
    AchievementController::instance()->initController();
}

static Record object(int id, int artikul) { return {{"id", id}, {"artikulId", artikul}}; }

// A day as the player has it, from his login to his return from a friend.
TEST(ShortDay, EndsWithEverythingInItsPlace) {
    const FarmStage stage;
    fillGameTables();
    ServerConnection& server = *ServerConnection::instance();
    UserController& user = *UserController::instance();
    StateListener listener;
    // The player starts with 4 Milk in a barn for 10, so 6 more fill it exactly. The finished
    // order still owes him 1 Cheese.
    server.userInfo(Record{{"uid", 7},
                           {"level", 2},
                           {"exp", 12},
                           {"objects", Record{{"0", object(1, House)}, {"1", object(2, Barn)}}},
                           {"orderDone", Record{{"customer", 4}, {"resourcesReward", Record{{"3", 1}}}}},
                           {"resources", Record{{"2", 4}}}});
    listener.take();

    // He milks the cows until the barn is full.
    EXPECT_TRUE(user.addResource(Milk, 6, false));
    // Adding the resource does not count towards the achievement here, so the collecting is
    // reported separately.
    StatisticsManager::instance()->addStatistics("RESOURCE_COLLECTED", {{Milk, 6}});
    EXPECT_TRUE(MapController::instance()->getHouse()->getIsSoldIconShow()) << "that was a feat";
    EXPECT_FALSE(user.addResource(Milk, 1, false));
    EXPECT_EQ(user.getFullStorageName({{Milk, 1}}), "barn");
    EXPECT_FALSE(user.dropDoneOrder()) << "no room for the reward";
    EXPECT_THAT(listener.take(), ElementsAre("resource 2", "not collected"));

    // The barn takes a gift all the same, and what can't be sold as a whole comes back.
    user.addResource(Cheese, 2, true);
    // The barn now holds 10 Milk and 2 Cheese, more than its capacity. One Cheese is lacking for
    // this sale, so nothing may be taken, not even the Milk.
    EXPECT_FALSE(user.takeResources({{Milk, 10}, {Cheese, 3}}));
    EXPECT_EQ(user.getResourceCount(Milk), 10);
    EXPECT_TRUE(user.takeResources({{Milk, 10}}));
    // With the Milk gone, 2 of 10 places are used and the reward fits, which makes 3 Cheese.
    EXPECT_TRUE(user.dropDoneOrder());
    listener.take();

    // He reaches the end of the level table.
    user.updateExp(user.getExp() + 18);
    user.updateExp(user.getExp() + 500);
    EXPECT_THAT(listener.take(), ElementsAre("level 3", "exp 30", "exp 530"));

    // On a friend's farm he gains experience too.
    server.getUserInfo(Record{{"uid", 8},
                              {"level", 40},
                              {"exp", 90000},
                              {"objects", Record{{"0", object(1, BigBarn)}}},
                              {"guestData", Record{{"storages", Record{{"barn", 45}}}}}});
    EXPECT_EQ(user.getLevel(), 40);
    // The friend's barn holds 45 of 90.
    EXPECT_FLOAT_EQ(user.getStorageFilledPercent("barn"), 0.5f);
    // The point goes to the visitor, not to the friend: it turns up at home, where 530 has become
    // 531.
    user.updateExp(user.getExp() + 1);
    EXPECT_EQ(user.getMapObjects()->size(), 1);
    EXPECT_EQ(MapController::instance()->getHouse(), nullptr);

    // The level, barn and objects seen during the visit were the friend's. From here on they have
    // to be the player's own again, with the Cheese he left there.
    GameLogic::instance()->reloadUserFarm();
    EXPECT_EQ(user.getLevel(), 3);
    EXPECT_EQ(user.getExp(), 531);
    EXPECT_EQ(user.getBarnCapacity(), 10);
    EXPECT_EQ(user.getResourceCount(Cheese), 3);
    EXPECT_EQ(user.getMapObjects()->size(), 2);
    EXPECT_NE(MapController::instance()->getHouse(), nullptr);
}
