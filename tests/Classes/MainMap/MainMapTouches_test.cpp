/*
 * Touches objects on the map with simulated fingers and checks which one answers, how its colour
 * shows it, and how a long press lifts it and carries it elsewhere. Tapping covers the choice of
 * the object: the owner of the touched cell, pictures that rise above their own cell, and the
 * locks and switches that keep objects from reacting. Moving lifts a bench, carries it by the
 * finger and puts it down with a later touch, which is when moveObject is reported. Places are
 * given as cells, and screenOf turns them into points on the screen.
 */
#include "Classes/GameLogic/ActionsProtocol.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "NQ/Listening.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"
#include "tests/support/MapStage.h"

#include <gmock/gmock.h>

using engine::Color;
using engine::Point;

// The tints by which the tests tell the state of an object: white when left alone, grey under the
// finger, reddish over cells where it cannot stand.
static constexpr Color kNormal{255, 255, 255};
static constexpr Color kSelected{148, 148, 148};
static constexpr Color kRed{255, 120, 120};

using Tapping = MapStage;

TEST_F(Tapping, AnObjectIsDarkUnderTheFingerAndClickedWhenItLifts) {
    Dummy* const barn = put(28, 16, 4, 4);
    Finger finger;
    // A footprint grows from its cell towards higher x and lower y: the barn covers x 28 to 31 and
    // y 13 to 16, so this is its far corner and (32, 13) is outside.
    finger.press(screenOf(31, 13));
    finger.moveTo(screenOf(31, 13) + Point{4, 0});
    EXPECT_EQ(barn->getColor(), kSelected);
    finger.lift();
    EXPECT_EQ(barn->getColor(), kNormal);
    EXPECT_EQ(barn->clicks, 1);

    finger.press(screenOf(31, 13));
    finger.moveTo(screenOf(31, 13) + Point{11, 0});
    finger.lift();
    Finger::tap(screenOf(32, 13));
    EXPECT_EQ(barn->getColor(), kNormal);
    EXPECT_EQ(barn->clicks, 1);
}

TEST_F(Tapping, TheOwnerOfTheCellComesFirstThenTheForemostPicture) {
    // The cells of this test share x + y = 44 and so one vertical line. The foot of front is at 15
    // * (14 - 30) = -240 and its picture ends at 60, while that of behind goes from -180 to 120.
    // (24, 20) at -60 is thus in both, (19, 25) at 90 only in the latter.
    Dummy* const front = withPicture(put(30, 14), 100, 300);
    Dummy* const behind = withPicture(put(28, 16), 100, 300);
    Dummy* const bed = put(26, 18);
    const auto tapped = [&](Point point) {
        Finger finger;
        finger.press(point);
        const BaseMapObject* const object = map().getCurClickedMapObject();
        finger.lift();
        return object;
    };
    EXPECT_EQ(tapped(screenOf(26, 18)), bed);
    EXPECT_EQ(tapped(screenOf(24, 20)), front);
    EXPECT_EQ(tapped(screenOf(19, 25)), behind);
    front->setNeedIgnoreClick(true);
    EXPECT_EQ(tapped(screenOf(24, 20)), behind);

    // A touch counts y from the top and screenOf from the bottom, hence 640 minus y.
    const auto touch = engine::Ref(engine::Touch::create(0, {480, 640 - screenOf(24, 20).y}));
    const MainMap::Controllers onlyBehind{behind->getButtons()};
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(map().getClickedMapObject(touch.get(), &onlyBehind), behind);

    UserController::instance()->setIsUserFarm(false);
    EXPECT_EQ(tapped(screenOf(26, 18)), nullptr);
    EXPECT_EQ(tapped(screenOf(24, 20)), nullptr);
}

