#pragma once

#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <vector>

// Lays nodes out in rows, in a list that scrolls. Its origin is the centre of the list.
class VerticalAutoPaveScrollView : public engine::Node {
public:
    static VerticalAutoPaveScrollView* create(engine::Size size);
    bool initVerticalAutoPaveScrollView(engine::Size size);

    // Replaces what is there. Buttons go to the list's own controller.
    void setContents(const std::vector<Node*>& nodes, engine::Size cellSize);

    // Null until there are contents.
    engine::Ref<ScrollView2> scrollView;
    // 0 stands for as many as fit.
    int columnsCount = 0;
    // Where the middle of the first column is: half a cell from the left edge (0), in the middle of its
    // share of the width (1), or a whole cell from the edge.
    int alignment = 1;
    // Moves every node.
    engine::Point itemOffset;
};
