#pragma once

#include "engine/node/ColorNode.h"

struct MineDrop;

// A row of the mine's rules: a kind of rock and what it does. Its origin is the middle of its left end.
class MineInfoItem : public engine::ColorNode {
public:
    static MineInfoItem* create(const MineDrop& drop);
    using ColorNode::init;
    void init(const MineDrop& drop);

    // 0 for a rock without a picture, whose row is empty.
    int getItemHeight() const { return itemHeight_; }

private:
    int itemHeight_ = 0;
};
