/*
 * Drives the rain cloud by finger over a farm and checks what it does to the cells below: beds
 * grow faster, and free cells get puddles. Most tests start with grabCloud, which makes the cloud
 * and holds it, and then use dragTo to put it over a cell. While it is held, the cloud is among
 * the targets that lock the map's scrolling, which is how the tests tell who has it. Two clocks
 * matter: the server time sets the phase of the rain, and running the stage moves the cloud and
 * its effects.
 */
#include "Classes/MainMap/Rain/Rain.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/MushroomMapObject.h"
#include "Classes/MainMap/MapObjects/PuddleMapObject.h"
#include "Classes/Shop/Shop.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"

#include <algorithm>
#include <cmath>

using engine::Point;
using testing::ElementsAre;
using testing::IsEmpty;

static std::string shows(const AnimatedMapObject& object) { return object.getAnimation()->getAnimationId(); }

// It rains from 1000 to 1090, and wheat grows on the bed at 28, 16.
class Raining : public ProducingFarm {
protected:
    Raining() {
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
        stage.addSkeleton("cloud");
        stage.addSkeleton("rain");
        // Keeps stray puddles and mushrooms out of tests that don't ask for them.
        leaves("nothing");
        logic.startProduction(Bed, Wheat, 1);
        // Throws away the command of the production just started, so that later checks see what
        // the rain sends.
        takeSentCommands();
        user.setRainData(RainData(Record{{"start", 1000}, {"till", 1090}, {"growEffectLeft", 100}}));
    }

    void leaves(const char* trace) {
        // With a single entry in the list, the weighted choice has one possible result.
        const List drops{
            Record{{"dropType", trace}, {"weight", 1}, {"model", *FarmStage::item({}).find("model")}}};
        user.setEnvConfig(Record{{"rainEffectPerSecond", 1}, {"rainMaxEffect", 20}, {"rainDrops", drops}});
    }

    static MainMap& map() { return *MainMap::instance(); }
    // Needs a cloud on the map, so call it after addRain.
    static Rain* cloud() { return static_cast<Rain*>(map().getRainHolder()->getPlaceholderOwner()); }

    // Over cells without a bed.
    void grabCloud() {
        // The time must lie within the rain, here one second after its start.
        user.setServerTime(1001);
        MapController::instance()->addRain();
        cloud()->setPosition({-120, 0});
        stage.run(0.6f);
        finger.press(cloud()->toWorld(cloud()->touchFrame().origin));
    }

    void dragTo(int x, int y) {
        const Point inCell = MainMapModel::getPositionOfPlaceholder(x, y) + Point{2, 1};
        // The map comes to the finger, which keeps clear of the screen's edges that way.
        const Point middle = NQDefine::getScreenCenter();
        // The finger holds the cloud by its touch frame's origin, so the map is shifted until the
        // cell point plus that origin lies at the middle. The shift is measured in map units and
        // added to the map's position, which fits at zoom 1.
        map().setPosition(map().getPosition() + map().toLocal(middle) - inCell -
                          cloud()->touchFrame().origin);
        finger.moveTo(middle);
    }

    template <class Trace>
    engine::WeakRef<Trace> sprout(int x, int y) {
        // The weak reference lets a test see when the object is destroyed.
        Trace* const trace = Trace::create("thing");
        trace->settleAt(x, y, "puddle");
        return trace;
    }

    Finger finger;
    ErrorLog log;
};

TEST_F(Raining, TheCloudThinsOutAndLeavesNothingBehind) {
    grabCloud();
    // The cloud ends while the finger is still down, so the weak reference shows that it is really
    // freed, and the later lift must cope with its absence.
    const engine::WeakRef<Rain> held = cloud();
    ASSERT_TRUE(map().getLockMapScrollingTargets().contains(cloud()));
    // The 90 seconds fall into three phases of 30: 1030 is the last second of the first, and 1031
    // opens the second.
    for (const auto& [time, phase] : {std::pair{1030, "phase_1"},
                                      {1031, "phase_2"},
                                      {1060, "phase_2"},
                                      {1061, "phase_3"},
                                      {1090, "disappear"}}) {
        user.setServerTime(time - 1);
        pass(1);
        EXPECT_EQ(shows(*cloud()), phase) << time;
    }
    stage.run(1);
    EXPECT_FALSE(held);
    EXPECT_THAT(map().getLockMapScrollingTargets(), IsEmpty());
    finger.lift();
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Raining, ABedIsWateredOnlyWhileTheCloudStaysOverIt) {
    grabCloud();
    dragTo(28, 16);
    // A stay of 0.3 seconds is too short to count, so the bed's time is still 1600 after the cloud
    // has left.
    stage.run(0.3f);
    dragTo(25, 15);
    stage.run(2);
    EXPECT_EQ(slot(Bed).hTime, 1600);

    dragTo(28, 16);
    stage.run(1.2f);
    dragTo(29, 15); // it is still one of the four cells
    // The two stays add up to 2.8 seconds and are told as time=2. Nothing is sent until the cloud
    // leaves the bed, so moving between its cells must not end the stay.
    stage.run(1.6f);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    dragTo(25, 15);
    EXPECT_EQ(slot(Bed).hTime, 1588);
    EXPECT_THAT(takeSentCommands(), ElementsAre("rainWaterBed objectId=1 time=2"));
}

TEST_F(Raining, WhatWasWateredIsToldBeforeAnotherFarmIsShown) {
    grabCloud();
    dragTo(28, 16);
    stage.run(1.8f);
    // Loading cuts the watering short while the cloud is still over the bed, so the 1.8 seconds so
    // far have to be sent as time=1.
    stage.load({FarmStage::object(Bed, Bed, 28, 16)}, true);
    EXPECT_THAT(takeSentCommands(), testing::Contains("rainWaterBed objectId=1 time=1"));
}

