/*
 * Pins down how a node turns points of its own space, or of the space that starts at its anchor,
 * into world points and back. The tests set position, anchor, scale, rotation and skew through the
 * public setters and compare the results with coordinates worked out by hand. Later tests cover
 * the whole chain of parents, getters overridden in a subclass and the way from a touch in the
 * view to a point in a node.
 */
#include "engine/input/Touch.h"
#include "engine/node/Layer.h"
#include "tests/support/RunningScene.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

// Evaluates the mapped point once and compares both coordinates with a tolerance, since sines and
// cosines in floats rarely give round numbers. The loop that runs once makes it a single
// statement, and keeps the name "point" local to each use.
#define EXPECT_POINT(actual, expectedX, expectedY)                                                           \
    do {                                                                                                     \
        const Point point = (actual);                                                                        \
        EXPECT_NEAR(point.x, expectedX, 1e-3);                                                               \
        EXPECT_NEAR(point.y, expectedY, 1e-3);                                                               \
    } while (false)

// The angle is atan(1/2), about 26.57 degrees, and 33.54102 is 15 times the root of 5. A positive
// rotation turns clockwise, so the x axis ends at 33.54 * (0.894, -0.447) = (30, -15). The y axis
// is turned by 63.43 degrees and ends at (30, 15).
TEST(Transform, ScaleAndTwoRotationsMakeTheDiamondGrid) {
    const auto node = makeRef<Node>();
    const float angle = std::atan(0.5f) * 180 / 3.14159265f;
    node->setScale(33.54102f);
    node->setRotationX(90 - angle);
    node->setRotationY(angle);
    EXPECT_POINT(node->toWorld({1, 0}), 30, -15);
    EXPECT_POINT(node->toWorld({0, 1}), 30, 15);
}

TEST(Transform, AnchorStaysInPlace) {
    const auto node = makeRef<Node>();
    node->setContentSize({100, 40});
    node->setAnchorPoint({0.5f, -1});
    node->setPosition({10, 20});
    // The anchor lies at (0.5 * 100, -1 * 40) = (50, -40), outside the node, so the corner is at
    // (10 - 50, 20 + 40).
    EXPECT_POINT(node->toWorld({0, 0}), -40, 60);
    node->setRotation(90);
    node->setScaleX(3);
    EXPECT_POINT(node->anchoredToWorld({0, 0}), 10, 20);
    // The x axis points down now, three times as long.
    EXPECT_POINT(node->anchoredToWorld({1, 0}), 10, 17);
    EXPECT_POINT(node->toLocalFromAnchor({10, 17}), 1, 0);
}

TEST(Transform, AnchorInPointsNeedsNoSize) {
    const auto label = makeRef<Node>();
    label->setAnchorPointInPoints({30, 5});
    // Without a content size, a fraction of it could not give this offset.
    EXPECT_POINT(label->toWorld({0, 0}), -30, -5);
    label->setContentSize({10, 10});
    // A new size works the anchor out again from its fraction, which is still zero here, and the
    // points set before are gone.
    EXPECT_POINT(label->toWorld({0, 0}), 0, 0);
}

// A layer's position is that of its corner, whatever the anchor. The anchor is still the centre of
// scaling: (50, 50) stays at (57, 58) when the scale doubles.
TEST(Transform, LayersArePlacedByTheirOrigin) {
    const auto layer = makeRef<Layer>();
    layer->setContentSize({100, 100});
    layer->setAnchorPoint({0.5f, 0.5f});
    layer->setPosition({7, 8});
    EXPECT_POINT(layer->toWorld({0, 0}), 7, 8);
    layer->setScale(2);
    EXPECT_POINT(layer->toWorld({50, 50}), 57, 58);
}

TEST(Transform, SkewLiftsTheRightSide) {
    const auto node = makeRef<Node>();
    node->setSkewY(45);
    // The tangent of 45 degrees is 1, so a point 10 to the right rises by 10.
    EXPECT_POINT(node->toWorld({10, 0}), 10, 10);
}

TEST(Transform, FollowsEveryChangeAbove) {
    const auto top = makeRef<Node>();
    const Ref<Node> middle = Node::create();
    const Ref<Node> leaf = Node::create();
    top->addChild(middle.get());
    middle->addChild(leaf.get());
    leaf->setPosition({1, 0});
    // Asking before the changes matters: a result kept from here would show as a wrong one below.
    EXPECT_POINT(leaf->toWorld({}), 1, 0);
    top->setPosition({10, 0});
    middle->setScale(2);
    // The parent's scale applies to the child's position: 10 + 2 * 1 = 12.
    EXPECT_POINT(leaf->toWorld({}), 12, 0);
    top->setPosition({20, 0});
    EXPECT_POINT(leaf->toWorld({}), 22, 0);

    const auto other = makeRef<Node>();
    other->setPosition({0, 100});
    // Moves the node straight from one parent to another, without removing it first. Now only the
    // new parent counts: (0 + 2, 100).
    other->addChild(middle.get());
    EXPECT_POINT(leaf->toWorld({}), 2, 100);
    middle->removeFromParent();
    EXPECT_POINT(leaf->toWorld({}), 2, 0);
}

TEST(Transform, IgnoresWhatOverriddenGettersAnswer) {
    struct Misleading : Node {
        Point getPosition() const override { return {999, 999}; }
        Size getContentSize() const override { return {999, 999}; }
        float getScale() const override { return 999; }
    };
    const auto node = makeRef<Misleading>();
    node->setContentSize({10, 10});
    node->setAnchorPoint({1, 1});
    node->setPosition({30, 30});
    node->setScale(2);
    // The box comes from the values that were set: the size is 10 * 2 = 20, and with the anchor in
    // the upper right corner it starts at 30 - 20 = 10.
    EXPECT_EQ(node->getBoundingBox(), Rect(10, 10, 20, 20));
}

TEST(Transform, TouchesCountFromTheTopInTheView) {
    RunningScene scene;
    Node* const node = Node::create();
    node->setPosition({100, 100});
    scene->addChild(node);
    // A y of 520 from the top must mean 120 from the bottom, which is 20 above the node. That fits
    // a view 640 high.
    const Touch* const touch = Touch::create(0, {110, 520});
    EXPECT_POINT(node->touchToLocal(touch), 10, 20);
}