TEST_F(Tapping, ThePictureUnderTheFingerComesBeforeTheOwnerOfTheCell) {
    const GlScreen screen;
    const auto white = textureOf({"WW", "WW"});
    Dummy* const hut = withPicture(put(30, 14), 100, 200);
    engine::Sprite* const walls = engine::Sprite::createWithTexture(white.get());
    walls->setPosition({0, 100});
    walls->setScaleX(50);
    walls->setScaleY(100);
    hut->addChild(walls);
    const Dummy* const bed = put(26, 18);
    const auto touched = [](int x, int y) { return map().findTouchedObject(screenOf(x, y)); };
    // The bed owns this cell, but it lies 120 points above the foot of the hut, inside walls that
    // cover 100 x 200.
    EXPECT_EQ(touched(26, 18), hut);

    walls->setOpacity(100);
    EXPECT_EQ(touched(26, 18), bed);
    walls->setOpacity(255);
    hut->setNeedIgnoreClick(true);
    EXPECT_EQ(touched(26, 18), bed);
    hut->setNeedIgnoreClick(false);
    // Id 0 stands for all objects, so the bed alone is on after the next line.
    map().enableMapObject(0, false);
    map().enableMapObject(bed->getObjectId(), true);
    EXPECT_EQ(touched(26, 18), bed);
    map().enableMapObject(0, true);

    Dummy* const lamp = withPicture(put(31, 13), 30, 300);
    // The lamp has a frame but no sprite to hit. At 30 wide the frame is enough, and it stands in
    // front of the hut; at 80 wide a real hit is asked for, and the hut has one.
    EXPECT_EQ(touched(25, 19), lamp) << "it is too thin to be hit exactly";
    withPicture(lamp, 80, 300);
    EXPECT_EQ(touched(25, 19), hut);
}

struct Land : Dummy {
    bool isLand() const override { return true; }
};

TEST_F(Tapping, LockedLandGivesWayToTheBuildingThatStandsBeforeIt) {
    Dummy* const mill = put(28, 16);
    mill->frame = {0, 0, 100, 300};
    mill->updateFrame();
    const auto land = engine::makeRef<Land>();
    land->setIsPlaceholderOwner(true);
    cell(26, 18)->addMapObject(land.get());
    cell(30, 14)->setLinkedMapObject(land.get());
    // This cell lies 60 points above the foot of the mill, behind its picture. (30, 14) lies 60
    // below it, in front, where the land keeps the tap.
    Finger::tap(screenOf(26, 18));
    EXPECT_EQ(mill->clicks, 1);
    EXPECT_EQ(land->clicks, 0);
    Finger::tap(screenOf(30, 14));
    EXPECT_EQ(mill->clicks, 1);
    EXPECT_EQ(land->clicks, 1);
}

TEST_F(Tapping, TheCrownOfATreeOnLockedLandMeansTheLand) {
    const auto land = engine::makeRef<Land>();
    const Dummy* const tree = withPicture(put(28, 16), 100, 300);
    cell(28, 16)->addMapObject(land.get());
    // This is 90 points above the cell that tree and land share, where the picture of the tree is.
    // The tap still goes to the land as long as it owns that cell.
    Finger::tap(screenOf(25, 19));
    EXPECT_EQ(land->clicks, 1);
    EXPECT_EQ(tree->clicks, 0);

    land->setIsPlaceholderOwner(false);
    Finger::tap(screenOf(25, 19));
    EXPECT_EQ(tree->clicks, 1);
}

TEST_F(Tapping, OutsideTheGridThereIsNothingToTap) {
    map().moveMapToDistance({9000, 9000}, 0);
    stage.run(0.1f);
    // The tap below must cope with a point that has no cell.
    ASSERT_EQ(map().getCellAtScreenPos({10, 10}), nullptr);
    Finger::tap({10, 10});
}

TEST_F(Tapping, WhileObjectsAreOffOnlyThoseThatWereSwitchedOnReact) {
    Dummy* const wanted = put(28, 16);
    Dummy* const other = withPicture(put(32, 20), 50, 200);
    map().enableMapObject(0, false);
    map().enableMapObject(wanted->getObjectId(), true);
    for (const Point point : {screenOf(28, 16), screenOf(32, 20), screenOf(29, 23)}) Finger::tap(point);
    EXPECT_EQ(wanted->clicks, 1);
    EXPECT_EQ(other->clicks, 0);
    map().enableMapObject(0, true);
    Finger::tap(screenOf(29, 23));
    EXPECT_EQ(other->clicks, 1);
}

TEST_F(Tapping, ALockThatComesDuringATouchEndsItWithoutAClickOrALongPress) {
    Dummy* const bed = put(28, 16);
    bed->getObjectData()->artikulFlags = 1;
    const auto window = engine::makeRef<engine::Node>();
    Finger finger;
    finger.press(kMiddle);
    map().setLockMapClicking(window.get(), true);
    finger.lift();
    // Long enough for a long press to show itself if the lock had left it pending.
    stage.run(1);
    EXPECT_EQ(bed->clicks, 0);
    EXPECT_EQ(bed->getColor(), kNormal);
    EXPECT_FALSE(bed->getMovingMode());
}

