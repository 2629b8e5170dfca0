#pragma once

#include "engine/sprite/Sprite.h"

// A stripe on a progress bar. It shows only what lies between its parent's origin and the right edge.
class BarLine : public engine::Node {
public:
    static BarLine* create(engine::Sprite* sprite);

    void setImage(engine::Sprite* sprite);
    void setRightEdge(float x) { rightEdge_ = x; }
    // Uncut.
    float getWidth() const { return textureRect_.size.width; }
    // After the stripe or the edge has moved.
    void updateTextureRect();

private:
    engine::Ref<engine::Sprite> sprite_;
    engine::Rect textureRect_;
    float rightEdge_ = 0;
};
