/*
 * Checks the fence pieces, the cells and the anchor that an outline works out from the corners of
 * a polygon. Each test builds the outline from vertices alone and compares the result with values
 * worked out by hand. Vertices name cells and not lines between them, so a side from 10 to 13 is
 * four cells long.
 */
#include "Classes/MainMap/MapObjects/ExpansionOutline.h"

#include <gmock/gmock.h>

using Cell = ExpansionOutline::Cell;
using Edge = ExpansionOutline::Edge;
using enum ExpansionOutline::EdgeKind;
using testing::IsSupersetOf;
using testing::UnorderedElementsAreArray;

// The rectangle is 4 by 6 cells, hence 24. Each corner cell takes a piece of its own, which leaves
// cells 24 to 21 of the right side, fenced as 3 + 1.
TEST(ExpansionOutline, FencesARectangleHoweverItsVerticesAreGiven) {
    const std::vector<Edge> fence{{{10, 25}, Top, 1},        {{11, 25}, UpperRight, 2},
                                  {{13, 25}, Right, 1},      {{13, 24}, LowerRight, 3},
                                  {{13, 21}, LowerRight, 1}, {{13, 20}, Bottom, 1},
                                  {{11, 20}, LowerLeft, 2},  {{10, 20}, Left, 1},
                                  {{10, 24}, UpperLeft, 3},  {{10, 21}, UpperLeft, 1}};
    const std::vector<Cell> polygons[] = {
        {{10, 20}, {13, 20}, {13, 25}, {10, 25}},
        {{13, 25}, {13, 20}, {10, 20}, {10, 25}},
        {{10, 20}, {13, 20}, {13, 20}, {13, 25}, {10, 25}, {10, 20}}, // with sides of no length
    };
    for (const auto& vertices : polygons) {
        const ExpansionOutline outline(vertices);
        EXPECT_EQ(outline.getCells().size(), 24);
        EXPECT_EQ(outline.getAnchor(), (Cell{10, 25}));
        EXPECT_THAT(outline.getEdges(), UnorderedElementsAreArray(fence));
    }
}

TEST(ExpansionOutline, FillsALongSideWithTheLongestPieces) {
    const ExpansionOutline outline({{0, 0}, {9, 0}, {9, 4}, {0, 4}});
    // Between the corners lie cells 1 to 8, fenced as 7 + 1.
    EXPECT_THAT(outline.getEdges(), IsSupersetOf({Edge{{1, 4}, UpperRight, 7}, Edge{{8, 4}, UpperRight, 1}}));
}

TEST(ExpansionOutline, LeavesOutTheNotchOfAnLAndItsInnerCorner) {
    // Cells lie in line with the inner corner, along both axes and aslant.
    const ExpansionOutline outline({{2, 0}, {12, 0}, {12, 14}, {0, 14}, {0, 9}, {2, 9}});
    // The box around the L is 13 by 15 cells, and the notch takes x 0 to 1 and y 0 to 8 from it.
    EXPECT_EQ(outline.getCells().size(), 13 * 15 - 2 * 9);
    EXPECT_FALSE(outline.getCells().contains({1, 8}));
    EXPECT_EQ(outline.getAnchor(), (Cell{0, 14}));
    for (const Edge& edge : outline.getEdges()) EXPECT_NE(edge.cell, (Cell{2, 9}));
}

TEST(ExpansionOutline, IsEmptyWithoutSides) {
    EXPECT_TRUE(ExpansionOutline(std::vector<Cell>{}).getCells().empty());
    // Two equal vertices make a side of no length, which gets no fence.
    EXPECT_TRUE(ExpansionOutline({{3, 3}, {3, 3}}).getEdges().empty());
}
