#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/MainMap/MapObjects/SiloMapObject.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

using engine::Point;

class StorageTest : public testing::Test {
protected:
    static constexpr int Wheat = 1;
    static constexpr int Milk = 2;

    // Each holds 100, and the silo's column is 100 points high.
    void build(int buildStage) {
        setPlayer(3);
        setTable(&DataHolder::resources,
                 Record{{"1", Record{{"storageType", "silo"}}}, {"2", Record{{"storageType", "barn"}}}});
        setTable(&DataHolder::artikuls,
                 Record{{"1", FarmStage::building("barn", {{"storageBarnCapacity", 100}}, buildStage)},
                        {"2", FarmStage::building("silo", {{"storageSiloCapacity", 100}}, buildStage)}});
        stage.load(farm);
    }
    static const engine::Node& gauge(const AnimatedMapObject* building, const char* animation) {
        return *building->getAnimation()->getLayer(animation, "progress_bar")->getSprite()->getSprite();
    }
    Point barnMarker() { return gauge(map.getBarn(), "default").getChildren().at(0)->getPosition(); }

    FarmStage stage;
    const List farm{FarmStage::object(1, 1, 28, 16), FarmStage::object(2, 2, 29, 16)};
    UserController& user = *UserController::instance();
    MapController& map = *MapController::instance();
};

TEST_F(StorageTest, TheSilosColumnFollowsTheGrainInBothAnimations) {
    build(3);
    for (const auto& [added, height] : {std::pair{0, 0.0f}, {40, 40.0f}, {90, 100.0f}}) {
        user.addResource(Wheat, added, true);
        for (const char* const animation : {"default", "click"}) {
            const auto& pictures = gauge(map.getSilo(), animation).getChildren();
            EXPECT_FLOAT_EQ(pictures.at(0)->getContentSize().height, height);
            EXPECT_EQ(pictures.at(1)->getPosition(), (Point{6, height - 25}));
        }
    }
    EXPECT_FALSE(gauge(map.getSilo(), "click").isVisible());
}

TEST_F(StorageTest, AtNightfallTheColumnKeepsItsHeight) {
    build(3);
    user.addResource(Wheat, 40, true);
    makeItNight();
    SkeletAnimation* const picture = map.getSilo()->getAnimation();
    dynamic_cast<MapSkeleton&>(*picture).followTimeOfDay();
    const auto& column =
        dynamic_cast<const engine::Sprite&>(*gauge(map.getSilo(), "default").getChildren().at(0));
    EXPECT_EQ(pictureNameOf(column), "granary_3_progress_full.png");
    EXPECT_EQ(column.getTexture(), picture->getBatch()->getBatchNode()->getTexture());
    EXPECT_FLOAT_EQ(column.getContentSize().height, 40);
    user.addResource(Wheat, 10, true);
    EXPECT_FLOAT_EQ(column.getContentSize().height, 50);
}

TEST_F(StorageTest, TheBarnsMarkerGlidesAndGoesWithTheAnimation) {
    build(1);
    EXPECT_EQ(barnMarker(), (Point{38, 32}));
    user.addResource(Milk, 50, false);
    stage.run(0.2f);
    EXPECT_THAT(barnMarker().y, testing::AllOf(testing::Gt(33), testing::Lt(60)));

    map.getBarn()->onClick(nullptr);
    EXPECT_TRUE(gauge(map.getBarn(), "default").getChildren().empty());
    EXPECT_EQ(gauge(map.getBarn(), "click").getChildren().count(), 1);
    stage.run(1);
    EXPECT_EQ(barnMarker(), (Point{38, 65}));
}

TEST_F(StorageTest, ABuildingThatStaysShowsTheFriendsStorage) {
    build(1);
    user.setIsUserFarm(false);
    user.setFriendBarnItemsCount(100);
    stage.load(farm, true);
    stage.run(1);
    EXPECT_EQ(barnMarker(), (Point{38, 98}));
}

TEST_F(StorageTest, AnUnknownStageDoesNoHarm) {
    const ErrorLog errors;
    build(5);
    EXPECT_EQ(barnMarker(), Point());
    EXPECT_THAT(errors.messages(), testing::Contains("Unknown barn level!"));
}
