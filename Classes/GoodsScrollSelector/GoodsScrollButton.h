#pragma once

#include "EngineExtensions/GameButtons/ScaleButton.h"

// One product in a list of goods, with the count that the player has. The tag is the product's id.
class GoodsScrollButton : public ScaleButton {
public:
    // Pictures come from the target's own group of icons.
    static GoodsScrollButton* create(Node* target, NodeSelector selector, int productId, int count,
                                     bool showCount, bool enabled);
    template <class Class, StrangerTo<Class> Target>
    static void create(Target*, void (Class::*)(Node*), int, int, bool, bool) = delete;
    using Node::init;
    virtual void init(Node* target, NodeSelector selector, int productId, int count, bool showCount,
                      bool enabled);

    // The room that one takes up in a list.
    static engine::Size getItemSize(bool showCount);

    // The frame behind the chosen product.
    virtual engine::Sprite* getActiveSprite() const { return activeSprite_.get(); }
    void setActiveSprite(engine::Sprite* sprite) { activeSprite_ = sprite; }
    virtual bool getIsActive() const { return isActive_; }
    void setIsActive(bool active);

    // The record of the game data.
    virtual NQ::NQAmfCpp getProductInfo() const { return productInfo_; }
    virtual int getCount() const { return count_; }
    virtual int getProductId() const { return productId_; }
    virtual int getMarketPriceMax() const { return marketPriceMax_; }

private:
    engine::Ref<engine::Sprite> activeSprite_;
    bool isActive_ = false;
    NQ::NQAmfCpp productInfo_;
    int count_ = 0;
    int productId_ = 0;
    int marketPriceMax_ = 0;
};
