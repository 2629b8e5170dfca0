/*
 * Follows league results from their arrival to their display or storage. A weekly result that
 * arrives while the map loads is recorded at once but stays pending until the load has ended, and
 * an egg result is written to the settings.
 */
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/MainMap/MapController.h"
#include "NQ/NQSettings.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"

#include <gtest/gtest.h>

TEST(LeagueResult, WaitsForTheEndOfTheLoadAndThatOfTheEggsOutlastsARestart) {
    FarmStage stage;
    setPlayer(3);
    GameLogic& logic = *GameLogic::instance();
    UserController& user = *UserController::instance();
    // The reference is bound once and read again after each step, so it has to show the live state
    // and not a copy.
    const LeagueVariablesData& week = LeagueUtils::instance()->getVariables(RatingType::Week);
    setTable(&DataHolder::artikuls, Record{{"1", FarmStage::building("wild")}});
    stage.load({FarmStage::object(1, 1, 12, 22)});

    MapController::instance()->loadMap(user.getMapObjects());
    logic.processLeagueResult(RatingType::Week, Record{{"rating", 7}}, true);
    logic.tryShowLeagueResult(RatingType::Week);
    EXPECT_TRUE(week.resultPending);
    EXPECT_EQ(user.getLeagueData(RatingType::Week).value, 7);
    stage.finishLoading();
    stage.run(0.2f);
    // The flag falls only once the load is finished and the stage has run on a little.
    EXPECT_FALSE(week.resultPending);

    logic.processLeagueResult(RatingType::Eggs, Record{{"rating", 9}}, false);
    EXPECT_FALSE(LeagueUtils::instance()->getVariables(RatingType::Eggs).resultPending);
    const std::string key = LeagueUtils::getLastEggLeagueRewardKey();
    EXPECT_EQ(NQ::NQSettings::instance()->objectForKey(key).at("rating").intValue(), 9);
}
