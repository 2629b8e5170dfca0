/*
 * Checks how pixel area and texture size decide the device class, how the screen is measured in
 * points, and how scale and position add up through a node tree. NQDefine is used through static
 * calls alone, so the view and the class that one test sets can still be in force in the next. For
 * that reason the measuring test sets its own view first.
 */
#include "NQ/NQDefine.h"

#include "engine/director/Director.h"

#include <gtest/gtest.h>

using engine::Point;

TEST(NQDefine, TheScreenAndTheTexturesDecideOnTheClass) {
    struct Case {
        int pixelArea;
        int maxTextureSize;
        _DeviceType type;
    };
    // The limits come in pairs: 384000 pixels with textures of 2048 is the least for MediumDevice,
    // 1836000 with 4096 the least for BigDevice. Falling short in either number lowers the class.
    const Case cases[] = {
        {383999, 8192, SmallDevice},       {384000, 2048, MediumDevice}, {384000, 2047, SmallDevice},
        {1835999, 8192, MediumDevice},     {1836000, 4096, BigDevice},   {1920 * 1080, 2048, MediumDevice},
        {1920 * 1080, 4095, MediumDevice},
    };
    for (const Case& example : cases) {
        EXPECT_EQ(NQDefine::deviceTypeFor(example.pixelArea, example.maxTextureSize), example.type)
            << example.pixelArea << " pixels, textures of " << example.maxTextureSize;
    }
}

TEST(NQDefine, MeasuresTheScreen) {
    engine::Director::instance().setView({1920, 1080});
    // The answer changes between two identical calls, because getResolutionDeviceType in between
    // does the measuring. The order of these three lines matters.
    EXPECT_FALSE(NQDefine::isBigResolution());
    EXPECT_EQ(NQDefine::getResolutionDeviceType(), BigDevice);
    EXPECT_TRUE(NQDefine::isBigResolution());

    // The class still follows pixels: 960 * 540 = 518400 points would only make a MediumDevice.
    engine::Director::instance().setContentScaleFactor(2);
    EXPECT_EQ(NQDefine::getResolutionDeviceType(), BigDevice);
    EXPECT_EQ(NQDefine::width(), 960);
    EXPECT_EQ(NQDefine::height(), 540);
    EXPECT_EQ(NQDefine::center(), (Point{480, 270}));
    EXPECT_EQ(NQDefine::getResScale(), 1.875f);
}

TEST(NQDefine, TheClassCanBeSteppedDown) {
    const _DeviceType found = NQDefine::getDeviceType();
    // Picks a class that differs from the one found, whichever that was, so the test does not
    // depend on the screen.
    NQDefine::setDeviceType(found == SmallDevice ? BigDevice : SmallDevice);
    EXPECT_NE(NQDefine::getDeviceType(), found);
    EXPECT_EQ(NQDefine::isSmallDevice(), found != SmallDevice);
}

TEST(NQDefine, ScaleAndPlaceLeaveOutTheScene) {
    const auto scene = engine::makeRef<engine::Node>();
    const auto layer = engine::makeRef<engine::Node>();
    const auto node = engine::makeRef<engine::Node>();
    scene->setScale(3);
    scene->setPosition({1000, 1000});
    layer->setScale(0.5f);
    layer->setPosition({10, 20});
    node->setScale(2);
    node->setPosition({1, 2});
    // A node without a parent gets (-1, -1), not its own position.
    EXPECT_EQ(NQDefine::getWorldCoord(node.get()), (Point{-1, -1}));

    scene->addChild(layer.get());
    layer->addChild(node.get());
    // 2 * 0.5 = 1; the scene's factor of 3 is left out.
    EXPECT_EQ(NQDefine::getWorldScale(node.get()), 1);
    // Positions are added without scaling them: 10 + 1 and 20 + 2. The scene's 1000 is left out.
    EXPECT_EQ(NQDefine::getWorldCoord(node.get()), (Point{11, 22}));
    EXPECT_EQ(NQDefine::getWorldScale(nullptr), 0);
    EXPECT_EQ(NQDefine::getWorldCoord(nullptr), Point{});
}
