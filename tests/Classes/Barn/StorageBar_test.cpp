/*
 * Measures the coloured fill of a storage bar for values inside and outside the range from 0 to 1.
 */
#include "Classes/Barn/StorageBar.h"

#include "EngineExtensions/Layout/Placement.h"
#include "engine/node/ColorLayer.h"
#include "tests/support/WindowStage.h"

#include <gtest/gtest.h>

#include <cmath>

// Of the lowest of its coloured blocks, in the units of big devices.
static float fillWidth(StorageProgressType kind, float value) {
    // The full fill of a plain bar is 908, which is 56 less than the bar's 964; half of it is 454.
    StorageBar* const bar = StorageBar::create(kind, byDevice(964));
    bar->setValue(value);
    for (const auto& child : bar->getChildren()) {
        if (dynamic_cast<engine::ColorLayer*>(child.get()))
            return child->getContentSize().width / byDevice(1);
    }
    return -1;
}

TEST(StorageBar, ItsFillStaysWithinTheTrack) {
    const WindowStage stage({});
    // NaN fails every ordered comparison, so a check for values below zero alone would let it
    // through.
    for (const float nothing : {0.0f, -1.0f, NAN}) EXPECT_EQ(fillWidth(StorageProgressPlain, nothing), 0);
    EXPECT_NEAR(fillWidth(StorageProgressPlain, 0.5f), 454, 2);
    EXPECT_EQ(fillWidth(StorageProgressPlain, 2), 908);
    EXPECT_NEAR(fillWidth(StorageProgressExpansion, 1), 786, 2);
}
