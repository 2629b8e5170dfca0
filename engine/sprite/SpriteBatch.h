#pragma once

#include "engine/graphics/GlState.h"
#include "engine/node/Node.h"
#include "engine/sprite/TextureAtlas.h"

#include <string>

namespace engine {

class Sprite;

// Draws all sprites below it in one call. They share its texture; children of batched sprites count
// too, each in its z order. A sprite with a program of its own splits the call.
class SpriteBatch : public Node {
public:
    // Capacity 0 means the default; it grows as needed. Null when the picture does not load.
    static SpriteBatch* create(const std::string& file, int capacity = 0);
    static SpriteBatch* createWithTexture(Texture* texture, int capacity = 0);
    ~SpriteBatch() override;
    virtual bool initWithTexture(Texture* texture, int capacity);

    TextureAtlas* getTextureAtlas() const { return atlas_.get(); }
    Texture* getTexture() const { return atlas_->getTexture(); }
    virtual void setTexture(Texture* texture);
    gl::Blend getBlend() const { return blend_; }
    void setBlend(gl::Blend blend) { blend_ = blend; }

    void drawBranch() override;
    void draw() override;

protected:
    // For subclasses that draw through an atlas class of their own.
    bool initWithAtlas(Ref<TextureAtlas> atlas);
    // A texture whose alpha is not multiplied in gets GL_SRC_ALPHA.
    void adjustBlendToTexture();

private:
    Ref<TextureAtlas> atlas_;
    gl::Blend blend_;
};

}
