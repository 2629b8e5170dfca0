/*
 * Checks the parsing of points, sizes and rectangles from text, and the helpers for rotation,
 * crossing segments and rectangles. Many cases sit right on a border, such as shared end points
 * and touching edges, where a strict comparison would give another answer.
 */
#include "engine/geometry/Geometry.h"

#include <gtest/gtest.h>

#include <clocale>

using namespace engine;

TEST(Geometry, ReadsTextForms) {
    // German numbers have a decimal comma, so parsing that followed the locale would misread 30.5.
    // The setting is process-wide and is put back at the end.
    std::setlocale(LC_NUMERIC, "de_DE.UTF-8");
    EXPECT_EQ(rectFromText("{{1,2},{30.5,-4}}"), Rect(1, 2, 30.5f, -4));
    EXPECT_EQ(rectFromText(" { { 1, 2 }, { 3, 4 } }"), Rect(1, 2, 3, 4));
    EXPECT_EQ(pointFromText("{-0.5,7}"), (Point{-0.5f, 7}));
    EXPECT_EQ(sizeFromText("{12,7}"), (Size{12, 7}));
    for (const char* const broken : {"", "{1,2}", "{{1,2},{3}}", "{{1,2},{3,x}}"})
        EXPECT_EQ(rectFromText(broken), Rect()) << broken;
    std::setlocale(LC_NUMERIC, "C");
}

TEST(Geometry, TurnsClockwise) {
    const Point turned = Point{0, 1}.rotated(90);
    EXPECT_NEAR(turned.x, 1, 1e-6);
    EXPECT_NEAR(turned.y, 0, 1e-6);
}

TEST(Geometry, SegmentsMeetAlsoAtTheirEnds) {
    EXPECT_TRUE(segmentsIntersect({0, 0}, {4, 4}, {0, 4}, {4, 0}));
    EXPECT_TRUE(segmentsIntersect({0, 0}, {4, 0}, {4, 0}, {4, 9}));
    // Both lie on one line and overlap from x = 2 to 4; in the next pair a gap from 4 to 5
    // remains.
    EXPECT_TRUE(segmentsIntersect({0, 0}, {4, 0}, {2, 0}, {9, 0}));
    EXPECT_FALSE(segmentsIntersect({0, 0}, {4, 0}, {5, 0}, {9, 0}));
    EXPECT_FALSE(segmentsIntersect({0, 0}, {4, 4}, {3, 0}, {9, 5}));
}

TEST(Geometry, EdgesOfARectangleAreInside) {
    const Rect rect(10, 10, 5, 5);
    EXPECT_TRUE(rect.contains({15, 10}));
    EXPECT_FALSE(rect.contains({15.1f, 10}));
    EXPECT_TRUE(rect.intersects({15, 15, 1, 1}));
    EXPECT_FALSE(rect.intersects({16, 10, 1, 1}));
}

TEST(Geometry, RectanglesUniteUnlessOneIsZero) {
    const Rect rect(10, -10, 5, 5);
    // x runs from -1 to 15 and y from -10 to 1, which gives 16 by 11.
    EXPECT_EQ(rect.united({-1, -8, 2, 9}), Rect(-1, -10, 16, 11));
    EXPECT_EQ(rect.united({}), rect);
    EXPECT_EQ(Rect().united(rect), rect);
}
