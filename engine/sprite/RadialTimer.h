#pragma once

#include "engine/sprite/Sprite.h"

namespace engine {

// Shows a growing sector of a sprite, clockwise from the top.
class RadialTimer : public ColorNode {
public:
    static RadialTimer* create(Sprite* sprite);

    Sprite* getSprite() const { return sprite_.get(); }
    // The timer takes over its size.
    void setSprite(Sprite* sprite);
    // 0 to 100
    float getPercentage() const { return percentage_; }
    virtual void setPercentage(float percentage);

    void draw() override;

protected:
    void displayedColorChanged() override;

private:
    Ref<Sprite> sprite_;
    float percentage_ = 0;
};

}
