/*
 * Watches a single bird or bat fly over a bare farm, land, take fright and come back. The fixture
 * sets the size of the map and the tables first, since the load that follows brings up the bird
 * from them. Height is read from the animation's own y position, while the object data tells the
 * cell it is over, so a flying bird is checked by both.
 */
#include "Classes/MainMap/MapObjects/BirdMapObject.h"

#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ProducingFarm.h"

#include <cstdlib>
#include <functional>

class Birds : public ProducingFarm {
protected:
    // On a farm with sides of so many cells. The nest is its only other object.
    BirdMapObject& release(const char* behavior, int side, int spawn, const List& nest = {}) {
        stage.load({});
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = side;
        const Record kind{{"choice", "animal"}, {"behavior", behavior}, {"speed", 600}};
        setTable(&DataHolder::artikuls,
                 Record{{"1", FarmStage::item(kind)}, {"2", FarmStage::building("birdPlace")}});
        const List spawns{Record{{"x", spawn}, {"y", spawn}}};
        setTable(&DataHolder::beastSettings, Record{{"birdCount", 1}, {"spawns", spawns}});
        // A fixed seed makes whatever is drawn from std::rand repeat from run to run. It is set
        // right before the load that brings up the bird.
        std::srand(1);
        stage.load(nest);
        // The bird is taken to be the first of the user's objects, also when a nest with id 1 is
        // loaded beside it.
        return *MapController::instance()->getObject<BirdMapObject>(user.getMapObjects()->begin()->first);
    }

    static float heightOf(const BirdMapObject& bird) { return bird.getAnimation()->getPosition().y; }
    static std::string shows(const BirdMapObject& bird) { return bird.getAnimation()->getAnimationId(); }
    // Gives whether it came to that within a few minutes.
    bool runUntil(const std::function<bool()>& holds) {
        // The condition is looked at before each step, so one that already holds costs no time.
        // The limit is 2400 steps of 0.1, which is 240 seconds.
        for (int i = 0; i < 2400 && !holds(); ++i) stage.run(0.1f);
        return holds();
    }

    ErrorLog log;
};

TEST_F(Birds, ASparrowRestsOnTheGroundAndTakesOffAtATap) {
    BirdMapObject& bird = release("bird", 40, 20);
    ASSERT_TRUE(runUntil([&] { return shows(bird) == "idle"; }));
    EXPECT_EQ(heightOf(bird), 0);
    bird.onClick(nullptr);
    EXPECT_EQ(shows(bird), "walk");
    stage.run(0.7f);
    EXPECT_GE(heightOf(bird), 150);
    // The area that takes taps has to rise with the picture, or a flying bird could only be tapped
    // at the spot on the ground below it.
    EXPECT_EQ(bird.touchFrame().origin.y, bird.getAnimation()->frame().origin.y + heightOf(bird));
    EXPECT_THAT(log.messages(), testing::IsEmpty());
}

TEST_F(Birds, ASparrowComesToANestAndFliesOffWhenThatIsTappedOrLifted) {
    const BirdMapObject& bird = release("bird", 40, 20, {FarmStage::object(1, 2, 30, 12)});
    DecorMapObject& nest = *MapController::instance()->getObject<DecorMapObject>(1);
    const std::function<void()> disturbances[] = {[&] { nest.onClick(nullptr); },
                                                  [&] { nest.enableMovingMode(); }};
    // The second round begins with the bird in flight, so it also shows that a nest it was
    // frightened from can be used again.
    for (const auto& disturb : disturbances) {
        ASSERT_TRUE(runUntil([&] { return shows(bird) == "idle"; }));
        EXPECT_EQ(bird.getObjectData()->getPosition(), nest.getObjectData()->getPosition());
        EXPECT_GT(bird.getZOrder(), nest.getZOrder());
        disturb();
        EXPECT_EQ(shows(bird), "walk");
        stage.run(2);
        EXPECT_NE(bird.getObjectData()->getPosition(), nest.getObjectData()->getPosition());
        EXPECT_GE(heightOf(bird), 150);
    }
}

TEST_F(Birds, ABatStaysBetweenItsHeightsAndOverTheFarm) {
    // Night has to fall before release() loads the farm, so that the bat is brought up in the
    // dark.
    makeItNight();
    const BirdMapObject& bat = release("bat", 12, 6);
    for (int i = 0; i < 300; ++i) {
        stage.run(0.1f);
        ASSERT_THAT(heightOf(bat), testing::AllOf(testing::Ge(150), testing::Le(300)));
        // With sides of 12 the cells run from 0 to 11, and the area is given by its lowest x and
        // highest y.
        ASSERT_TRUE(RoamingMapObject::isPointInArea(bat.getObjectData()->getPosition(), {0, 11}, 12, 12));
    }
}

TEST_F(Birds, OneWithNowhereToGoHidesAndComesBack) {
    BirdMapObject& bird = release("bird", 40, 20);
    // The size is shared by all map objects and read while the bird is flying, so a width of 0
    // takes away its destinations without a new load.
    BaseMapObject::mapWidth = 0;
    ASSERT_TRUE(runUntil([&] { return !bird.isVisible(); }));
    EXPECT_GT(bird.getObjectData()->x, 5) << "it has flown to the corner of the map";
    BaseMapObject::mapWidth = 40;
    bird.onClick(nullptr);
    EXPECT_TRUE(runUntil([&] { return bird.isVisible(); }));
}
