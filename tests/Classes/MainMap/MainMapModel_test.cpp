/*
 * Checks the grid under the map: how cells are made and found, and what they own and pass on. A
 * cell (x, y) lies at 30 * (x + y) across and 15 * (y - x) up, so a step in x goes right and down,
 * a step in y right and up, and a cell is a diamond 60 wide and 30 high. MainMapModel hands out
 * the cells and MainMap finds them from points; objects are children of a cell or merely linked to
 * it.
 */
#include "tests/support/MapStage.h"

#include <gmock/gmock.h>

using engine::Point;
using testing::ElementsAre;

using Grid = MapStage;

TEST_F(Grid, MakesEachCellOnceAndNoneBeyondItsEdges) {
    MainMapModel& model = *MainMapModel::instance();
    CellPlaceholder* const corner = cell(101, 101);
    EXPECT_EQ(corner->getParent(), &map());
    EXPECT_EQ(corner->getPosition(), Point(6060, 0));
    EXPECT_EQ(cell(-15, 101)->getZOrder(), 184);
    EXPECT_EQ(model.getPlaceholderAtPos(101, 101, true), corner);
    EXPECT_EQ(cell(102, 0), nullptr);
    EXPECT_EQ(cell(0, -16), nullptr);

    EXPECT_TRUE(model.isPlaceholderEmptyAtPos(0, 120));
    // A place beyond the grid answers as taken, like a cell with an object on it.
    EXPECT_FALSE(model.isPlaceholderEmptyAtPos(0, 135));
    put(3, 4);
    EXPECT_FALSE(model.isPlaceholderEmptyAtPos(3, 4));
}

TEST_F(Grid, FindsTheCellOfAPointAtAnyZoom) {
    EXPECT_EQ(map().getCellAtPos({1320, -180}), cell(28, 16));
    EXPECT_EQ(map().getCellAtPos({-20, 0}), cell(0, 0));

    map().scaleMainMap({100, 500}, 0.5f);
    const std::pair<Point, CellPlaceholder*> cases[] = {
        {{0, 0}, cell(30, 20)},  {{29, 0}, cell(30, 20)}, {{31, 0}, cell(31, 21)},  {{0, 14}, cell(30, 20)},
        {{0, 16}, cell(29, 21)}, {{16, 8}, cell(30, 21)}, {{-16, 8}, cell(29, 20)},
    };
    // Offsets are in map units, hence the half for the zoom. {16, 8} leaves the diamond of (30,
    // 20), as 16 / 30 + 8 / 15 is just over 1, and falls into (30, 21).
    for (const auto& [offset, expected] : cases)
        EXPECT_EQ(map().getCellAtScreenPos(screenOf(30, 20) + offset * 0.5f), expected)
            << offset.x << " " << offset.y;
}

TEST_F(Grid, TellsTheCellUnderAnObjectThatHasLeftItsPlace) {
    const Dummy* const walker = put(10, 10);
    const std::pair<Point, Point> cases[] = {
        {{0, 0}, {10, 10}},  {{5, 5}, {10, 10}}, {{30, 15}, {10, 11}}, {{30, -15}, {11, 10}},
        {{40, 0}, {11, 11}}, {{0, 20}, {9, 11}}, {{-60, 0}, {9, 9}},
    };
    for (const auto& [offset, expected] : cases)
        EXPECT_EQ(map().getRelativeCellMapCoords(walker, offset), expected) << offset.x << " " << offset.y;
}

TEST_F(Grid, ACellHandsOverWhatStandsOnItAndWhatCoversIt) {
    Dummy* const house = put(5, 5, 2, 2);
    Dummy* const hen = put(6, 5, 1, 1, false);
    hen->setZOrder(7);
    CellPlaceholder& from = *cell(6, 5);
    CellPlaceholder& to = *cell(20, 20);
    EXPECT_TRUE(from.isVisible());
    EXPECT_FALSE(to.isVisible());

    // The house is a child of (5, 5) and only linked to (6, 5), so its link moves and the house
    // stays. The hen is a child of the cell and moves itself.
    from.moveAllMapObjectsToPlaceholder(&to);
    EXPECT_TRUE(from.isCellEmpty());
    EXPECT_FALSE(from.isVisible());
    EXPECT_EQ(from.getLayerId(), 0);
    EXPECT_TRUE(to.isVisible());
    EXPECT_EQ(to.getLayerId(), house->getObjectId());
    EXPECT_EQ(to.getPlaceholderOwner(), house);
    EXPECT_EQ(house->getParent(), cell(5, 5));
    EXPECT_EQ(hen->getParent(), &to);
    EXPECT_EQ(hen->getZOrder(), 7);

    const ErrorLog log;
    to.setLinkedMapObject(hen);
    to.addMapObject(nullptr);
    EXPECT_FALSE(from.removeMapObject(hen));
    EXPECT_THAT(log.messages(),
                ElementsAre("This map object already added to this placeholder", "mo must be not nil!"));
}

TEST_F(Grid, LockedLandOwnsACellWhateverGrowsOnIt) {
    struct Land : Dummy {
        bool isLand() const override { return true; }
    };
    const auto land = engine::makeRef<Land>();
    Dummy* const stump = put(1, 1);
    // Here the land comes after the stump, on (2, 2) before it; the owner must not depend on that
    // order.
    cell(1, 1)->setLinkedMapObject(land.get());
    cell(2, 2)->setLinkedMapObject(land.get());
    put(2, 2);
    EXPECT_EQ(cell(1, 1)->getPlaceholderOwner(), land.get());
    EXPECT_EQ(cell(2, 2)->getPlaceholderOwner(), land.get());
    land->setIsPlaceholderOwner(false);
    EXPECT_EQ(cell(1, 1)->getPlaceholderOwner(), stump);
}

TEST_F(Grid, AFixedCellKeepsItsZOrderUnderAnObject) {
    auto& fixed = dynamic_cast<CellPlaceholderWithCustomZOrder&>(
        *MainMapModel::instance()->getPlaceholderAtPos(20, 3, true));
    fixed.setCustomZOrder(250);
    put(20, 3, 4, 4);
    EXPECT_EQ(fixed.getZOrder(), 250);
    EXPECT_LT(map().getChildren().indexOf(&fixed), map().getChildren().indexOf(cell(0, 0)));
}