TEST_F(Tapping, AVisitorLiftsNothing) {
    struct Tree : Dummy {
        bool ignoreClickIfNotUsersObject() const override { return false; }
    };
    const auto tree = engine::makeRef<Tree>();
    bind(*tree, 28, 16, 1, 1);
    tree->setIsPlaceholderOwner(true);
    ASSERT_TRUE(tree->placeWholeObjectAtPlaceholder(cell(28, 16)));
    tree->getObjectData()->artikulFlags = 1;
    UserController::instance()->setIsUserFarm(false);
    Finger finger;
    finger.press(kMiddle);
    // Shows that the touch did reach the tree, so the missing lift below is due to the visit.
    ASSERT_EQ(tree->getColor(), kSelected);
    stage.run(1);
    EXPECT_FALSE(tree->getMovingMode());
    finger.lift();
}

TEST_F(Tapping, AnObjectMayGoUnderTheFinger) {
    Dummy* const guest = put(28, 16);
    guest->getObjectData()->artikulFlags = 1;
    Finger finger;
    finger.press(kMiddle);
    // Both the pending long press and the end of the touch now come after the object has left the
    // map.
    guest->removeFromMap();
    stage.run(1);
    finger.lift();
    EXPECT_EQ(map().getCurSessionMovingObject(), nullptr);
}

TEST_F(Tapping, AButtonThatItsObjectPressedIsReleasedWithTheTouch) {
    ButtonsController* const buttons = withPicture(put(28, 16, 1, 1, false), 100, 100)->getButtons();
    // The second round finds the button again only if the first tap released it.
    for (int touches = 0; touches < 2; ++touches) {
        EXPECT_NE(buttons->castTouchedButton(kMiddle + Point{0, 50}), nullptr);
        Finger::tap(kMiddle + Point{0, 50});
    }
}

namespace {

struct Actions : ActionsProtocol {
    MOCK_METHOD(void, buyArtikul, (int, int, int, int), (override));
    MOCK_METHOD(void, buyAnimal, (int, int, int), (override));
    MOCK_METHOD(void, startProduction, (int, int, int), (override));
    MOCK_METHOD(void, harvestProduction, (int, int), (override));
    MOCK_METHOD(void, speedupProduction, (int, int), (override));
    MOCK_METHOD(void, completeBuilding, (int), (override));
    MOCK_METHOD(void, destroyObject, (int), (override));
    MOCK_METHOD(void, moveObject, (int, int, int, int), (override));
    MOCK_METHOD(void, speedupBuilding, (int), (override));
    Listening<ActionsProtocol> listening{this};
};

// A bench of 2 x 1 at (28, 16).
class Moving : public MapStage {
protected:
    // Runs once the members are built, so bench and record are already there.
    Moving() { record->artikulFlags = 1; }

    void lift() {
        finger.press(screenOf(28, 16));
        stage.run(0.75f);
    }
    // At this zoom it rides three cells from the finger.
    void carryTo(int x, int y) { finger.moveTo(screenOf(x + 3, y)); }
    Point place() const { return map().getCellMapCoords(bench); }

    Dummy* const bench = put(28, 16, 2, 1);
    // Shared, so it can still be read after the bench itself is gone.
    const std::shared_ptr<MapObjectDataBase> record = bench->getObjectData();
    // Strict: an action that a test does not expect fails it, so a test without EXPECT_CALL also
    // claims that nothing was reported.
    testing::StrictMock<Actions> actions;
    Finger finger;
};

}

TEST_F(Moving, AShortPressIsAClick) {
    finger.press(kMiddle);
    stage.run(0.6f);
    finger.lift();
    stage.run(1);
    EXPECT_EQ(bench->clicks, 1);
    EXPECT_FALSE(bench->getMovingMode());
}

