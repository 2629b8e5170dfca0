#include "engine/node/ColorNode.h"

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
    EXPECT_EQ(leaf->getDisplayedOpacity(), 20);
    EXPECT_EQ(leaf->getOpacity(), 100);
    leaf->setOpacity(255);
    EXPECT_EQ(leaf->getDisplayedOpacity(), 51);

    top->setColor({255, 128, 0});
    EXPECT_EQ(middle->getDisplayedColor(), Color());
    top->setCascadeColorEnabled(true);
    middle->setColor({128, 255, 255});
    EXPECT_EQ(middle->getDisplayedColor(), (Color{128, 128, 0}));
    top->setCascadeOpacityEnabled(false);
    EXPECT_EQ(leaf->getDisplayedOpacity(), 255);
}