TEST_F(Raining, AHeldCloudStaysAndOneLetGoFarOutComesBack) {
    grabCloud();
    cloud()->setPosition({-3000, 0});
    stage.run(3.5f);
    EXPECT_EQ(cloud()->getPosition(), Point(-3000, 0));
    finger.lift();
    stage.run(2);
    EXPECT_GT(cloud()->getPosition().x, -3000);
}

TEST_F(Raining, ASecondFingerNeitherMovesNorFreesTheCloud) {
    grabCloud();
    dragTo(28, 16);
    const Point place = cloud()->getPosition();
    // Has its own touch number, by which the cloud can tell it from the finger that holds it.
    Finger second(1);
    second.press({100, 100});
    second.moveTo({300, 200});
    second.lift();
    EXPECT_EQ(cloud()->getPosition(), place);
    EXPECT_TRUE(map().getLockMapScrollingTargets().contains(cloud()));
}

TEST_F(Raining, NightfallLeavesTheCloudInThePlayersHand) {
    grabCloud();
    const Rain* const held = cloud();
    letNightFall();
    // The same address means that the cloud was kept, not made anew.
    EXPECT_EQ(cloud(), held);
    EXPECT_TRUE(map().getLockMapScrollingTargets().contains(held));
}

TEST_F(Raining, TheCloudIsNotGrabbedThroughTheShop) {
    grabCloud();
    finger.lift();
    WindowManager::instance()->addWindow(MainMapInterface::instance());
    WindowManager::instance()->addWindow(Shop::instance());
    stage.run(1);
    for (const float share : {0.05f, 0.95f}) {
        const Point place{share * NQDefine::width(), NQDefine::height() / 2};
        const Point now = cloud()->toWorld(cloud()->touchFrame().origin);
        // Brings the cloud's grip under the chosen place, so that the shop alone decides whether
        // the press reaches it.
        cloud()->setPosition(cloud()->getPosition() + map().toLocal(place) - map().toLocal(now));
        const bool isCovered = Shop::instance()->covers(place);
        // Makes sure that the left place is covered and the right one open; otherwise one of the
        // two cases would go untested.
        ASSERT_EQ(isCovered, share < 0.5f);
        finger.press(place);
        EXPECT_NE(map().getLockMapScrollingTargets().contains(cloud()), isCovered);
        finger.lift();
    }
}

TEST_F(Raining, FreeCellsBelowTheCloudGetPuddles) {
    grabCloud();
    leaves("puddle");
    const std::size_t records = user.getMapObjects()->size();
    dragTo(28, 16);
    stage.run(0.7f);
    // The bed's own cells take no puddle, so the new records come from the free cells around it.
    EXPECT_EQ(user.getMapObjects()->size(), records + 3);
    stage.run(5.5f);
    EXPECT_EQ(user.getMapObjects()->size(), records);
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Raining, APuddleSpreadsWhereThereIsRoomAndDriesAfterTheRain) {
    const auto free = sprout<PuddleMapObject>(20, 20);
    const auto besideBed = sprout<PuddleMapObject>(27, 16);
    free.get()->startWater();
    besideBed.get()->startWater();
    pass(3);
    EXPECT_EQ(shows(*free.get()), "phase_3");
    pass(20);
    EXPECT_EQ(shows(*free.get()), "phase_4");
    // The bed blocks the next cell, so this puddle stops one phase short of the free one.
    EXPECT_EQ(shows(*besideBed.get()), "phase_3");

    // The rain is over at 1090. After 15 more seconds the puddle is down to its first phase, and
    // one second later its cell is free.
    user.setServerTime(1090);
    pass(15);
    EXPECT_EQ(shows(*free.get()), "phase_1");
    pass(1);
    EXPECT_TRUE(MainMapModel::instance()->isPlaceholderEmptyAtPos(20, 20));
}

TEST_F(Raining, AMushroomGrowsForTwelveSeconds) {
    const auto mushroom = sprout<MushroomMapObject>(20, 20);
    // Shifts the checks by half a second, away from the moments of change: phase_2 is missing at
    // 2.5 seconds and there at 3.5, and click_4 comes between 11.5 and 12.5.
    stage.run(0.5f);
    for (const char* look : {"phase_2", "phase_3", "phase_4", "click_4"}) {
        pass(2);
        EXPECT_NE(shows(*mushroom.get()), look);
        pass(1);
        EXPECT_EQ(shows(*mushroom.get()), look);
    }
    stage.run(0.5f);
    EXPECT_FALSE(mushroom);
}

static bool isFinite(const engine::Node& node) {
    // A coordinate that is infinite or not a number spoils the length too, so one test covers
    // both.
    return std::isfinite(node.getPosition().length()) && std::isfinite(node.getRotation()) &&
           std::ranges::all_of(node.getChildren(), [](const auto& child) { return isFinite(*child); });
}

TEST_F(Raining, AStepOfNoLengthTiltsNothing) {
    EXPECT_EQ(Point().normalized(), Point());
    FarmStage::writeSquares("GraphicDump/rain/lib", 2, {"img_1"});
    grabCloud();
    dragTo(20, 20);
    // The finger is already at the centre after dragTo, so this move has no length and no
    // direction to derive a tilt from.
    finger.moveTo(NQDefine::getScreenCenter());
    stage.run(1);
    EXPECT_TRUE(isFinite(*cloud()));
}
