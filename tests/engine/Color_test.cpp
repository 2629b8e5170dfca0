/*
 * Checks how opacity and colour pass from parent to child nodes, and what a solid-coloured layer
 * paints. The node tests need no screen: they switch cascading on step by step, so each
 * expectation builds on the settings before it. The layer tests draw into a small GL screen and
 * read single pixels back.
 */
#include "engine/node/ColorLayer.h"
#include "tests/support/GlScreen.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(ColorNode, NeverExceedsItsOpacityLimit) {
    const auto node = makeRef<ColorNode>();
    node->setOpacityLimit(128);
    node->setOpacity(255);
    EXPECT_EQ(node->getOpacity(), 128);
    node->setOpacity(100);
    EXPECT_EQ(node->getOpacity(), 100);
}

TEST(ColorNode, HandsDownOnlyWhatItIsToldTo) {
    const auto top = makeRef<ColorNode>();
    const Ref<ColorNode> middle = ColorNode::create();
    const Ref<ColorNode> leaf = ColorNode::create();
    top->addChild(middle.get());
    middle->addChild(leaf.get());
    leaf->setOpacity(100);
    top->setOpacity(51);
    EXPECT_EQ(middle->getDisplayedOpacity(), 255);

    top->setCascadeOpacityEnabled(true);
    EXPECT_EQ(middle->getDisplayedOpacity(), 51);
    EXPECT_EQ(leaf->getDisplayedOpacity(), 100);
    middle->setCascadeOpacityEnabled(true);
    // The leaf's own 100 is scaled by the 51 that middle displays: 100 * 51 / 255 = 20.
    EXPECT_EQ(leaf->getDisplayedOpacity(), 20);
    EXPECT_EQ(leaf->getOpacity(), 100);
    leaf->setOpacity(255);
    EXPECT_EQ(leaf->getDisplayedOpacity(), 51);

    top->setColor({255, 128, 0});
    EXPECT_EQ(middle->getDisplayedColor(), Color());
    top->setCascadeColorEnabled(true);
    middle->setColor({128, 255, 255});
    // Channels multiply in the same way: 128 * 255 / 255 = 128, 255 * 128 / 255 = 128 and 255 * 0
    // / 255 = 0.
    EXPECT_EQ(middle->getDisplayedColor(), (Color{128, 128, 0}));
    top->setCascadeOpacityEnabled(false);
    EXPECT_EQ(leaf->getDisplayedOpacity(), 255);
}

TEST(ColorLayer, PaintsItsSizeFromTheLowerLeftCorner) {
    GlScreen screen(8, 8);
    const Ref<ColorLayer> layer = ColorLayer::create({255, 128, 0, 255}, {4, 2});
    layer->setAnchorPoint({0.5f, 0.5f});
    layer->setPosition({2, 3});
    screen.draw(layer.get());
    const ColorAlpha orange{255, 128, 0, 255};
    const ColorAlpha nothing{0, 0, 0, 255};
    // The anchor point has no effect here: the layer covers x 2 to 5 and y 3 to 4.
    EXPECT_EQ(screen.pixel(2, 3), orange);
    EXPECT_EQ(screen.pixel(5, 4), orange);
    EXPECT_EQ(screen.pixel(1, 3), nothing);
    EXPECT_EQ(screen.pixel(2, 5), nothing);
    layer->setContentSize({8, 8});
    layer->setOpacity(51);
    screen.draw(layer.get());
    // Over black, 128 * 51 / 255 = 25.6 is cut to 25.
    EXPECT_EQ(screen.pixel(7, 7), (ColorAlpha{51, 25, 0, 255}));
}

TEST(ColorLayer, WithoutAColourItPaintsNothing) {
    GlScreen screen(8, 8);
    const Ref<ColorLayer> layer = ColorLayer::create();
    layer->setContentSize({8, 8});
    layer->setColor({255, 0, 0});
    layer->setOpacity(255);
    screen.draw(layer.get());
    EXPECT_EQ(screen.pixel(4, 4), (ColorAlpha{0, 0, 0, 255}));
}
