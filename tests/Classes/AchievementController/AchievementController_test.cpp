/*
 * Drives three achievements through the statistics counters and checks their levels, taken
 * rewards, wall posts and the mark on the house. The fixture fills the tables, lets the controller
 * read them and then loads a farm with one house. A test moves a counter in StatisticsManager and
 * reads the outcome from the controller or the house; all of these are singletons that share their
 * state with the code under test.
 */
#include "Classes/AchievementController/AchievementController.h"

#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/FarmStage.h"
#include "tests/support/HttpServer.h"
#include "tests/support/Player.h"
#include "tests/support/QueuedTasks.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static NQ::NQAmfCpp levels(const std::vector<int>& values) {
    NQ::NQAmfCpp list(NQ::NQAmfCpp::ArrayType);
    for (const int value : values) {
        list.add(Record{{"value", value}, {"reward", Record{{"exp", 5}, {"money", 2}, {"moneyType", 2}}}});
    }
    return list;
}

// The parameters narrow the counter down: {5} watches one resource and {"bed"} one type of goods,
// while Orders, with an empty list, count under the plain name.
static Record achievement(int id, const char* counter, const List& parameters,
                          const std::vector<int>& values) {
    return {{"id", id},
            {"title", "Feat " + std::to_string(id)},
            {"category", 1},
            {"condition", Record{{"choice", counter}, {"paramList", parameters}}},
            {"levels", levels(values)}};
}

class AchievementsTest : public testing::Test {
protected:
    static constexpr int Orders = 11;
    static constexpr int Apples = 12;
    static constexpr int Beds = 13;

    // Player level 5 equals achievementsLevelMin and is just enough for the house to be marked.
    // The tables have to be filled before initController, which builds the achievements from them.
    AchievementsTest() {
        setPlayer(5);
        setTable(&DataHolder::settings, Record{{"achievementsLevelMin", 5}});
        setTable(&DataHolder::achievementsCategories,
                 Record{{"1", Record{{"id", 1}, {"code", "farm"}, {"title", "Farming"}}}});
        setTable(&DataHolder::achievements,
                 Record{{"11", achievement(Orders, "ORDER_DONE", {}, {10, 50, 100, 200})},
                        {"12", achievement(Apples, "RESOURCE_COLLECTED", {5}, {3})},
                        {"13", achievement(Beds, "BUY_ARTIKUL_TYPE", {"bed"}, {2})}});
        awards.initController();
        awards.setIsStartGame(false);
        setTable(&DataHolder::artikuls, Record{{"20", FarmStage::building("house")}});
        user.setMapObjects(Record{{"a", Record{{"id", 1}, {"artikulId", 20}}}}, false);
    }

    static bool isHouseMarked() { return MapController::instance()->getHouse()->getIsSoldIconShow(); }
    int levelOf(int id) { return awards.getAchByID(id)->getLevel(); }

    FarmStage stage;
    AchievementController& awards = *AchievementController::instance();
    StatisticsManager& statistics = *StatisticsManager::instance();
    UserController& user = *UserController::instance();
};

TEST_F(AchievementsTest, MarkTheHouseUntilTheRewardIsTaken) {
    statistics.addStatistics("ORDER_DONE", 9);
    EXPECT_EQ(levelOf(Orders), 0);
    EXPECT_FALSE(isHouseMarked());
    statistics.addStatistics("ORDER_DONE", 1);
    EXPECT_EQ(levelOf(Orders), 1);
    EXPECT_TRUE(isHouseMarked());
    // 60 lies past the second threshold, 50, but short of the third, 100, so two rewards are due
    // and one of them is about to be taken.
    statistics.setStatistics("ORDER_DONE", 0, 60);
    TAch& orders = *awards.getAchByID(Orders);
    orders.levelUp();
    EXPECT_EQ(orders.getTaken(), 1);
    // levelUp clears the mark although another reward is due; checkAll brings it back.
    EXPECT_FALSE(isHouseMarked());
    awards.checkAll();
    EXPECT_TRUE(isHouseMarked()) << "the second level waits";
    orders.levelUp();
    awards.checkAll();
    EXPECT_FALSE(isHouseMarked());
    EXPECT_EQ(awards.getCountTaken(), 2);
    // Four levels of Orders and one each of Apples and Beds.
    EXPECT_EQ(awards.getCountWithLevels(), 6);
}

TEST_F(AchievementsTest, DontMarkTheHouseOfABeginner) {
    user.changeLevel(4);
    statistics.addStatistics("ORDER_DONE", 10);
    EXPECT_EQ(levelOf(Orders), 1);
    EXPECT_FALSE(isHouseMarked());
}

TEST_F(AchievementsTest, DontMarkTheHouseOfANeighbour) {
    user.setIsUserFarm(false);
    statistics.addStatistics("ORDER_DONE", 10);
    EXPECT_FALSE(isHouseMarked());
}

TEST_F(AchievementsTest, MarkAnUpgradedHouseToo) {
    setTable(&DataHolder::artikuls,
             Record{{"20", FarmStage::building("house")}, {"21", FarmStage::building("house")}});
    statistics.addStatistics("ORDER_DONE", 10);
    MapController& map = *MapController::instance();
    const engine::Ref<HouseMapObject> old(map.getHouse()); // or the new one might take its address
    map.swapObjectArtikul(user.getMapObjectDataForObjectId(1), 21);
    stage.run(0.3f);
    ASSERT_NE(map.getHouse(), old.get());
    // No counter moves after the exchange, so the new object has to get its mark from the level
    // already reached.
    EXPECT_TRUE(isHouseMarked());
}

