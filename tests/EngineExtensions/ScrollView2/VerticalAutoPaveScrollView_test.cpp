/*
 * Lays nodes out in rows within a scrolling list and checks their places, the height of the
 * content and where buttons end up. One list is filled again for each case, so its settings must
 * be set before setContents(), which also has to clear away the nodes of the case before.
 */
#include "EngineExtensions/ScrollView2/VerticalAutoPaveScrollView.h"

#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/RunningScene.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(PavedList, LaysItsNodesOutInRows) {
    const RunningScene scene;
    const struct {
        const char* what;
        int columns;
        int alignment;
        Size cell;
        int nodes;
        std::vector<Point> places; // of the first ones
        float height;
    } cases[] = {
        {"as many columns as fit",
         0,
         1,
         {105, 50},
         5,
         {{62, -25}, {187, -25}, {312, -25}, {437, -25}, {62, -75}},
         100},
        {"half a cell from the edge",
         3,
         0,
         {100.9f, 50.9f},
         7,
         {{50, -25}, {216, -25}, {382, -25}, {50, -75}},
         150},
        {"a whole cell from the edge", 3, 2, {100, 50}, 6, {{100, -25}, {266, -25}}, 100},
        {"cells that are too wide", 0, 1, {600, 50}, 2, {{250, -25}, {250, -75}}, 100},
        {"nothing", 0, 1, {105, 50}, 0, {}, 50},
    };
    VerticalAutoPaveScrollView* const list = VerticalAutoPaveScrollView::create({500, 300});
    scene->addChild(list);
    // Sizes are cut to whole points: three columns share 500 as 166 each, so the places are 50,
    // 216 and 382. With no count given, 500 / 105 makes four columns, but there is at least one
    // even for wider cells. Seven nodes in three columns need three rows, and an empty list keeps
    // the height of one.
    for (const auto& [what, columns, alignment, cell, count, places, height] : cases) {
        list->columnsCount = columns;
        list->alignment = alignment;
        std::vector<Node*> nodes;
        // Every second node is a button, to show that the list puts those under the buttons of its
        // view.
        for (int i = 0; i < count; ++i)
            nodes.push_back(i % 2 == 0 ? Node::create()
                                       : ScaleButton::create(Sprite::create(), nullptr, nullptr));
        list->setContents(nodes, cell);
        EXPECT_EQ(list->getChildren().count(), 1) << what;
        EXPECT_EQ(list->scrollView->getContentSize(), (Size{500, height})) << what;
        EXPECT_EQ(list->scrollView->getButtons()->getChildren().count(), count / 2) << what;
        for (std::size_t i = 0; i < places.size(); ++i) EXPECT_EQ(nodes[i]->getPosition(), places[i]) << what;
    }
    list->itemOffset = {3, 7};
    Node* const node = Node::create();
    list->setContents({node}, {105, 50});
    EXPECT_EQ(node->getPosition(), (Point{65, -18}));
}
