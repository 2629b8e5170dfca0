/*
 * Checks that the house shows a pulsing badge while a reward waits and drops it afterwards.
 */
#include "Classes/MainMap/MapObjects/HouseMapObject.h"

#include "NQ/NQDefine.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/GlScreen.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

TEST(HouseMapObject, PulsesWhileARewardWaits) {
    const TestFolders folders;
    writeAtlas("Interface", {"Y"}, {{"achiv_notify_gold.png", {0, 0, 1, 1}}});
    const GlScreen screen;
    NQDefine::setDeviceType(MediumDevice);
    RunningScene scene;
    const auto house = engine::makeRef<HouseMapObject>();
    scene->addChild(house.get());
    house->showSold(false);
    house->showSold(true);
    // Asking twice must not disturb the badge that is already there.
    house->showSold(true);
    // Holds on to the badge, whose parent is looked at after the house has let it go.
    engine::Ref<engine::Node> badge;
    for (const auto& child : house->getChildren()) {
        if (dynamic_cast<engine::Sprite*>(child.get())) badge = child.get();
    }
    ASSERT_TRUE(badge);
    EXPECT_TRUE(badge->isVisible());
    scene.frames(1, 0); // the first frame starts it
    // The badge grows to 1.1 within 0.4 seconds and shrinks to 0.9 in the next 0.4.
    scene.frames(1, 0.4f);
    EXPECT_FLOAT_EQ(badge->getScale(), 1.1f);
    scene.frames(1, 0.4f);
    EXPECT_FLOAT_EQ(badge->getScale(), 0.9f);
    house->showSold(false);
    EXPECT_EQ(badge->getParent(), nullptr);
}
