#pragma once

#include "engine/sprite/Sprite.h"

#include <memory>

class LazySpriteBatchNode;

// Stands for a picture that has a sprite only while it is shown. A sprite-atlas group makes it.
class LazySprite {
public:
    static std::unique_ptr<LazySprite> create();
    LazySprite() = default;
    LazySprite(const LazySprite&) = delete;
    LazySprite& operator=(const LazySprite&) = delete;
    virtual ~LazySprite() = default;

    virtual void setVisible(bool visible);
    // Null while there is none.
    engine::Sprite* getSprite() const { return sprite_.get(); }
    // For those who take the sprite over: the next showing makes another one.
    void forgetSprite() { sprite_ = nullptr; }

    // Hold for the sprite there is and for those to come.
    void setPosition(engine::Point position);
    void setAnchorPoint(engine::Point anchor);
    void setZOrder(int zOrder);
    void setEnableSubpixelRender(bool on);

    // Do nothing while there is no sprite.
    void setScaleX(float scale);
    void setScaleY(float scale);
    void setRotationX(float degrees);
    void setRotationY(float degrees);
    void setOpacity(std::uint8_t opacity);

    void setFrame(engine::SpriteFrame* frame) { frame_ = frame; }
    engine::SpriteFrame* getFrame() const { return frame_.get(); }
    // For a picture that has its alpha in a second texture.
    void setAlphaTexture(engine::Texture* texture) { alphaTexture_ = texture; }
    // While off, hiding keeps the sprite.
    void setDestroyWhenHidden(bool on) { destroyWhenHidden_ = on; }
    // Where the sprite goes: to the node if there is one, else to the group's batch node.
    void setSpriteParent(LazySpriteBatchNode* holder) { holder_ = holder; }
    void setSpriteParent(engine::Node* node);

protected:
    // Null when there is none.
    engine::Node* spriteParent() const;

    engine::Ref<engine::SpriteFrame> frame_;
    engine::Ref<engine::Texture> alphaTexture_;
    engine::Ref<engine::Sprite> sprite_;
    engine::WeakRef<engine::Node> nodeParent_;
    LazySpriteBatchNode* holder_ = nullptr;
    engine::Point anchor_;
    engine::Point position_;
    int zOrder_ = 0;
    bool subpixel_ = false;
    bool destroyWhenHidden_ = true;

private:
    void show();
    void destroySprite();
};
