#pragma once

#include "EngineExtensions/Batch/LazySprite.h"

// A sprite of the map layer that is drawn only while its rectangle meets the screen.
class MapSprite : public engine::Sprite {
public:
    // Null for a null frame.
    static MapSprite* createWithSpriteFrame(engine::SpriteFrame* frame);

    void setSelfRect(const engine::Rect& rect) { selfRect_ = rect; }
    void drawBranch() override;

private:
    engine::Rect selfRect_;
};

// A tile of the land. It gets its sprite when it is first shown, and keeps it.
class LazyMapTile : public LazySprite {
public:
    static std::unique_ptr<LazyMapTile> create() { return std::make_unique<LazyMapTile>(); }

    void setVisible(bool visible) override;
    // In the map layer.
    virtual engine::Rect getSelfRect() const { return selfRect_; }
    virtual void setSelfRect(const engine::Rect& rect) { selfRect_ = rect; }

private:
    void makeSprite();

    engine::Rect selfRect_;
};