TEST_F(Moving, ALongPressLiftsAnObjectAndATapElsewherePutsItDown) {
    const Point view = map().getPosition();
    lift();
    EXPECT_EQ(place(), Point(28, 16));
    EXPECT_TRUE(cell(28, 16)->isCellEmpty());
    carryTo(30, 20);
    finger.lift();
    // Lifting the finger leaves the bench in hand; its new place is settled by the tap elsewhere.
    EXPECT_EQ(record->x, 28);

    EXPECT_CALL(actions, moveObject(record->objectId, 30, 20, 0));
    Finger::tap(screenOf(24, 14));
    stage.run(1);
    EXPECT_EQ(bench->getParent(), cell(30, 20));
    EXPECT_EQ(cell(31, 20)->getPlaceholderOwner(), bench);
    EXPECT_EQ(cell(30, 20)->getZOrder(), 311);
    EXPECT_EQ(bench->getColor(), kNormal);
    EXPECT_EQ(bench->clicks, 0);
    EXPECT_EQ(map().getPosition(), view);
}

TEST_F(Moving, TheBackKeyPutsDownWhatIsLifted) {
    lift();
    carryTo(30, 20);
    finger.lift();
    EXPECT_CALL(actions, moveObject(record->objectId, 30, 20, 0));
    SowingFan::instance()->onBackKey();
    EXPECT_EQ(bench->getParent(), cell(30, 20));
    EXPECT_FALSE(bench->getMovingMode());
}

TEST_F(Moving, WhatWasOnlyLiftedAndTappedComesDownWhereItStood) {
    lift();
    finger.lift();
    // This is the second cell of the bench. The tap must not put it down: moveObject is not
    // expected yet and would fail the test.
    Finger::tap(screenOf(29, 16));
    EXPECT_CALL(actions, moveObject(record->objectId, 28, 16, 0));
    Finger::tap(screenOf(24, 14));
    EXPECT_EQ(bench->getParent(), cell(28, 16));
}

TEST_F(Moving, WhereItCannotStandItIsRedAndGoesBackAsItWas) {
    put(30, 19);
    lift();
    // Turned, the bench needs (30, 20) and (30, 19), where something stands; unturned it would
    // fit.
    bench->rotateObject();
    carryTo(30, 20);
    stage.run(0.3f);
    EXPECT_EQ(bench->getColor(), kRed);
    finger.lift();
    EXPECT_EQ(place(), Point(28, 16));
    EXPECT_FALSE(record->isFlipped);
    EXPECT_TRUE(bench->getMovingMode());
}

TEST_F(Moving, NearAnEdgeItTakesTheMapAlongAndStaysInHand) {
    const Point view = map().getPosition();
    lift();
    finger.moveTo({950, 320});
    const Point held = map().getScreenCoordsOfObject(bench);
    stage.run(1.1f);
    EXPECT_EQ(map().getPosition() - view, Point(-192, 0));
    // The object goes from cell to cell while the map slides, so it may be off by up to the width
    // of a cell, 60 points.
    EXPECT_LT(map().getScreenCoordsOfObject(bench).distance(held), 60);
}

TEST_F(Moving, ANewObjectTakesTheMapAlongOnlyOnceItHasLeftTheEdge) {
    const Point view = map().getPosition();
    record->setIsPlaced(false);
    lift();
    finger.moveTo({950, 320});
    stage.run(1.1f);
    EXPECT_EQ(map().getPosition(), view);
    finger.moveTo(kMiddle);
    finger.moveTo({950, 320});
    stage.run(1.1f);
    EXPECT_EQ(map().getPosition() - view, Point(-192, 0));
}

TEST_F(Moving, ANewObjectThatCannotStandThereIsDropped) {
    put(30, 20);
    record->setIsPlaced(false);
    const engine::WeakRef<Dummy> alive = bench;
    lift();
    carryTo(30, 20);
    finger.lift();
    stage.run(0.1f);
    // The object is destroyed by now, so bench may not be used from here on.
    EXPECT_FALSE(alive);
    EXPECT_FALSE(UserController::instance()->getMapObjectDataForObjectId(record->objectId));
    EXPECT_TRUE(cell(28, 16)->isCellEmpty());
}

TEST_F(Moving, ASecondFingerNeitherPutsDownNorTakesWhatTheFirstOneCarries) {
    record->setIsPlaced(false); // one that would be paid for
    lift();
    carryTo(30, 20);
    Finger second(1);
    second.press(screenOf(24, 14));
    second.moveTo(screenOf(22, 14));
    second.lift();
    EXPECT_EQ(place(), Point(30, 20));
    EXPECT_TRUE(bench->getMovingMode());
    carryTo(31, 20);
    EXPECT_EQ(place(), Point(31, 20));
}

