#pragma once

#include "engine/sprite/Sprite.h"

class Batch;

// A gauge of how full a storage is.
class ResourceBar : public engine::Sprite {
public:
    // It stands in the group, and is full. Null when the group lacks its picture.
    static ResourceBar* createWithBatch(Batch* group);

    // 0 is empty, 1 full.
    void setPercent(float ratio);

private:
    void initWithBatch(Batch* group);

    Sprite* fill_ = nullptr;
    Sprite* arrows_ = nullptr;
    float fullWidth_ = 0;
};
