#pragma once

#include "EngineExtensions/Batch/Batch.h"

#include <memory>

// The plank behind a window's caption: two sprites of an atlas group, which draws them.
class FarmHeaderBase {
public:
    static std::shared_ptr<FarmHeaderBase> createAtBatch(Batch* batch, int length);
    virtual ~FarmHeaderBase() = default;

    int getLength() const { return length_; }
    // A negative one counts as 0.
    void setLength(int length);
    virtual engine::Size getContentSize() const;

    // In the group's coordinates. At first the plank's centre.
    void setPosition(engine::Point position);
    // In parts of the plank.
    void setAnchorPoint(engine::Point anchor);

private:
    FarmHeaderBase() = default;
    void init(Batch* batch, int length);
    void placeSprites();

    engine::Ref<engine::Sprite> base_;
    engine::Ref<engine::Sprite> ending_;
    // The base's picture at its full length.
    float baseWidth_ = 0;
    // How far the base stays behind the end of the plank.
    int endCut_ = 9;
    int length_ = 0;
    engine::Point position_;
    // From the position to the plank's centre.
    engine::Point offset_;
};