TEST_F(Moving, WhatMayOnlyBeThrownAwayComesDownWithTheNextTouch) {
    record->artikulFlags = 8;
    lift();
    finger.lift();
    Finger::tap(screenOf(24, 14));
    stage.run(1);
    EXPECT_EQ(bench->getParent(), cell(28, 16));
    EXPECT_EQ(bench->getColor(), kNormal);
}

TEST_F(Moving, WhatDoesNotFitComesDownBeforeAnotherObjectIsTaken) {
    Dummy* const other = put(30, 19);
    lift();
    carryTo(30, 20);
    finger.lift();
    // It fitted where it was carried, but turning brings it onto the neighbour at (30, 19). Taking
    // the other object then sends it back unturned.
    bench->rotateObject();
    map().setClickedObject(other);
    EXPECT_EQ(bench->getParent(), cell(28, 16));
    EXPECT_FALSE(record->isFlipped);
}

TEST_F(Moving, WhatStandsOnTheFootprintIsShownWhereItIsCarried) {
    const Dummy* const hen = withPicture(put(29, 16, 1, 1, false), 20, 20);
    const auto isShownAt = [&](int x, int y) {
        return hen->getSelfRect().contains(cell(x, y)->getPosition());
    };
    bench->enableMovingMode();
    // The position of (20, 20) serves as a distance here: (29, 16) + (20, 20) = (49, 36).
    bench->moveMovingPlaceholders(MainMapModel::getPositionOfPlaceholder(20, 20));
    EXPECT_TRUE(isShownAt(49, 36));
    bench->cancelMovingMode();
    EXPECT_TRUE(isShownAt(29, 16));
}

TEST_F(Moving, AFootprintFitsOnFreeCellsOfTheFarm) {
    Dummy* const bed = put(10, 10, 2, 2);
    put(20, 20, 1, 1, false);
    const std::tuple<int, int, bool> cases[] = {
        {0, 1, true},    {0, 0, false},   {-1, 5, false}, {58, 59, true}, {59, 59, false},
        {58, 60, false}, {29, 17, false}, {30, 17, true}, {20, 20, true}, {11, 10, true},
    };
    // The bed reaches one cell up in x and one down in y. (0, 0) would need y = -1 and (59, 59) x
    // = 60, beyond the 0 to 59 of the farm. (29, 17) meets the bench at (29, 16). The object on
    // (20, 20), which owns no cell, and the cells of the bed itself are no hindrance.
    for (const auto& [x, y, fits] : cases)
        EXPECT_EQ(bed->canPlaceWholeObjectAtPlaceholder(cell(x, y)), fits) << x << " " << y;
}

TEST_F(Moving, AnObjectThatIsTurnedOnTheSpotMustFitAnew) {
    put(28, 15);
    bench->enableMovingMode();
    EXPECT_TRUE(bench->canPlaceWholeObjectAtPlaceholder(cell(28, 16)));
    bench->rotateObject();
    // The cell is the same as before the turn, but the bench now needs (28, 15) too, so an earlier
    // answer may not be reused.
    EXPECT_FALSE(bench->canPlaceWholeObjectAtPlaceholder(cell(28, 16)));
    bench->moveMovingPlaceholders(MainMapModel::getPositionOfPlaceholder(2, 0));
    EXPECT_TRUE(bench->isClickedMovingObjectCell(cell(30, 15)));
    bench->finishMovingModeAtPos(30, 16);
    EXPECT_EQ(cell(30, 15)->getPlaceholderOwner(), bench);
    EXPECT_TRUE(cell(31, 16)->isCellEmpty());
}

TEST_F(Moving, AWalkerOutlastsTheLiftedObjectOnWhichHeStood) {
    const Dummy* const guest = put(29, 16, 1, 1, false);
    const int children = map().getChildren().count();
    bench->enableMovingMode();
    bench->removeFromMap();
    EXPECT_EQ(guest->getParent(), cell(29, 16));
    EXPECT_EQ(cell(29, 16)->getLayerId(), 0);
    EXPECT_EQ(cell(29, 16)->getPlaceholderOwner(), nullptr);
    // No cell used for carrying may stay behind on the map.
    EXPECT_EQ(map().getChildren().count(), children);
}
