#pragma once

#include "EngineExtensions/Skins/GroupSprite9x.h"

enum BubbleTailDirection : int {
    // Below the left end.
    BubbleTailDown = 0,
    BubbleTailLeft = 1,
};

// A speech bubble. Other directions give no tail.
class GroupSpriteBalloon : public engine::ColorNode {
public:
    static GroupSpriteBalloon* create(engine::Size size, BubbleTailDirection direction);
    using Node::init;
    void init(engine::Size size, BubbleTailDirection direction);

    // Null when there is none.
    virtual engine::Sprite* getTail() const { return tail_.get(); }
    void moveTailTo(float x);
    virtual GroupSprite9x* getGroupSprite9x() const { return bubble_.get(); }

private:
    engine::Ref<GroupSprite9x> bubble_;
    engine::Ref<engine::Sprite> tail_;
};
