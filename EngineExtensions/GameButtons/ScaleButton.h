#pragma once

#include "EngineExtensions/GameButtons/AButton.h"
#include "engine/sprite/Sprite.h"

// A picture that shrinks while it is pressed. The picture may stand in a sprite batch elsewhere, which then
// draws it: the button moves it along. What is added to the button shrinks with the picture.
class ScaleButton : public AButton {
public:
    static ScaleButton* create(engine::Sprite* sprite, engine::Object* target, NodeSelector selector);
    template <class Class, StrangerTo<Class> Target>
    static void create(engine::Sprite*, Target*, void (Class::*)(Node*)) = delete;
    ScaleButton();
    ~ScaleButton() override;
    virtual void initWithSprite(engine::Sprite* sprite);

    // Replaces the picture; its anchor must be its centre.
    void setButtonSprite(engine::Sprite* sprite);
    virtual engine::Sprite* getSprite() const { return sprite_.get(); }
    // Only stores it.
    virtual void setSprite(engine::Sprite* sprite) { sprite_ = sprite; }

    // What can be hit: the picture's size times the button's scale.
    int getWidth() override;
    int getHeight() override;
    // The picture's own size.
    virtual float getWidth() const { return width_; }
    virtual void setWidth(float width) { width_ = width; }
    virtual float getHeight() const { return height_; }
    virtual void setHeight(float height) { height_ = height; }

    // A disabled button neither presses nor clicks.
    void setIsEnabled(bool enabled) override;
    bool getIsEnabled() const override { return enabled_; }
    void pushButton() override;
    void releaseButton() override;

    // Children go to the picture; their origin is its lower left corner. While a batch draws the picture
    // the button holds them itself, and their origin is its centre. Without a picture they are dropped.
    using AButton::addChild;
    void addChild(Node* child, int zOrder, int tag) override;
    void removeChildByTag(int tag, bool cleanup = true) override;
    void removeAllButtonChilds();

    void setPosition(engine::Point position) override;
    void setAnchorPoint(engine::Point anchor) override;
    void setVisible(bool visible) override;
    void setCascadeOpacityEnabled(bool on) override;
    void setOpacity(std::uint8_t opacity) override;
    // White without a picture.
    engine::Color getColor() const override;
    void setColor(engine::Color color) override;

    float pressedScale = 0.85f;
    float normalScale = 1;

protected:
    // Where a child has to be placed to stand at that point of the picture, counted from its corner.
    engine::Point childPosition(engine::Point onPicture) const;
    engine::Size pictureSize() const { return {width_, height_}; }

private:
    // Whether a sprite batch draws the picture.
    bool isBatched() const { return sprite_ && sprite_->getBatch(); }
    // Null without a picture.
    Node* childParent() const;
    void scalePicture(float scale);

    const engine::Ref<engine::ColorNode> holder_;
    engine::Ref<engine::Sprite> sprite_;
    float width_ = 0;
    float height_ = 0;
    bool enabled_ = false;
};
