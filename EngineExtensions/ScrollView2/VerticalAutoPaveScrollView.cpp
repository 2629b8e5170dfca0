/*
 * Paves a vertical list with nodes, left to right and then down. Each setContents() call drops the
 * old ScrollView2 and builds one of the node's current content size. The column settings and
 * itemOffset are read during that call, so set them before it.
 */
#include "EngineExtensions/ScrollView2/VerticalAutoPaveScrollView.h"

#include <algorithm>

VerticalAutoPaveScrollView* VerticalAutoPaveScrollView::create(engine::Size size) {
    auto* const view = engine::autoreleased(new VerticalAutoPaveScrollView);
    view->initVerticalAutoPaveScrollView(size);
    return view;
}

bool VerticalAutoPaveScrollView::initVerticalAutoPaveScrollView(engine::Size size) {
    setContentSize(size);
    return true;
}

void VerticalAutoPaveScrollView::setContents(const std::vector<Node*>& nodes, engine::Size cellSize) {
    if (scrollView) scrollView->removeFromParent();
    const engine::Size size = getContentSize();
    scrollView = ScrollView2::create(size, ScrollVertical);
    addChild(scrollView.get());

    const int width = static_cast<int>(size.width);
    const int cellWidth = std::max(static_cast<int>(cellSize.width), 1);
    const int cellHeight = static_cast<int>(cellSize.height);
    const int columns = std::max(columnsCount > 0 ? columnsCount : width / cellWidth, 1);
    const int pitch = width / columns;
    // All integer points: width 320 and cells 100 wide give 3 columns, a pitch of 106 and, with
    // alignment 1, middles at x 53, 159 and 265.
    const int firstX = alignment == 0 ? cellWidth / 2 : alignment == 1 ? pitch / 2 : cellWidth;

    int place = 0;
    for (Node* const node : nodes) {
        const int x = firstX + place % columns * pitch;
        const int y = cellHeight / 2 + place / columns * cellHeight;
        scrollView->addChildAtPos(
            node, {static_cast<float>(x) + itemOffset.x, static_cast<float>(y) - itemOffset.y});
        ++place;
    }
    // Rounds up, so 7 nodes in 3 columns make 3 rows. An empty list still gets the height of one.
    const int rows = std::max((place + columns - 1) / columns, 1);
    scrollView->setContentSize({size.width, static_cast<float>(rows * cellHeight)});
}