TEST_F(AchievementsTest, WatchOneCounterEach) {
    // The counters are the right ones but 6 is not the 5 of Apples, and a tree is not a bed, so
    // neither level may rise.
    statistics.addStatistics("RESOURCE_COLLECTED", 6, 3);
    statistics.addStatistics("BUY_ARTIKUL_TYPE", "tree", 2);
    EXPECT_EQ(levelOf(Apples) + levelOf(Beds), 0);
    statistics.addStatistics("RESOURCE_COLLECTED", 5, 3);
    EXPECT_EQ(levelOf(Apples), 1);
    statistics.addStatistics("BUY_ARTIKUL_TYPE", "bed", 4);
    EXPECT_EQ(levelOf(Beds), 1);
    EXPECT_EQ(awards.getCurrentRaiting(), 7);
}

TEST_F(AchievementsTest, OfferAWallPostForTheFirstThreeLevels) {
    HttpServer walls([](const HttpRequest&) { return HttpServer::reply("200 OK", ""); });
    const FakeJava java(
        {{"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()Ljava/lang/String;",
          walls.url("")}});
    const auto post = [](FacebookShareAction action, const char* text) {
        return Record{{"actionType", FacebookShareController::getActionType(action)},
                      {"isActive", 1},
                      {"postType", "gamesWall"},
                      {"name", text}};
    };
    // Orders have four levels but there are posts for three, so reaching 200 at one stroke gives
    // three messages and none for the fourth level. The title replaces %s.
    setTable(&DataHolder::facebookOpenGraph, Record{{"1", post(ShareAchievement, "%s, first")},
                                                    {"2", post(ShareAchievementLevel2, "%s, second")},
                                                    {"3", post(ShareAchievementLevel3, "%s, third")}});

    // Apples rise during the start of the game and Beds during the tutorial. Neither may post, and
    // the checkAll further down must not make up for them.
    awards.setIsStartGame(true);
    statistics.setStatistics("RESOURCE_COLLECTED", 5, 3);
    awards.setIsStartGame(false);
    user.setTutorialStep(1);
    statistics.setStatistics("BUY_ARTIKUL_TYPE", "bed", 2);
    user.setTutorialStep(-1);
    statistics.setStatistics("ORDER_DONE", 0, 200);
    awards.checkAll();
    ASSERT_TRUE(completeQueuedTasks());
    std::vector<std::string> posted;
    for (const HttpRequest& request : walls.requests()) {
        NQ::NQAmfCpp body;
        body.decode(request.body.data(), static_cast<int>(request.body.size()));
        posted.push_back(body.at("message").toStr());
    }
    EXPECT_THAT(posted, testing::UnorderedElementsAre("Feat 11, first", "Feat 11, second", "Feat 11, third"));
}

TEST_F(AchievementsTest, TakeOverWhatTheServerSays) {
    // The keys are ids, the values rewards already taken. Apples have one level, so 5 is cut to 1;
    // the unknown 99 and the word are passed over. No counter has moved, yet Orders stand at level
    // 2, because the rewards taken lift the level.
    awards.updateUserAch(Record{{"11", 2}, {"12", 5}, {"13", 0}, {"99", 1}, {"nonsense", 1}});
    EXPECT_EQ(awards.getAchByID(Orders)->getTaken(), 2);
    EXPECT_EQ(levelOf(Orders), 2);
    EXPECT_EQ(awards.getAchByID(Apples)->getTaken(), 1);
    EXPECT_EQ(levelOf(Beds), 0);
    EXPECT_EQ(awards.getAchByID(99), nullptr);

    statistics.setStatistics("ORDER_DONE", 0, 60);
    // An id that is left out counts as nothing taken. The levels then follow the counters again:
    // 60 orders give level 2, no apples give 0.
    awards.updateUserAch(Record{});
    EXPECT_EQ(awards.getCountTaken(), 0);
    EXPECT_EQ(levelOf(Orders), 2);
    EXPECT_EQ(levelOf(Apples), 0);
}

TEST_F(AchievementsTest, AreReadUpToAnUnknownCategory) {
    const ErrorLog errors;
    (*DataHolder::instance()->achievements)["12"]["category"] = 8;
    awards.initController();
    // Achievement 11 is read before 12 brings up category 8. Reading stops there: 13 has a known
    // category and is still left out.
    ASSERT_EQ(awards.getCount(), 1);
    EXPECT_EQ(awards.getAch(0).category.code, "farm");
    EXPECT_THAT(errors.messages(), ElementsAre("amfAchievementCategory donesn't exist, id = 8"));
}

TEST(Achievements, ReportMissingTables) {
    const ErrorLog errors;
    AchievementController& awards = *AchievementController::instance();
    // Without the fixture both tables are missing. initController gives up at the first one it
    // misses, so it takes the second call, with categories in place, to get as far as the
    // achievements.
    awards.initController();
    setTable(&DataHolder::achievementsCategories, Record{{"1", Record{{"id", 1}}}});
    awards.initController();
    EXPECT_THAT(errors.messages(), ElementsAre("amfCategories is NULL", "amfAchievements is NULL"));
}
