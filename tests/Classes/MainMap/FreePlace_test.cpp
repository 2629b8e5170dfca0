/*
 * Checks that a rectangle opened over the farm is shifted off the money, the buttons and other
 * obstacles, yet stays on the screen.
 */
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"

#include "NQ/NQDefine.h"
#include "tests/support/HeadsUp.h"

using engine::Point;
using engine::Rect;
using engine::Size;

static Rect moved(const Rect& rect) { return {rect.origin + offsetToFreePlace(rect), rect.size}; }

TEST_F(HeadsUp, WhatOpensOverTheFarmKeepsClearOfMoneyAndCornerButtons) {
    const Rect wholeScreen{{}, {NQDefine::width(), NQDefine::height()}};
    for (const AButton* const button : {hud().getBtnGold(), hud().getBtnBrills(), hud().getBtnShop()}) {
        const Rect taken = frameOf(*button);
        // Begins 20 left of and below the button's corner, so it covers that corner before it is
        // moved.
        const Rect free = moved({taken.origin - Point{20, 20}, Size{60, 40}});
        EXPECT_FALSE(free.intersects(taken));
        EXPECT_EQ(offsetToFit(free, wholeScreen), Point());
    }
    const Rect inTheOpen{wholeScreen.size.width / 2, wholeScreen.size.height / 2, 10, 10};
    EXPECT_EQ(moved(inTheOpen), inTheOpen);
    // The obstacle starts 3 below the rectangle, which is 10 high. Going down by 13 would make
    // them touch, and 14 leaves a gap of one.
    const Point shift = offsetToFreePlace(inTheOpen, {{inTheOpen.origin - Point{20, 3}, Size{60, 40}}});
    EXPECT_EQ(shift, Point(0, -14)) << "below what else is there";
    EXPECT_EQ(moved({{50, 50}, wholeScreen.size}), wholeScreen) << "it can't but cover them";
}
