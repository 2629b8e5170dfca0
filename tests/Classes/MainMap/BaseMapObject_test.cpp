/*
 * Places dummies on the map grid and checks which cells they hold, how they move between cells and
 * when they are drawn. An object covers its cells as their owner and hangs below one of them, so a
 * move has to change both cell and offset without a visible jump. Drawing tests count drawings and
 * visits, to show that distant objects cost nothing.
 */
#include "Classes/MainMap/MapController.h"
#include "engine/input/TouchDispatcher.h"
#include "tests/support/MapStage.h"

using engine::Point;

using MapObject = MapStage;

TEST_F(MapObject, HoldsItsFootprintAtTheDepthOfItsMiddleUntilItIsRemoved) {
    struct Watcher : MapObjectDestroyingProtocol {
        void objectDestroying(BaseMapObject* object) override { destroyedId = object->getObjectId(); }
        int destroyedId = 0;
    } watcher;
    Dummy* const bed = put(5, 5, 2, 2);
    const int id = bed->getObjectId();
    bed->addDestroyingObserver(&watcher);
    // From its cell a footprint grows towards higher x and lower y: 2 by 2 at (5, 5) covers x 5
    // and 6, y 5 and 4.
    const auto footprint = {cell(5, 5), cell(5, 4), cell(6, 5), cell(6, 4)};
    for (const CellPlaceholder* const covered : footprint) {
        EXPECT_EQ(covered->getPlaceholderOwner(), bed);
        EXPECT_EQ(covered->getZOrder(), 301);
        EXPECT_EQ(covered->getLayerId(), id);
    }
    EXPECT_EQ(MapController::instance()->getObjectFromContainer(id), bed);
    EXPECT_FALSE(engine::TouchDispatcher::instance().isRegistered(bed));

    bed->removeFromMap();
    for (const CellPlaceholder* const covered : footprint) EXPECT_TRUE(covered->isCellEmpty());
    EXPECT_EQ(watcher.destroyedId, id);
}

TEST_F(MapObject, IsNotPlacedBeyondTheGrid) {
    // This one reaches down to y -14 and still fits; the next would need -15. In the same way 100
    // fits with x 101, but 101 would need 102.
    EXPECT_NE(put(0, -13, 2, 2), nullptr);
    EXPECT_EQ(put(4, -14, 2, 2), nullptr);
    EXPECT_NE(put(100, 0, 2, 2), nullptr);
    EXPECT_EQ(put(101, 4, 2, 2), nullptr);
    EXPECT_EQ(put(7, 7, 0, 2), nullptr);
    // A refused object leaves no trace, even on the part of its footprint that exists.
    EXPECT_TRUE(cell(101, 4)->isCellEmpty());
}

TEST_F(MapObject, CanBePutOnAnotherCell) {
    Dummy* const bed = withPicture(put(5, 5, 2, 2), 100, 40);
    bed->changeObjectPosition({28, 16});
    EXPECT_TRUE(cell(6, 4)->isCellEmpty());
    EXPECT_EQ(cell(29, 15)->getPlaceholderOwner(), bed);
    // The picture of width 100 is centred on the cell's x of 1320, hence 1270.
    EXPECT_EQ(bed->getSelfRect(), engine::Rect(1270, -180, 100, 40));
    EXPECT_EQ(map().getScreenCoordsOfObject(bed), kMiddle);
}

TEST_F(MapObject, ChangesCellsOnItsWayWithoutAJump) {
    Dummy* const walker = put(28, 16, 1, 1, false);
    // 240 points at a speed of 120 take 2 seconds, and that duration is returned.
    EXPECT_FLOAT_EQ(walker->moveToPoint({240, 0}, 120), 2);
    stage.run(1.1f);
    // After 1.1 seconds 132 points are done. A step of one cell in both x and y is 60 points to
    // the right, so this is two steps and a bit, cell (30, 18).
    EXPECT_NEAR(map().getScreenCoordsOfObject(walker).x, kMiddle.x + 132, 3);
    EXPECT_EQ(walker->getParent(), cell(30, 18));
    stage.run(1);
    EXPECT_EQ(walker->getParent(), cell(32, 20));
    EXPECT_EQ(walker->getObjectData()->getPosition(), Point(32, 20));
    EXPECT_TRUE(cell(28, 16)->isCellEmpty());
    EXPECT_EQ(walker->completedMoves, 1);

    walker->moveToPoint({60, 0}, 1);
    // Aborting does not leave the walker halfway: it stands at once on the cell that it was
    // heading for.
    walker->abortMoving();
    EXPECT_EQ(walker->getParent(), cell(33, 21));
    walker->moveToPoint({}, 100);
    stage.run(0.1f);
    // The aborted move and the one of no length add only one completed move between them.
    EXPECT_EQ(walker->completedMoves, 2);
}

TEST_F(MapObject, ComesToRestOnTheCellThatItMovesTo) {
    Dummy* const walker = put(28, 16, 1, 1, false);
    walker->moveToCell(29, 21);
    stage.run(2);
    EXPECT_EQ(walker->getParent(), cell(29, 21));
    // No offset from the cell is left over, though the way does not run along a diagonal of the
    // grid.
    EXPECT_EQ(walker->getPosition(), Point());
}

TEST_F(MapObject, IsDrawnOnTheScreenAndNotEvenAskedFarFromIt) {
    Dummy* const here = withPicture(put(28, 16), 60, 60);
    Dummy* const far = withPicture(put(58, 46), 60, 60);
    for (int frame = 0; frame < 5; ++frame) {
        map().moveMapToDistance({-10, 0}, 0);
        stage.run(0.01f);
        map().drawBranch();
    }
    EXPECT_GE(here->drawings, 5);
    EXPECT_EQ(far->drawings, 0);
    // Asked in the first frame only; small shifts of the map do not make it worth asking again.
    EXPECT_EQ(far->visits, 1);

    // The far object is 30 steps of 60, so 1800 points, to the right. With the 50 already moved,
    // the map has now shifted by 1750, which brings it close to the middle.
    map().moveMapToDistance({-1700, 0}, 0);
    stage.run(0.01f);
    map().drawBranch();
    EXPECT_FALSE(here->getIsOnScreen());
    EXPECT_TRUE(far->getIsOnScreen());
}

TEST_F(MapObject, IsDrawnAsSoonAsItComesOrReachesOntoTheScreen) {
    Dummy* const bird = withPicture(put(48, -4), 60, 60);
    cell(28, 16);
    map().drawBranch();
    // Only the picture grows, from 60 to 600 in height; neither the bird nor the map moves. The
    // next drawing has to notice that it now reaches the screen.
    withPicture(bird, 60, 600);
    map().drawBranch();
    EXPECT_EQ(bird->drawings, 1);

    const Dummy* const bed = withPicture(put(28, 16), 60, 60);
    map().drawBranch();
    EXPECT_EQ(bed->drawings, 1);
}
